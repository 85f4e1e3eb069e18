using System.Numerics;

namespace Engine.Tests;

public sealed class ControlTests : UiTest
{
    private readonly List<string> told = [];

    [Fact]
    public void A_button_shows_its_state_and_sinks()
    {
        var button = AddButton("Button", 0);
        var label = AddRect("Label", 0, 5, 10, 10, button.Object);
        (button.Transition, button.Sinking) = (Transition.Sprite, [label]);
        (button.Sprites.Pressed, button.Sprites.Disabled) = (new Sprite(), new Sprite());
        Play.RunFrames();

        Play.Press(Middle);
        Assert.Equal((button.Sprites.Pressed, -3f), (button.Get<Image>().ActiveSprite, label.AnchorOffset.Y));
        Play.MoveTo(Vector2.Zero); // away from it, it wouldn't be clicked
        Assert.Equal((null, 5f), (button.Get<Image>().ActiveSprite, label.AnchorOffset.Y));
        Play.Release();
        Assert.Empty(told);

        Play.Tap("Button");
        Canvas.Add<CanvasGroup>().Interactable = false;
        Assert.Equal((button.Sprites.Disabled, ControlState.Disabled), (button.Get<Image>().ActiveSprite, button.State));
        Play.Tap("Button");
        Assert.Equal(["Button"], told);
    }

    [Fact]
    public void A_button_that_was_off_under_the_mouse_looks_pressed_again()
    {
        var button = AddButton("Button", 0);
        Play.RunFrames();
        Play.Tap("Button");
        button.Enabled = false;
        Play.RunFrames();
        button.Enabled = true;
        Play.Press(Middle);
        Assert.Equal(ControlState.Pressed, button.State);
    }

    [Fact]
    public void The_copy_of_a_pressed_button_is_up()
    {
        var button = AddButton("Button", 0);
        button.Sinking.Add(AddRect("Label", 0, 5, 10, 10, button.Object));
        Play.RunFrames();
        Play.Press(Middle);
        var copy = Scene.Create(button, Canvas);
        Assert.Equal((-3, 5), (button.Sinking[0].AnchorOffset.Y, copy.Sinking[0].AnchorOffset.Y));
    }

    [Fact]
    public void Arrow_keys_lead_to_the_next_button_that_can_be_touched()
    {
        AddButton("Lowest", -400);
        AddButton("Covered", -200);
        AddButton("Button", 0);
        AddImage("Cover", 0, -200, 200, 120);
        Play.RunFrames();
        Play.Tap("Button");
        PressKey(Key.Down);
        PressKey(Key.Down); // there is no further one
        PressKey(Key.Return);
        PressKey(Key.Up);
        PressKey(Key.Return);
        Assert.Equal(["Button", "Lowest", "Button"], told);
    }

    [Fact]
    public void Tab_goes_from_line_to_line_and_round()
    {
        AddButton("Second", 0);
        AddButton("First", 200);
        AddButton("Third", 0).Get<UiRect>().AnchorOffset = new Vector2(150, 0);
        Play.RunFrames();
        Play.Tap("First");
        foreach (var name in new[] { "Second", "Third", "First" })
        {
            PressKey(Key.Tab);
            Assert.Equal(name, Pointers.Selected!.Name);
        }
    }

    [Fact]
    public void One_toggle_of_a_group_is_on()
    {
        var group = Canvas.Add<ToggleGroup>();
        var toggles = Enumerable.Range(0, 3).Select(i =>
        {
            var toggle = AddImage("Toggle" + i, 0, i * 100, 80, 80).Add<Toggle>();
            (toggle.Group, toggle.Mark) = (group, AddImage("Mark", 0, 0, 40, 40, toggle.Object));
            toggle.Changed.Add(isOn => told.Add($"{i} {isOn}"));
            return toggle;
        }).ToList();
        Play.RunFrames();
        Assert.All(toggles, static toggle => Assert.Equal(0, toggle.Mark!.Tint.A));

        Play.Tap("Toggle0");
        Play.Tap("Toggle2");
        Play.Tap("Toggle2"); // has to stay on
        Assert.Equal(["0 True", "0 False", "2 True"], told);
        Assert.Equal(toggles[2], group.Active);

        toggles[1].SetSilently(true);
        Assert.Equal((true, false, "2 False"), (toggles[1].IsOn, toggles[2].IsOn, told[^1]));
        group.SwitchAllOff();
        Assert.Null(group.Active);
    }

    [Fact]
    public void A_listener_that_fails_while_a_screen_opens_keeps_nobody_asleep()
    {
        var screen = AddRect("Screen", 0, 0, 100, 100).Object;
        screen.Active = false;
        var group = screen.Add<ToggleGroup>();
        foreach (var name in new[] { "First", "Second" })
        {
            var toggle = AddImage(name, 0, 0, 10, 10, screen).Add<Toggle>();
            (toggle.Group, toggle.IsOn) = (group, true);
            toggle.Changed.Add(static _ => throw new InvalidOperationException("fell"));
        }

        var last = AddImage("Last", 0, 0, 10, 10, screen);
        screen.Active = true;
        Assert.True(last.IsRunning);
        Assert.Contains("fell", Assert.Single(Play.Errors));

        Assert.Throws<InvalidOperationException>(group.SwitchAllOff);
        Assert.False(group.AllowOff);
    }

