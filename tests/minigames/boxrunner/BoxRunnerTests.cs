using System.Numerics;
using BoxRunner;
using Engine;

namespace MiniGames.Tests.BoxRunner;

public sealed class BoxRunnerTests : GameTest
{
    /// <summary>Left, right, up, down.</summary>
    [Theory]
    [InlineData(1, "uru")]
    [InlineData(2, "urulu")]
    [InlineData(3, "urdlulu")]
    [InlineData(4, "uruduru")]
    [InlineData(5, "urdulurulu")]
    [InlineData(6, "uluruldrudruruluru")]
    [InlineData(7, "udulrulururulu")]
    [InlineData(8, "urdruluuluudlrurulurdu")]
    [InlineData(9, "uudldurururulurdrulu")]
    [InlineData(10, "urululurulurdulu")]
    [InlineData(11, "uruduldlruruulrulurdu")]
    [InlineData(12, "ululdruluruulruruduldululrdu")]
    [InlineData(13, "ururdldluluru")]
    public void Every_level_can_be_won(int level, string swipes) => Assert.Equal([true, true, 100], Finish(level, swipes));

    [Theory]
    [InlineData(4, "ururl")]
    [InlineData(7, "udulrulurl")]
    [InlineData(8, "urdruluuluudlrururu")]
    [InlineData(9, "uudldururul")]
    [InlineData(10, "ul")]
    [InlineData(11, "uruduldlruruulruru")]
    [InlineData(12, "ululdruluruulrurudulduru")]
    [InlineData(13, "ururdldluru")]
    public void Spikes_lose(int level, string swipes) => Assert.Equal([false, false, 0], Finish(level, swipes));

    /// <summary>Where he gets more bricks, if they didn't reach.</summary>
    [Theory]
    [Levels(1, 60)]
    public void No_way_back_from_a_bridge_leads_into_spikes(int level)
    {
        using var game = Play<BoxRunnerEnter>(level);
        foreach (var bridge in GroundInfo.instance.tempMaps.Where(static section => section.cubeHoleNews.Count > 0))
        {
            PlayerControl.instance.PlaceAt(bridge.Transform.Position);
            Swipe(game, 'd');
            Assert.Null(game.Won);
        }
    }

    [Fact]
    public void He_springs_off_no_pad_that_lies_behind_a_teleporter()
    {
        using var game = Play<BoxRunnerEnter>(level: 60);
        PlayerControl.instance.PlaceAt(new Vector3(0, 0, 12));
        Swipe(game, 'd');
        game.Run(0.1f);
        Assert.Equal((-4, 0), (PlayerControl.instance.moveObj.Position.X, PlayerControl.instance.dimianOnAvator.LocalPosition.Z));
    }

    /// <summary>Though he may shake his head just then, or spring off a pad.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(13)]
    public void However_fast_one_swipes_he_stands_on_his_stack(int level)
    {
        for (var seed = 0; seed < 8; seed++)
        {
            using var game = Play<BoxRunnerEnter>(level);
            var (chance, player, middle) = (new Random(seed), PlayerControl.instance, new Vector2(360, 500));
            for (var swipe = 0; swipe < 12 && game.Won == null; swipe++)
            {
                var way = PlayerControl.direction[chance.Next(4)];
                game.Draw(middle, middle + (60 * new Vector2(way.X, way.Z)));
                game.RunFrames(chance.Next(15));
            }

            game.Run(5);
            if (game.Won == null && !player.gameReadyOver)
                Assert.Equal(0, Vector3.Distance(player.dimianOnAvator.LocalPosition, new Vector3(0, player.showCount * DimianItem.Height, 0)), 0.01f);
        }
    }

