using System.Numerics;
using Engine;
using Scripting;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Extension;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace MiniGames.Tests.AppFramework;

public sealed class ServiceTests : FrameworkTest
{
    private sealed class Adverts : ADSDK
    {
        public override void PlayRewardAD() => ADCenter.Instance.CallDidGameRewardADEvent(ADCenter.ADEvent.CallFinish, new Error(ErrorCode, ErrorCode), isReport: false);

        private const int ErrorCode = -5003;
    }

    private sealed class Counted : Component, IPoolItem
    {
        public int Spawned { get; private set; }

        public int Recovered { get; private set; }

        public void OnSpawnFromPool() => Spawned++;

        public void OnRecoverToPool() => Recovered++;
    }

    [Fact]
    public void A_failing_timer_stops_no_other()
    {
        var calls = new List<int>();
        GameTimers.Instance.Add(0.1f, 0, static _ => throw new InvalidOperationException("broken"));
        GameTimers.Instance.Add(0.1f, 3, null!); // is only worth a warning
        GameTimers.Instance.Add(0.1f, 3, Count);
        Play.Run(1);
        Assert.Equal([2, 1, 0], calls);
        Assert.False(GameTimers.Instance.Exists(Count));
        Assert.Single(Play.Errors);

        void Count(object? param) => calls.Add(GameTimers.Instance.repeat);
    }

    [Theory]
    [InlineData("root.Transform:AddCompIfNull(Client.Engine.Camera) == root:Find(Client.Engine.Camera)", "true")]
    [InlineData("root.Transform:FindComponent(Client.Engine.Transform, 'Leg/Foot').Object.Name", "Foot")]
    [InlineData("root.Transform:FindComponent(Client.Engine.Transform, 'Wing')", "nil")]
    [InlineData("foot.Transform:GetComponentsInParent(Client.Engine.Animator).Object.Name", "Root")]
    [InlineData("#root.Transform:FindComponentsInChildren(Client.Engine.Transform, true, false)", "1.0")]
    [InlineData("root.Transform:FindComponentsInChildren(Client.Engine.Transform, true, true)[0].Object.Name", "Foot")]
    [InlineData("Core.Sdk.AnalysisCenter.Instance:OnLevelStart('3-2') or Core.Sdk.AnalysisCenter.Instance:GetOtherInfo('ParamLevel')", "3-2")]
    [InlineData("Core.Sdk.AnalysisCenter.Instance:OnLevelEnd(3, true, 42) or Core.Sdk.AnalysisCenter.Instance:GetOtherInfo(Core.Sdk.AnalysisConst.ParamRes)", "1")]
    [InlineData("Core.ResourceManager.ZipHelper.GetDirName(Client.Engine.Folders.Persistent .. '/') == Client.System.IO.Path.GetFileName(Client.Engine.Folders.Persistent) .. '/'", "true")]
    [InlineData("Core.ResourceManager.FileUtils.Instance:Copy(nil, 'place')", "false")]
    [InlineData("root:GetOrAdd(Core.Behaviour.LookAtBehaviour):SetLookTarget(foot) or root:Find(Core.Behaviour.LookAtBehaviour).m_target.Object.Name", "Foot")]
    [InlineData("root:GetOrAdd(Core.Behaviour.AnimatorEffectByEvent):AddEventEffect('hit', 'dust', 1, 0, 1, 0, 0, 0, 90) or 'known'", "known")]
    public void Scripts_find_the_frameworks_helpers(string expression, string expected)
    {
        var root = Scene.Create("Root");
        root.Add<Animator>();
        var leg = Scene.Create("Leg", root);
        Scene.Create("Foot", leg);
        leg.Active = false;
        using var scripts = new ScriptState();
        scripts.Run("Core = Client.VeskBrainTeaser.Plugins.Morvane.QeltCore root = Client.Engine.Scene.Find('Root') foot = root:FindChild('Leg/Foot')");
        Assert.Equal([expected], scripts.Run($"return tostring({expression})"));
    }

    [Fact]
    public void Adverts_reward_once_and_only_if_they_were_watched()
    {
        var results = new List<Error?>();
        ADCenter.Instance.PlayRewardAD("reward", false, "", results.Add);
        ADCenter.Instance.AddSDK(new Adverts());
        ADCenter.Instance.PlayRewardAD("reward", false, "", results.Add);
        Assert.Equal([null, -5003], results.Select(static error => error?.m_code));
    }

