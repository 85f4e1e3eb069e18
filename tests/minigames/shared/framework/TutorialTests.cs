using System.Numerics;
using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class NorthTutorials : TutorialMgr<North>;

public sealed class TutorialTests : EngineTest
{
    private static readonly Vector2 center = new(360, 640);
    private static readonly Vector2 right = new(648, 640);
    private readonly NorthTutorials runner;
    private readonly List<string> told = [];

    public TutorialTests()
    {
        Games.Open<North, NorthEntry>().running = true;
        var camera = Scene.Create("Camera").Add<Camera>();
        camera.Object.Tag = Camera.MainTag;
        runner = Scene.Create(Template("""
            {
                "namespace": "BraskG",
                "name": "Canvas",
                "Canvas": {}, "GraphicRaycaster": {},
                "children": [
                    {
                        "name": "Runner", "UiRect": { "SizeDelta": [720, 1280] }, "Image": {}, "Tutorial": {},
                        "MiniGames.Tests.Framework.NorthTutorials": { "curTutorial": "/Runner", "arrowModule": "/Arrow", "highlighterModule": "/Light", "popupModule": "/Popup", "fingerModule": "/Finger", "skipBtn": "/Skip" },
                    },
                    { "name": "Light", "active": false, "UiRect": { "SizeDelta": [720, 1280] }, "Image": { "RaycastTarget": false }, "TutorialModule_Highlighter": {} },
                    { "name": "Finger", "active": false, "UiRect": {}, "TutorialModule_Finger": {} },
                    { "name": "Skip", "UiRect": { "AnchorOffset": [0, 600] }, "Image": {}, "Button": {} },
                    { "name": "Arrow", "active": false, "UiRect": {}, "TutorialModule_Arrow": {} },
                    { "name": "Popup", "active": false, "UiRect": {}, "TutorialModule_Popup": {}, "children": [{ "name": "Text", "UiRect": {}, "Text": { "RaycastTarget": false } }] },
                ],
            }
            """)).Get<NorthTutorials>(In.Children);
        runner.onTutorialFinished = () => told.Add("finished");
        Play.RunFrames(3);
    }

    [Fact]
    public void Each_gesture_completes_its_step()
    {
        Begin(TutorialActonTpe.Click, TutorialActonTpe.DoubleClick, TutorialActonTpe.PressBegin, TutorialActonTpe.PressEnd, TutorialActonTpe.Next);
        Tap(right);
        Play.Run(0.5f);
        Assert.Equal(["failed 0"], Take());
        Tap(center);
        Play.Run(0.5f);
        Assert.Equal(["done 0"], Take());

        Tap(center);
        Tap(center);
        Assert.Equal(["failed 1", "done 1"], Take()); // the first tap alone isn't it

        Hold(center, 2);
        Assert.Equal(["done 2", "done 3"], Take());
        Tap(right);
        Assert.Equal(["done 4", "finished"], Take());
        Assert.False(runner.Object.Active);
    }

    [Fact]
    public void The_last_tap_of_a_tutorial_is_no_part_of_the_next_one()
    {
        for (var time = 0; time < 2; time++)
        {
            runner.Object.Active = true;
            Begin(TutorialActonTpe.Click);
            Play.RunFrames();
            Tap(center);
            Assert.Equal(["done 0", "finished"], Take());
        }
    }

    [Fact]
    public void A_drag_has_to_end_where_it_should()
    {
        Begin(TutorialActonTpe.DragBegin, TutorialActonTpe.DragEnd);
        runner.curTutorial!.tutorialSteps![1].position = new Vector2(right.X - center.X, 0) / 128;

        Drag(center, center + new Vector2(0, 200));
        Assert.Equal(["done 0", "failed 1"], Take());
        Assert.Equal(0, runner.curTutorial.currentStepIndex);

        Drag(center, right);
        Assert.Equal(["done 0", "done 1", "finished"], Take());
        Assert.False(runner.arrowModule!.Object.Active); // and it stays hidden
    }

    [Fact]
    public void The_modules_stand_beside_the_target()
    {
        Begin(TutorialActonTpe.Click);
        Assert.Equal("1.Here!", runner.popupModule!.uiText!.Content);

        runner.curStep!.position = new Vector2(right.X - center.X, 0) / 128;
        runner.Loaded();
        Play.Run(2);
        var arrow = runner.arrowModule!.Transform;
        Assert.Equal(0.9f - 0.05f - 0.05f, Play.PointOf("Arrow").X / 720, 0.001f);
        Assert.Equal(0.5f, Play.PointOf("Arrow").Y / 1280, 0.001f);
        Assert.Equal(1, Vector3.Transform(Vector3.UnitY, arrow.Rotation).X, 0.001f);
        Assert.Equal(0.9f, runner.highlighterModule!.img!.Material!.Values.GetNumber("_TargetPositionX"), 0.001f);
    }

    [Fact]
    public void A_finger_shows_the_drag_until_the_player_has_seen_enough()
    {
        runner.onTutorialSkiped = () => told.Add("skipped");
        Begin(TutorialActonTpe.DragBegin, TutorialActonTpe.DragEnd);
        runner.curTutorial!.tutorialSteps![0].module = ETutorialModule.Finger;
        runner.curTutorial.tutorialSteps[1].position = new Vector2(right.X - center.X, 0) / 128;
        runner.Loaded();
        Assert.False(runner.arrowModule!.Object.Active);
        Assert.Equal(0.55f, Play.PointOf("Finger").X / 720, 0.01f);
        Play.Run(0.9f);
        Assert.InRange(Play.PointOf("Finger").X / 720, 0.75f, 0.9f);

        Play.Tap("Skip");
        Assert.Equal(["skipped", "finished"], Take());
        Assert.False(runner.fingerModule!.Object.Active);
    }

    [Fact]
    public void Nothing_counts_while_the_game_stands_still()
    {
        Begin(TutorialActonTpe.Next);
        North.Instance!.running = false;
        Tap(center);
        Assert.DoesNotContain("done 0", Take());
    }

    private void Begin(params TutorialActonTpe[] gestures)
    {
        var steps = gestures.Select((gesture, i) => new TutorialStep
        {
            actionType = gesture,
            textInfo = "Here!",
            onActionDone = () => told.Add($"done {i}"),
            onActionFail = () => told.Add($"failed {i}"),
        });
        runner.curTutorial!.tutorialSo = new TutorialSo { tutorialSteps = [.. steps] };
        runner.BeginTutorial();
    }

    private List<string> Take()
    {
        List<string> taken = [.. told];
        told.Clear();
        return taken;
    }

    private void Tap(Vector2 point) => Hold(point, 0.1f);

    private void Hold(Vector2 point, float seconds)
    {
        Play.Press(point);
        Play.Run(seconds);
        Play.Release();
    }

    private void Drag(Vector2 from, Vector2 to)
    {
        Play.Press(from);
        Play.Run(0.5f);
        Play.MoveTo(to);
        Play.Release();
    }
}
