using System.Numerics;
using Engine;
using Engine.Tests;
using War.Base;
using War.Battle;

namespace Battle.Tests;

public sealed class HubTests : EngineTest
{
    private readonly BattleComponentHub hub;

    public HubTests() => hub = Scene.Create("Stage").Add<BattleComponentHub>();

    [Theory]
    [InlineData(1080, 1920, ScreenMatch.WidthOrHeight, 6.4f)]
    [InlineData(1080, 2400, ScreenMatch.WidthOrHeight, 8)]
    [InlineData(1536, 2048, ScreenMatch.Expand, 6.4f)]
    public void The_stage_fits_every_screen(int width, int height, ScreenMatch match, float size)
    {
        var scaler = Scene.Create("CanvasBuff", hub.Object).Add<CanvasScaler>();
        hub.battleCamera = Scene.Create("Camera").Add<Camera>();
        Screen.Fit(width, height);
        Play.RunFrames();
        hub.IniatilaizeAfterLoad();
        Assert.Equal((match, size), (scaler.ScreenMatch, hub.battleCamera.OrthographicSize));
    }

    [Fact]
    public void The_sides_follow_the_shape_of_the_window()
    {
        var canvas = Scene.Create("Huds", hub.Object);
        canvas.Add<Canvas>();
        canvas.Add<CanvasScaler>();
        hub.hudManager = canvas.Add<BattleHudManager>();
        var hud = Scene.Create("Hud", canvas).Add<BattleHud>().Transform;
        var node = Scene.Create("Place", Scene.Create("Node", hub.Object)).Transform;
        Scene.Create("Mask", hub.Object);
        (hud.LocalPosition, node.LocalPosition) = (new Vector3(0, 200, 0), new Vector3(0, 2, 0));

        foreach (var (height, apart) in new[] { (1280, 0), (1680, 200), (960, 0), (1680, 200) })
        {
            Screen.Fit(720, height);
            Play.RunFrames(3);
            Assert.Equal((200 + apart, 2 + (apart / 100f)), (hud.LocalPosition.Y, node.LocalPosition.Y));
        }
    }

    [Fact]
    public void High_screens_draw_the_sides_apart()
    {
        UtilityTool.HasNotchScreen = static () => true;
        var nodes = Scene.Create("Node", hub.Object);
        float[] heights = [2, 0, -3];
        foreach (var height in heights)
            Scene.Create("Place", nodes).Transform.LocalPosition = new Vector3(1, height, 0);

        hub.ActorNodeMatchingScreen(120);
        hub.MaskMatchingScreen(120);

        Assert.Equal([2.7f, -1.2f, -4.2f], nodes.Children.Select(static place => place.Transform.LocalPosition.Y));
        Assert.Equal("未能找到 Mask 节点", Assert.Single(Play.Errors));
    }
}