    [Fact]
    public void Shapes_are_measured()
    {
        Assert.True(ParseUtil.IntersectionPoint(Vector2.Zero, new Vector2(2, 2), new Vector2(0, 2), new Vector2(2, 0), out var point));
        Assert.Equal(Vector2.One, point);
        Assert.False(ParseUtil.IntersectionPoint(Vector2.Zero, new Vector2(2, 2), new Vector2(2, 2), new Vector2(2, 0), out _));

        int[,] grid = { { 1, 2, 3 }, { 4, 5, 6 } };
        Assert.Equal(new[,] { { 4, 1 }, { 5, 2 }, { 6, 3 } }, ParseUtil.RotateArray(grid, isClockwise: true));
        Assert.Equal(new[,] { { 3, 6 }, { 2, 5 }, { 1, 4 } }, ParseUtil.RotateArray(grid, isClockwise: false));
        Assert.Equal(new[,] { { 3, 2, 1 }, { 6, 5, 4 } }, ParseUtil.FlipArray(grid, isHorizontal: true));

        var corner = new Mesh();
        corner.Vertices.AddRange([Vector3.Zero, Vector3.UnitX, Vector3.UnitY, Vector3.UnitZ]);
        corner.Triangles.AddRange([0, 2, 1, 0, 1, 3, 0, 3, 2, 1, 2, 3]);
        Assert.Equal(8 / 6f, MeshUtil.CalculateSumVolume(corner, new Vector3(2), out var center), 4);
        Assert.Equal(0.25f, center.Y, 4);
        Assert.Equal(1.5f + (MathF.Sqrt(3) / 2), MeshUtil.CalculateSumArea(corner, Vector3.One), 4);
    }

    [Fact]
    public void Fingers_are_told_apart()
    {
        var told = new List<string>();
        var input = InputManager.Instance;
        input.onDown.Add(status => told.Add($"{status.Finger}"));
        input.onDownScene.Add(status => told.Add($"down {status.Finger}"));
        input.onUpScene.Add(status => told.Add($"up {status.Finger}"));
        input.onWheelEvent.Add(by => told.Add($"wheel {by}"));
        Touch(InputKind.Down, 0, new Vector2(300, 600));
        Touch(InputKind.Down, 1, new Vector2(400, 600));
        Touch(InputKind.Move, 1, new Vector2(430, 600));
        Touch(InputKind.Up, 1, new Vector2(430, 600));
        Assert.Equal(["0", "0", "down 0", "1", "1", "down 1", "wheel 30", "up 1"], told);

        Touch(InputKind.Down, 1, new Vector2(400, 600));
        var between = new List<float>();
        input.onDrag.Add(_ => between.Add(input.ClickMap[1].Position.X - input.ClickMap[0].Position.X));
        Input.Post(new InputEvent(InputKind.Move, new Vector2(310, 600), 0));
        Touch(InputKind.Move, 1, new Vector2(410, 600));
        Assert.Equal([100, 100], between); // never with one of them where it was before

        void Touch(InputKind kind, int finger, Vector2 place)
        {
            Input.Post(new InputEvent(kind, place, finger));
            Play.RunFrames();
        }
    }

    [Fact]
    public void A_sound_that_is_over_makes_room_for_the_next_one()
    {
        Assets.Folder = Content.Packed;
        for (var i = 0; i < 2; i++)
            Assert.Equal(i, SoundManager.Instance.Play2DEffect("missing"));
        Assert.Single(Scene.FindAll<SoundSource>());
        Play.RunFrames();
        Assert.Null(SoundManager.Instance.GetAudioSource(1));
    }

    [Fact]
    public void Pooled_objects_come_back()
    {
        var ball = Scene.Create("Ball");
        ball.Add<TemplateInfo>().templateName = "ball";
        ball.Recycle();
        ball.Recycle(); // twice changes nothing
        Assert.Same(ball, TemplatePoolManager.Instance.Get("ball"));
        Assert.Null(TemplatePoolManager.Instance.Get("ball"));
        ball.Recycle();
        TemplatePoolManager.Instance.Clear();
        Assert.Same(ball, TemplatePoolManager.Instance.Get("ball")); // just in time
        ball.Recycle();
        Play.Run(140);
        Assert.True(ball == null);
    }