    [Fact]
    public void Who_brings_enough_bricks_climbs_the_last_step()
    {
        using var game = Play<BoxRunnerEnter>();
        foreach (var swipe in "urdrlulru")
            Swipe(game, swipe);
        game.Tap("SetBtn"); // what is won already can't be left
        Assert.Null(Scene.Find("BtnToMain"));
        game.RunToEnd(12);
        Assert.Equal(4 * DimianItem.Height, PlayerControl.instance.dimianOnAvator.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData(4, null)]
    [InlineData(5, AdmireType.Greate)]
    [InlineData(7, null)]
    [InlineData(8, AdmireType.Yeah)]
    public void Streaks_of_five_and_of_eight_bricks_are_praised(int bricks, AdmireType? praise)
    {
        using var game = Play<BoxRunnerEnter>();
        for (var i = 0; i < bricks; i++)
            DimianPool.instance.CreateItem(0, PlayerControl.instance.Object, 0, 0, 0).Get<DimianItem>().PickUp();
        game.Run(0.6f);
        Assert.Equal(praise, Enum.GetValues<AdmireType>().Cast<AdmireType?>().FirstOrDefault(static kind => RunDlg.instance.admires[(int)kind!].Active));
    }

    [Theory]
    [InlineData(1, "Sea")]
    [InlineData(3, "Sea")]
    [InlineData(4, "Sweets")]
    [InlineData(7, "Ice")]
    [InlineData(12, "Night")]
    [InlineData(13, "Autumn")]
    [InlineData(21, "Clouds")]
    [InlineData(22, "Sea")]
    public void A_level_lies_in_its_sea(int level, string sea)
    {
        using var game = Play<BoxRunnerEnter>(level);
        Assert.Equal(sea + "(Clone)", GroundInfo.instance.Get<Sea>(In.AllChildren).Object.Name);
    }

    /// <summary>Also the largest maze, and below the score.</summary>
    [Theory]
    [InlineData(8)]
    [InlineData(32)]
    [InlineData(60)]
    public void He_sees_all_bricks_around_him(int level)
    {
        using var game = Play<BoxRunnerEnter>(level);
        Swipe(game, 'u');
        game.Run(2);
        var section = GroundInfo.instance.tempMaps.Last(static section => section.dimianPoss.Count > 0); // the first that was laid
        foreach (var place in section.dimianPoss)
        {
            var seen = Engine.Camera.Main!.WorldToViewport(section.Transform.Position + place);
            Assert.InRange(seen.X, 0, 1);
            Assert.InRange(seen.Y, 0, 0.86f);
        }
    }

    [Fact]
    public void The_last_run_on_a_high_stack_stays_in_the_picture()
    {
        using var game = Play<BoxRunnerEnter>(level: 24);
        foreach (var swipe in "uldlrulurudlrdldrdurdldlruru" + "rdrdlurdluldludrdrulurulurdu" + "ulurdrdlurddldludrdrrulur")
            Swipe(game, swipe);
        game.Draw(new Vector2(360, 500), new Vector2(360, 620));
        var highest = 0f;
        for (var frame = 0; game.Won == null && frame < 1000; frame++)
        {
            game.RunFrames();
            if (PlayerControl.instance.gameReadyOver)
                highest = MathF.Max(highest, Engine.Camera.Main!.WorldToViewport(PlayerControl.instance.dimianOnAvator.Position + Vector3.UnitY).Y);
        }

        Assert.True(game.Won);
        Assert.InRange(highest, 0.5f, 0.95f);
    }

    [Fact]
    public void A_quiet_run_allocates_nothing()
    {
        using var game = Play<BoxRunnerEnter>(level: 12);
        Swipe(game, 'u');
        game.Run(12); // until the hand has come back
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    [Fact]
    public void It_plays_alike_at_any_frame_rate()
    {
        Assert.Equal(Record(60), Record(20));
        Assert.Equal(Record(60), Record(144));

        static List<string> Record(int rate)
        {
            using var game = Play<BoxRunnerEnter>(level: 11);
            var stops = new List<string>();
            foreach (var swipe in "uruduldlruruulrulurdu")
            {
                Swipe(game, swipe, rate);
                stops.Add($"{PlayerControl.instance.moveObj.Position:F1} {PlayerControl.instance.showCount}");
            }

            return stops;
        }
    }

    /// <summary>Whoever always swipes as the hand shows gets there, also after a bridge for which he has too few bricks.</summary>
    [Theory]
    [InlineData(1, "")]
    [InlineData(3, "")]
    [InlineData(5, "urulu")]
    [InlineData(6, "")]
    [InlineData(9, "")]
    [InlineData(12, "")]
    [InlineData(13, "")]
    public void The_hand_leads_to_the_end(int level, string astray) => Follow(level, astray);

    [Theory]
    [Levels(14, 60, Every = 8)]
    public void Later_levels_are_won_by_the_hand(int level) => Follow(level, "");

    private static void Follow(int level, string astray)
    {
        using var game = Play<BoxRunnerEnter>(level);
        foreach (var swipe in astray)
            Swipe(game, swipe);
        Assert.Equal(0, PlayerControl.instance.showCount);
        for (var swipes = 0; swipes < 160 && game.Won == null; swipes++)
        {
            UIManager.Instance.ShowMoveTips();
            var way = UIManager.Instance.moveTipsTo.Position - UIManager.Instance.moveTipsFrom.Position;
            Swipe(game, way.X < -1 ? 'l' : way.X > 1 ? 'r' : way.Z > 1 ? 'u' : 'd');
            game.Run(PlayerControl.instance.gameReadyOver ? 12 : 0);
        }

        Assert.True(game.Won);
    }

    private static object[] Finish(int level, string swipes)
    {
        using var game = Play<BoxRunnerEnter>(level);
        foreach (var swipe in swipes)
            Swipe(game, swipe);
        game.RunToEnd(12);
        game.Run(1); // the moment before the dialog
        Assert.Empty(game.Errors);
        return game.Results.Single();
    }

    private static void Swipe(PlayedLevel game, char way, int rate = 60)
    {
        var middle = new Vector2(360, 500);
        game.Draw(middle, middle + (120 * way switch { 'l' => -Vector2.UnitX, 'r' => Vector2.UnitX, 'u' => Vector2.UnitY, _ => -Vector2.UnitY }));
        game.RunFrames();
        for (var frame = 0; PlayerControl.instance.moveBoolIng && game.Won == null && frame < 20 * rate; frame++)
            Engine.Game.RunFrame(1f / rate);
    }
}
