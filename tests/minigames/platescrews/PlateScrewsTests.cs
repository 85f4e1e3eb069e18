using Engine;
using PlateScrews;

namespace MiniGames.Tests.PlateScrews;

public sealed class PlateScrewsTests : GameTest
{
    /// <summary>For each level, which screw goes into which hole, by their places in the level's file.</summary>
    public static TheoryData<int, int[]> Solutions => new()
    {
        { 1, [0, 2, 1, 0] },
        { 2, [3, 6, 0, 3, 1, 5, 4, 0] },
        { 3, [0, 5, 1, 0, 2, 1, 3, 6] },
        { 4, [0, 7, 1, 0, 2, 1, 3, 8, 5, 2, 4, 3] },
        { 5, [0, 10, 1, 11, 3, 0, 5, 1, 7, 2, 8, 7, 4, 5] },
        { 6, [3, 10, 2, 11, 0, 2, 1, 0, 4, 1, 5, 3, 6, 4, 7, 5] },
        { 7, [0, 10, 1, 0, 2, 1, 3, 2, 4, 3, 5, 4, 6, 11, 8, 5, 9, 6] },
        { 8, [0, 11, 1, 0, 2, 1, 3, 12, 5, 2, 6, 3, 7, 4, 8, 5, 9, 6, 10, 7] },
        { 9, [1, 12, 0, 13, 10, 2, 11, 0, 3, 1, 5, 3, 6, 11, 8, 5, 9, 6, 4, 7] },
        { 10, [8, 12, 11, 8, 0, 11, 1, 0, 10, 13, 2, 1, 4, 10, 3, 5, 9, 2, 6, 3, 7, 4] },
    };