    [Fact]
    public void Who_comes_back_early_has_the_whole_time_when_used_again()
    {
        var spark = Scene.Create("Spark");
        spark.Add<TemplateInfo>().templateName = "spark";
        RecycleManager.Instance.RecycleDelay(1, spark.Transform);
        Play.Run(0.5f);
        spark.Recycle();
        TemplatePoolManager.Instance.Get("spark");
        RecycleManager.Instance.RecycleDelay(1, spark.Transform);
        Play.Run(0.8f);
        Assert.True(spark.Active);
        Play.Run(0.3f);
        Assert.False(spark.Active);
    }

    [Fact]
    public void Who_comes_back_alone_does_so_each_time()
    {
        var spark = Scene.Create("Spark");
        spark.Add<TemplateInfo>().templateName = "spark";
        var way = spark.Add<DelayedDestroy>();
        (way.bWhenStart, way.destroyDelay) = (true, 1);
        for (var use = 0; use < 2; use++)
        {
            Play.Run(1.1f);
            Assert.Same(spark, TemplatePoolManager.Instance.Get("spark"));
        }
    }

    [Fact]
    public void What_is_pooled_with_another_is_told_once()
    {
        var box = Scene.Create("Box");
        box.Add<TemplateInfo>().templateName = "box";
        var ball = Scene.Create("Ball", box);
        ball.Add<TemplateInfo>().templateName = "ball";
        var counted = ball.Add<Counted>();
        box.Recycle();
        Assert.Equal(1, counted.Recovered);
        Assert.Same(box, TemplatePoolManager.Instance.Get("box"));
        Assert.Equal(0, counted.Spawned);
        Assert.Same(ball, TemplatePoolManager.Instance.Get("ball"));
    }

    [Fact]
    public void Trees_are_searched_by_levels_or_to_the_ground()
    {
        var root = Scene.Create("Root");
        var deep = Scene.Create("Leaf", Scene.Create("Branch", root));
        var near = Scene.Create("Leaf", root);
        Assert.Same(near.Transform, root.Transform.FindComponent_BFS<Transform>("Leaf"));
        Assert.Same(deep.Transform, root.Transform.FindComponent_DFS<Transform>("Leaf"));
        Assert.Equal("Branch", root.Transform.DFSVisit(static (next, start) => next.Object.Name == (string)start! ? "" : next.Object.Name, "Root", ""));
    }

    [Fact]
    public void Maps_are_stored_as_two_lists()
    {
        var stored = Json.Write(new Serialization<string, int>(new() { ["a"] = 1, ["b"] = 2 }));
        Assert.Equal(2, Json.Read<Serialization<string, int>>(stored)!.ToDictionary()["b"]);
        Assert.Single(Json.Read<Serialization<string, int>>("""{ "keys": ["a", "b"], "values": [1] }""")!.ToDictionary());
    }

    [Theory]
    [InlineData(9999, "9999")]
    [InlineData(15_000, "15.00K")]
    [InlineData(150_000, "150K")]
    [InlineData(1_500_000, "1500K")]
    [InlineData(25_000_000, "25.00M")]
    public void Large_numbers_are_short(float number, string text) => Assert.Equal(text, KMBTUtil.FloatToKMBT(number));

    [Fact]
    public void Texts_are_read_as_values()
    {
        Assert.Equal(new Vector3(1.5f, 2, -3), ParseUtil.StringToVector3("1.5,2,-3", ','));
        Assert.Equal("01:02:05", ParseUtil.FormatHMSTime("{0:00}:{1:00}:{2:00}", 3725));
        Assert.Equal(("b.txt", "Box", 0), ("a\\b.txt".GetLastPartNameOfPath(), "Box (1)".GetNameNoBrackets(), "letters".ToInt32()));
        Assert.True(ParseUtil.IsInPolygon(new Vector2(1, 1), [new(0, 0), new(3, 0), new(0, 3)]));
        Assert.False(ParseUtil.IsInPolygon(new Vector2(2, 2), [new(0, 0), new(3, 0), new(0, 3)]));
    }
}
