using System.Numerics;
using Engine;
using Engine.Tests;
using War.Game;
using War.Script;

namespace Framework.Tests;

public sealed class MazeTests : EngineTest
{
    private readonly GameManager game;
    private readonly PathFindingPlayer player;
    private string way = "";
    private string realWay = "";

    public MazeTests()
    {
        game = Scene.Create("Map").Add<GameManager>();
        player = Scene.Create("Player").Add<PathFindingPlayer>();
        (game.gridWidth, game.gridHeight) = (3, 3);
        game.InitMazeArray();
        game.AddMapTile(game.Transform);
        for (var cell = 0; cell < 9; cell++)
        {
            var tile = Scene.Create($"{cell % 3}_{cell / 3}", game.Object);
            tile.Transform.Position = new Vector3(cell % 3, cell / 3, 0);
            tile.Add<MapGrid>();
        }

        player.Game = game;
        player.pathHandle = (_, positions, cells) => (way, realWay) = (Show(positions.Select(static at => (at.X, at.Y))), Show(cells.Select(static cell => (cell.X, cell.Y))));
    }

    [Theory]
    [InlineData("", 2, 2, "00 01 02 12 22")]
    [InlineData("10 11", 2, 0, "00 01 02 12 22 21 20")]
    [InlineData("00", 0, 1, "00 01")]
    [InlineData("20", 2, 0, "")]
    [InlineData("10 01", 2, 2, "")]
    [InlineData("", 0, 0, "")]
    [InlineData("", 2.5f, 0.5f, "00 10 20")]
    [InlineData("", 7, 7, "")]
    public void The_way_leads_around_walls(string walls, float x, float y, string expected)
    {
        foreach (var wall in walls.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            game.SetReachable(wall[0] - '0', wall[1] - '0', 1);

        player.GetPathRoute(Vector2.Zero, new Vector2(x, y));

        Assert.Equal((expected, expected), (way, realWay));
        Assert.Empty(Play.Errors);
    }

    /// <summary>Searches must not get slower and slower with each cell.</summary>
    [Fact]
    public void Large_maps_have_ways_too()
    {
        const int Size = 200;
        Assert.Equal(Maze.STEP * 2 * (Size - 1), new Maze(new int[Size, Size]).FindPath(new Point(0, 0), new Point(Size - 1, Size - 1), true)!.G);
    }

    [Fact]
    public void The_real_way_ends_at_events()
    {
        TileAt("0_0").eventSid = 1;
        TileAt("0_2").eventSid = 5;
        player.GetPathRoute(Vector2.Zero, new Vector2(2, 2));
        Assert.Equal(("00 01 02 12 22", "00 01"), (way, realWay));

        TileAt("0_1").autoEventSid[9] = 5;
        TileAt("0_2").eventSid = 0;
        player.GetPathRoute(Vector2.Zero, new Vector2(2, 2));
        Assert.Equal("00 01", realWay);
    }

    [Fact]
    public void Missing_tiles_are_told_and_left_out()
    {
        TileAt("0_1").Object.DestroyNow();
        game.SetReachable(0, 1, 0);
        player.GetPathRoute(Vector2.Zero, new Vector2(0, 2));

        Assert.Equal(("00 02", "00 02"), (way, realWay));
        Assert.NotEmpty(Play.Errors);
        Assert.All(Play.Errors, static error => Assert.EndsWith("Searching Grid Error , X_Y : 0_1 , mapTileCount : 1 ", error));
    }

    [Fact]
    public void Items_pulse_once_and_blink_until_told()
    {
        var holder = Scene.Create("Item");
        holder.Active = false; // until all is set
        holder.Transform.LocalScale = new Vector3(2);
        var picture = holder.Add<SpriteRenderer>();
        var item = holder.Add<GameItem>();
        item.m_ScaleTransform = holder.Transform;
        holder.Active = true;

        var sizes = new List<float>();
        item.StartScaleEffect(0.5f, 2, 0);
        for (var i = 0; i < 7; i++)
        {
            sizes.Add(item.Transform.LocalScale.X);
            Play.RunFrames();
        }

        Assert.Equal([3, 4, 4, 3, 2, 2, 2], sizes);

        item.SetSelected(true, 0.5f, 0.2f, 0);
        Assert.Equal(0x7Fu, picture.Color.ToBytes() >> 24);
        Play.RunFrames();
        Assert.Equal(0x3Fu, picture.Color.ToBytes() >> 24);
        item.SetSelected(false, 0, 0, 0);
        Play.RunFrames();
        Assert.Equal(Color.White, picture.Color);
    }

    [Fact]
    public void Items_go_on_blinking_and_pulsing_when_their_map_was_hidden_for_a_while()
    {
        Scene.Create("Main").Add<LuaEnvironment>();
        var map = Scene.Create("Map");
        var item = Scene.Create(Template("""{ "SpriteRenderer": {}, "War.Game.GameItem": { "m_ScaleTransform": "/" } }"""), map).Get<GameItem>();
        var picture = item.m_Renderer!;
        item.SetSelected(true, 0.5f, 0.2f, 0);
        item.StartScaleEffect(0.5f, 2, 0);
        map.Active = false;
        Play.RunFrames(9);
        item.StartScaleEffect(0.5f, 2, 0);
        map.Active = true;
        Play.RunFrames(9);
        Assert.Equal(Vector3.One, item.Transform.LocalScale);

        var before = picture.Color;
        Play.RunFrames();
        Assert.NotEqual(before, picture.Color);
        map.Destroy();
        Play.RunFrames(2);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void The_ground_is_found_under_a_point_of_the_screen()
    {
        Layers.Rename(9, "Terrain");
        var ground = Scene.Create("Ground");
        ground.Layer = 9;
        ground.Transform.Position = new Vector3(0, 0, 10);
        ground.Add<BoxCollider3D>().Size = new Vector3(4, 4, 2);
        var eye = Scene.Create("Camera");
        eye.Tag = Camera.MainTag;
        var middle = eye.Add<Camera>().Area.Center;

        Assert.Equal(new Vector3(0, 0, 9), PhysicsUtility.ScreenPosToWorldPos(middle.X, middle.Y, -1), (a, b) => Vector3.Distance(a, b) < 0.01f);
        Assert.Equal(Vector3.Zero, PhysicsUtility.ScreenPosToWorldPos(middle.X, middle.Y, 3));
        Assert.Equal(9, PhysicsUtility.RaycastDist(Vector3.Zero, Vector3.UnitZ, 100, 1 << 9), 0.01f);
        Assert.Equal(-1, PhysicsUtility.RaycastDist(Vector3.Zero, Vector3.UnitZ, 5, 1 << 9));
    }

    private static string Show(IEnumerable<(float X, float Y)> cells) => string.Join(' ', cells.Select(static cell => $"{cell.X}{cell.Y}"));

    private MapGrid TileAt(string key) => game.GetTargetMapGrid(key)!.Get<MapGrid>();
}
