using System.Numerics;
using Engine;
using Engine.Tests;
using War.UI;

namespace Framework.Tests;

public sealed class ButtonTests : EngineTest
{
    private static readonly Vector2 middle = new(360, 640);

    private readonly List<string> told = [];

    [Fact]
    public void Clicks_are_told_in_many_ways()
    {
        var click = Make<ClickButton>();
        click.onClick.Add(() => told.Add("click"));
        Play.Press(middle);
        Assert.Equal("click", Told());
        Play.Release();

        var twice = Make<DoubleClickButton>();
        twice.onClick.Add(() => told.Add("once"));
        twice.onDoubleClick.Add(() => told.Add("twice"));
        Click(3);
        Play.Run(0.5f);
        Assert.Equal("twice", Told());
        Click(1);
        Assert.Equal("", Told());
        Play.Run(0.26f);
        Assert.Equal("once", Told());
        foreach (var clicks in new[] { 0, 2 }) // a script's own
            twice.OnPointerClick(new PointerEvent { ClickCount = clicks });
        Assert.Equal("twice", Told());

        var press = Make<PressButton>();
        press.onPress.Add(() => told.Add("down"));
        press.onExit.Add(() => told.Add("up"));
        Click(1);
        press.Interactable = false;
        Click(1);
        Assert.Equal("down up", Told());

        var select = Make<SelectButton>();
        select.onSelect.Add(() => told.Add("on"));
        select.onUnSelect.Add(() => told.Add("off"));
        Click(3);
        Assert.Equal("on off on", Told());
    }

    [Fact]
    public void A_state_gives_back_what_the_last_one_took()
    {
        var button = Make<StateButton>();
        var image = button.Get<Image>();
        var (usual, selected) = (new Sprite(), new Sprite());
        (image.Sprite, button.selectedSprite, button.blankOpacity, button.pressedSize) = (usual, selected, 0.5f, 0.9f);
        foreach (var (state, alpha, sprite) in new[] { (0d, 0.5f, usual), (2.9, 1f, selected), (1d, 1f, usual) })
        {
            button.SetState(state);
            Assert.Equal((alpha, sprite), (image.Color.A, image.Sprite));
        }

        Play.Press(middle);
        Assert.Equal(0.9f, button.Transform.LocalScale.X);
        Play.Release();
        Assert.Equal(1, button.Transform.LocalScale.X);

        Play.Press(middle);
        button.Object.Active = false;
        Play.Release();
        Assert.Equal(1, button.Transform.LocalScale.X);
    }

    [Fact]
    public void A_switch_waits_for_its_value_and_keeps_its_knob_in_place()
    {
        var toggle = Make<PreHeatToggle>();
        var knob = Scene.Create("Knob", toggle.Object).Add<Image>();
        (toggle.switchImage, toggle.graphic, knob.RaycastTarget) = (knob, Scene.Create("Mark", toggle.Object).Add<Image>(), false);
        toggle.graphic.RaycastTarget = false;
        toggle.onValueWillChanged.Add(wished => told.Add(wished.ToString()));
        Click(1);
        Assert.Equal(("True", false), (Told(), toggle.isOn));

        foreach (var (value, x) in new[] { (true, 37), (true, 37), (false, 0) })
        {
            toggle.isOn = value;
            toggle.graphic.Tint = Color.White; // as a clip may do
            toggle.OnAnimated();
            Assert.Equal((x, value ? 1 : 0), (knob.Transform.LocalPosition.X, toggle.graphic.Tint.A));
        }

        knob.UiRect.AnchorMin = knob.UiRect.AnchorMax = new Vector2(0, 0.5f);
        ((UiRect)toggle.Transform).Size *= 2; // as with the window
        toggle.isOn = true;
        Assert.Equal(37, knob.UiRect.AnchorOffset.X);
    }