    [Fact]
    public void A_copy_has_the_value_of_its_template_and_tells_nobody()
    {
        var template = Template("""
            {
                "name": "Slider", "UiRect": { "SizeDelta": [200, 40] },
                "Slider": { "Changed": [{ "target": "/Seen", "method": "Active" }], "Value": 30, "MaxValue": 50, "Handle": "/Handle" },
                "Toggle": { "Changed": [{ "target": "/Seen", "method": "Active" }], "IsOn": true },
                "children": [{ "name": "Handle", "UiRect": {} }, { "name": "Seen", "active": false }],
            }
            """);
        var copy = Scene.Create(template, Canvas);
        Assert.Equal((30f, true, false), (copy.Get<Slider>().Value, copy.Get<Toggle>().IsOn, copy.GetChild("Seen").Active));
        Assert.Equal(new Vector2(0.6f, 0.5f), ((UiRect)copy.GetChild("Handle").Transform).AnchorMin);
        copy.Get<Toggle>().IsOn = false;
        copy.Get<Toggle>().IsOn = true;
        Assert.True(copy.GetChild("Seen").Active);
    }

    [Theory]
    [InlineData(Direction.LeftToRight, 50, 0, 0.75)]
    [InlineData(Direction.RightToLeft, 50, 0, 0.25)]
    [InlineData(Direction.BottomToTop, 0, 300, 1)]
    [InlineData(Direction.TopToBottom, 0, -50, 0.75)]
    public void A_slider_follows_the_finger(Direction direction, float x, float y, float value)
    {
        var slider = AddImage("Slider", 0, 0, 200, 200).Add<Slider>();
        slider.Direction = direction;
        slider.Handle = AddRect("Handle", 0, 0, 20, 20, slider.Object);
        slider.Changed.Add(value => told.Add($"{value}"));
        Play.RunFrames();
        Play.Press(Middle + new Vector2(0.001f, 0.001f));
        Play.MoveTo(Middle + new Vector2(x, y));
        Play.Release();
        Assert.Equal(value, slider.Value, 0.001f);

        told.Clear();
        slider.SetSilently(0.1f);
        slider.WholeNumbers = true;
        slider.MaxValue = 10;
        slider.Value = 3.4f;
        Assert.Equal((3, "3"), (slider.Value, Assert.Single(told)));
    }

    [Fact]
    public void A_scrollbar_holds_its_handle_where_it_was_pressed()
    {
        var bar = AddImage("Bar", 0, 0, 200, 20).Add<Scrollbar>();
        bar.Handle = AddRect("Handle", 0, 0, 0, 20, bar.Object);
        bar.Size = 0.5f;
        Play.RunFrames();
        Assert.Equal(100, bar.Handle.Size.X);

        Play.Press(Middle + new Vector2(-90, 0));
        Assert.Equal(0, bar.Value);
        Play.MoveTo(Middle + new Vector2(-40, 0));
        Assert.Equal(0.5f, bar.Value, 0.001f);
        Play.Release();
        bar.Steps = 3;
        bar.Value = 0.7f;
        Assert.Equal(0.5f, bar.Value);
    }

    [Fact]
    public void A_dropdown_opens_a_list_to_choose_from()
    {
        var dropdown = (Dropdown)Scene.Create(Template("""
            {
                "name": "Dropdown", "UiRect": { "SizeDelta": [100, 40] }, "Image": {},
                "Dropdown": { "Caption": "/Caption", "List": "/List", "Value": 1, "Options": [{ "Text": "One" }, { "Text": "Two" }, { "Text": "Three" }] },
                "children": [
                    { "name": "Caption", "Text": {} },
                    {
                        "name": "List", "active": false, "UiRect": { "AnchorOffset": [0, -200] }, "VerticalLayout": {},
                        "children": [{ "name": "Entry", "UiRect": {}, "Image": {}, "Toggle": {}, "children": [{ "name": "Label", "Text": { "RaycastTarget": false } }] }],
                    },
                ],
            }
            """), Canvas).Components[2];
        dropdown.Changed.Add(value => told.Add($"{value}"));
        AddButton("InTheWay", -200);
        Play.RunFrames();
        Assert.Equal("Two", dropdown.Caption!.Content);

        Play.Tap("Dropdown(Clone)");
        Play.RunFrames(2);
        Play.Tap("Entry 2");
        Assert.Equal((2, "Three", false), (dropdown.Value, dropdown.Caption.Content, dropdown.IsOpen));

        Play.RunFrames();
        Play.Tap("Dropdown(Clone)");
        Play.RunFrames(2);
        Play.Press(new Vector2(10, 10));
        Play.Release();
        Assert.Equal((false, "2"), (dropdown.IsOpen, Assert.Single(told)));

        dropdown.Get<UiRect>().AnchorOffset = new Vector2(0, -600);
        dropdown.Open();
        Assert.Equal(200, ((UiRect)dropdown.Object.GetChild("List(Clone)").Transform).AnchorOffset.Y); // no room below
    }

    private Button AddButton(string name, float y)
    {
        var button = AddImage(name, 0, y, 100, 100).Add<Button>();
        button.Clicked.Add(() => told.Add(name));
        return button;
    }

    private void PressKey(Key key)
    {
        Input.Post(new InputEvent(InputKind.KeyDown, Key: key));
        Play.RunFrames();
        Input.Post(new InputEvent(InputKind.KeyUp, Key: key));
        Play.RunFrames();
    }
}