    [Theory]
    [MemberData(nameof(Solutions))]
    public void Every_level_can_be_won(int level, int[] moves)
    {
        using var game = Play<PlateScrewsEnter>(level);
        for (var i = 0; i < moves.Length; i += 2)
            Move(game, moves[i], moves[i + 1]);
        game.RunToEnd(8);
        game.Run(1.5f);
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Screws_go_only_where_they_fit()
    {
        using var game = Play<PlateScrewsEnter>(2);
        var board = Scene.Get<ScrewManager>();
        board.Build(new LayoutData
        {
            layoutPlates = [new LayoutPlate { ID = 0 }, new LayoutPlate { ID = 1, Layer = 1 }],
            layoutSlots =
            [
                new LayoutSlot { ID = 2, PlateIndex = 1, InitState = 1, Position = new LayoutPoint { x = -96 } },
                new LayoutSlot { ID = 3, PlateIndex = 1, InitState = 1, Position = new LayoutPoint { x = 96 } },
                new LayoutSlot { ID = 4 }, // covered
                new LayoutSlot { ID = 5, InitState = 3, Position = new LayoutPoint { y = 200 } },
                new LayoutSlot { ID = 6, Position = new LayoutPoint { y = 300 } },
            ],
        });
        var held = Hole(0).ScrewObj!;
        Assert.Equal(("L12", 0, 1), (Layers.NameOf(held.Object.Layer), PlateOn(held.HingeJointB), PlateOn(held.HingeJointA)));

        Check(2, current: null, hasTip: false);
        Check(0, current: 0, hasTip: false);
        Check(2, current: 0, hasTip: true);
        Check(3, current: 0, hasTip: true);
        Check(1, current: 1, hasTip: false);
        Check(1, current: null, hasTip: false);
        Check(1, current: 1, hasTip: false);
        Check(4, current: null, hasTip: false);
        Assert.Equal(("UI", Slot.SlotState.HaveScrew, Slot.SlotState.Empty), (Layers.NameOf(Hole(4).ScrewObj!.Object.Layer), Hole(4).InitState, Hole(1).InitState));

        void Check(int hole, int? current, bool hasTip)
        {
            game.Run(2); // the last tip has gone
            Tap(game, hole);
            Assert.Equal((current is { } lifted ? Hole(lifted) : null, hasTip), (board.Current, board.tipsAnim.Transform.LocalScale.X > 0));
        }

        static int PlateOn(HingeJoint2D joint) => joint.ConnectedBody!.Object.Get<Plate>().ID;
    }

    [Fact]
    public void The_first_level_shows_what_to_do_and_lets_nothing_else_happen()
    {
        using var game = Play<PlateScrewsEnter>(1);
        Tap(game, 1);
        Assert.Null(Scene.Get<ScrewManager>().Current);
        Tap(game, 0);
        Tap(game, 3);
        Assert.Same(Hole(0), Scene.Get<ScrewManager>().Current);
        Tap(game, 2);
        Tap(game, 1);
        Assert.Same(Hole(1), Scene.Get<ScrewManager>().Current);
    }

    [Fact]
    public void What_the_bubble_says_follows_the_language()
    {
        using var game = Play<PlateScrewsEnter>(2);
        var board = Scene.Get<ScrewManager>();
        board.ShowCoverTips(Hole(0));
        Assert.Equal("A plate covers this hole.", board.tipsTxt.Content);
        War.Common.GameSchemeProxy.OnGetUseLang = () => "zh";
        Vesk.MiniGameBase.Translations.Refresh();
        Assert.Equal("孔洞被遮挡，螺丝无法拧入", board.tipsTxt.Content);
    }

    [Fact]
    public void A_player_who_is_stuck_is_told()
    {
        using var game = Play<PlateScrewsEnter>(2);
        var board = Scene.Get<ScrewManager>();
        game.Draw(PlayedLevel.PointOf(Hole(3).Transform.Position), PlayedLevel.PointOf(Hole(6).Transform.Position));
        Assert.Equal(Slot.SlotState.HaveScrew, Hole(6).InitState);
        game.Run(5);
        Assert.False(board.IsStuck);

        board.Build(new LayoutData
        {
            layoutPlates = [new LayoutPlate { ID = 0 }],
            layoutSlots =
            [
                new LayoutSlot { ID = 1, PlateIndex = 0, InitState = 1, Position = new LayoutPoint { x = -96 } },
                new LayoutSlot { ID = 2, PlateIndex = 0, InitState = 1, Position = new LayoutPoint { x = 96 } },
                new LayoutSlot { ID = 3 }, // covered
            ],
        });
        game.Run(5);
        Assert.True(board.IsStuck);
    }

    [Fact]
    public void A_board_is_saved_as_it_was_laid_out()
    {
        using var game = Play<PlateScrewsEnter>(2);
        var board = Scene.Get<ScrewManager>();
        var layout = Json.Read<LayoutData>(Assets.Get<TextAsset>("casualgame/platescrews/levels/Level10.json").Text)!;
        var (plates, slots) = (Sorted(layout.layoutPlates, static plate => plate.Position), Sorted(layout.layoutSlots, static slot => slot.Position));
        board.editLevel = 77;
        layout.Save(77, 120);
        board.DoAllLoad();
        board.DoAllSave();
        var saved = Json.Write(board.layoutData);
        Assert.Equal((plates, slots), (Sorted(board.layoutData.layoutPlates, static plate => plate.Position), Sorted(board.layoutData.layoutSlots, static slot => slot.Position)));

        board.DoAllLoad();
        board.DoAllSave();
        Assert.Equal(saved, Json.Write(board.layoutData));
        Assert.StartsWith("{\"version\":3,\"layoutTime\":120,\"layoutGuides\":[],\"layoutPlates\":[{\"ID\":0,\"Layer\":0,", saved, StringComparison.Ordinal);
        Assert.Empty(game.Errors);

        static string Sorted<T>(List<T> records, Func<T, LayoutPoint> place) =>
            string.Join(" ", records.Select(place).Select(static point => $"{point.x:F0},{point.y:F0}").Order());
    }

    [Fact]
    public void The_tutorial_points_at_the_same_hole_after_pieces_were_added()
    {
        using var game = Play<PlateScrewsEnter>(1);
        var board = Scene.Get<ScrewManager>();
        Json.Read<LayoutData>(Assets.Get<TextAsset>("casualgame/platescrews/levels/Level1.json").Text)!.Save(board.editLevel = 78, time: 100);
        board.DoAllLoad();
        var hole = Shown();
        board.CopyOnePlate();
        board.CopyOneSlot();
        board.DoAllSave();
        Assert.Same(hole, Shown());

        Slot Shown() => board.Slots.Single(slot => slot.ID == board.layoutData.layoutGuides[0].SlotID);
    }

    [Theory]
    [InlineData(false), InlineData(true)]
    public void A_quiet_board_allocates_nothing(bool isLifted)
    {
        using var game = Play<PlateScrewsEnter>(9);
        game.Run(5);
        if (isLifted)
            Tap(game, 0);
        game.Run(2);
        Assert.InRange(game.BytesOfFrames(50), 0, 100); // the clock's number
    }

    /// <summary>Waits until the plates hang still and the screw is free, then moves it.</summary>
    private static void Move(PlayedLevel game, int screw, int hole)
    {
        var board = Scene.Get<ScrewManager>();
        for (int frame = 0, calm = 0; frame < 480 && calm < 30; frame++)
        {
            game.RunFrames();
            calm = Hole(screw).LockObj!.Object.Active || board.Plates.Any(IsMoving) ? 0 : calm + 1;
        }

        Tap(game, screw);
        Assert.Same(Hole(screw), board.Current);
        Tap(game, hole);
        Assert.Null(board.Current);
    }

    private static bool IsMoving(Plate plate) => plate.Body.Velocity.Length() > 0.05f || MathF.Abs(plate.Body.AngularVelocity) > 4;

    private static void Tap(PlayedLevel game, int hole)
    {
        game.Tap(PlayedLevel.PointOf(Hole(hole).Transform.Position));
        game.RunFrames(3);
    }

    /// <summary>The holes have their numbers in the order of the file.</summary>
    private static Slot Hole(int place) => Scene.Get<ScrewManager>().Slots.OrderBy(static slot => slot.ID).ElementAt(place);
}