    [Fact]
    public void A_stick_walks_runs_and_runs_on()
    {
        var stick = Make<Joystick>(static stick =>
        {
            stick.thumbImage = Scene.Create("Thumb", stick.Object).Add<Image>();
            stick.progressImage = Scene.Create("Progress", stick.Object).Add<Image>();
            (stick.walkImage, stick.lockTime, stick.thumbImage.RaycastTarget, stick.progressImage.RaycastTarget) = (stick.Get<Image>(), 0.5f, false, false);
        });
        var way = Vector2.Zero;
        stick.onWalk.Add(direction => (way, _) = (direction, Tell("walk")));
        stick.onRun.Add(direction => (way, _) = (direction, Tell("run")));
        stick.onEndMove.Add(() => Tell("end"));

        Play.Press(middle);
        Play.MoveTo(middle + new Vector2(25, 10));
        Play.RunFrames();
        Assert.Equal(("walk", 0.9487f, 0.3162f), (Told(), MathF.Round(way.X, 4), MathF.Round(way.Y, 4)));

        Play.MoveTo(middle + new Vector2(0, 90));
        Play.MoveTo(middle + new Vector2(0, 91));
        Play.Run(0.6f);
        Assert.EndsWith("run", Told());
        Play.Release();
        Play.RunFrames();
        Assert.Equal(("run", true, Vector2.UnitY), (Told(), stick.m_Lock, way));
        Click(1);
        Assert.Equal("run end", Told());

        string Tell(string word)
        {
            if (told.Count == 0 || told[^1] != word)
                told.Add(word);
            return word;
        }
    }

    [Fact]
    public void Nothing_is_found_while_all_is_blocked()
    {
        var passing = Make<UIEventPass>();
        var below = Scene.Create("Below", passing.Object.Parent).Add<Button>();
        below.Add<Image>();
        below.Object.MoveToBack();
        below.Clicked.Add(() => told.Add("below"));
        Play.RunFrames(2);
        Click(2);
        Assert.Equal("below below", Told());

        Assert.True(ClickIsOverUI.Instance.IsPointerOverUIObject(middle));
        GRaycaster.BlockAll = true;
        Click(1);
        Assert.Equal(("", false), (Told(), ClickIsOverUI.Instance.IsPointerOverUIObject(middle)));
        GRaycaster.BlockAll = false;

        passing.Transform.LocalAngles = new Vector3(0, 180, 0);
        below.Object.Active = false;
        Play.RunFrames();
        Assert.False(ClickIsOverUI.Instance.IsPointerOverUIObject(middle));
        passing.Get<GRaycaster>(In.Parents).skipReversed = false;
        Assert.True(ClickIsOverUI.Instance.IsPointerOverUIObject(middle));
    }

    [Fact]
    public void Swipes_begin_on_free_screen()
    {
        var swipe = Scene.Create("Swipe").Add<SwipeOnScreen>();
        swipe.onMove.Add(way => told.Add($"{way.X * Screen.Width:F0}"));
        swipe.onMoveEnd.Add(_ => told.Add("end"));
        foreach (var start in new[] { 100, 400 }) // the first one is too far left
        {
            Play.Press(new Vector2(start, 300));
            Play.MoveTo(new Vector2(start + 50, 300));
            Play.Release();
        }

        Assert.Equal("500 end", Told());
    }

    private T Make<T>(Action<T>? prepare = null) where T : Component
    {
        foreach (var old in Scene.Roots.ToArray())
            old.DestroyNow();
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        canvas.Add<GRaycaster>();
        var made = Scene.Create("Made", canvas.Object);
        made.Add<Image>();
        ((UiRect)made.Transform).Position = new Vector3(middle, 0);
        var component = made.Add<T>();
        prepare?.Invoke(component);
        Play.RunFrames(60);
        return component;
    }

    private void Click(int times)
    {
        for (var i = 0; i < times; i++)
        {
            Play.Press(middle);
            Play.Release();
        }
    }

    private string Told()
    {
        var all = string.Join(' ', told);
        told.Clear();
        return all;
    }
}
