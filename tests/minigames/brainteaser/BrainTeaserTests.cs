using System.Globalization;
using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.Level;
using VeskBrainTeaser.Scripts.UI;

namespace MiniGames.Tests.BrainTeaser;

public sealed class BrainTeaserTests : GameTest
{
    /// <summary>
    /// Each puzzle with a wrong answer and the right one, by finger: "Box>Spot" drags, "Box" taps, "1" waits so many seconds,
    /// "0,1>0,-3" or more points draw a line, "Box+" pulls it larger, "Box~" rubs it off, "Box!" shakes it, and "'4" types.
    /// </summary>
    public static TheoryData<int, string, string> Puzzles => new()
    {
        { 1, "Fish>Cat", "Box>Spot" },
        { 2, "Others/A", "Cover>Others/D Title" },
        { 3, "Elephant>Door", "Door>Beside 1 Elephant>Door/Inside 1 DoorAgain>Shut" },
        { 4, "Fish-", "Fish+" },
        { 5, "Strip/C", "3,-3.2>-1,-3.2 Strip/D" },
        { 6, "-1,1>-1,-3", "0,1>0,-3" },
        { 7, "Rocket>Snail", "Finish>Before" },
        { 8, "Dirt", "Dirt~" },
        { 9, "Banana>Lamp", "Idea>Socket" },
        { 10, "Ketchup>Over", "Ketchup>Over 0.5 Ketchup!" },
        { 11, "Submit", "Typing/Input '4 Submit" },
        { 12, "Giraffe>Fridge", "Door>Beside 1 Elephant>Out 1 Giraffe>Elephant/Inside 1 DoorAgain>Shut" },
        { 13, "Duck", "Cushion>Tree Target/1 Target/2 Target/3 Target/4 Target/5" },
        { 14, "A1>B1", "A1>B3 A2>B1 A3>B2" },
        { 15, "Crate1>Cat", "Cat>Fish" },
        { 16, "-3,4", "Shelf>Duck 1 *" },
        { 17, "Duck2>P3 Egg>P1 Pencil>P2", "Egg>-2,-4.3 Pencil>2,-4.5 Duck2>P1 Pencil>P2 Egg>P3" },
        { 18, "Cactus", "Bush>Cactus Mummy" },
        { 19, "Mask>InHen", "Mask>Remote" },
        { 20, "Pencil>Canvas", "Banana>Canvas" },
        { 21, "OtherItem/Post 1 OtherItem/Stone1", "Nest>Under 1 OtherItem/Stone2 OtherItem/Stone1" },
        { 22, "Hat>TargetPos", "Sheet>TargetPos" },
        { 23, "Cat", "Cat>-3,-3 Parcel Parcel Parcel Parcel Parcel" },
        { 24, "Cake", "Elephant>Bear Fridge" },
        { 25, "Elephant>0,-5.5 1 Elephant>ZoneL Stone>ZoneR", "Stone>0,-5.5 Up1>Elephant Up2>Elephant Up3>Elephant" },
        { 26, "HairLion>OnMop", "HairLion>OnLion HairGranny>OnGranny HairMop>OnMop" },
        { 27, "Lawn/Mower", "Lawn/Sheep1~ Lawn/Sheep2~ Lawn/Sheep3~" },
        { 28, "Cloud>Target", "Moon>Target" },
        { 29, "Hat", "Barrel>Magician Pot" },
        { 30, "-3,4", "Trampoline>-2.5,-1 *" },
        { 31, "Vampire 0.5 Garlic>Vampire Match", "2,1 1 2,1 1 Match" },
        { 32, "Pencil", "Blind>0,4 Wind" },
        { 33, "-2,1.2>3,1.2", "-2,0.2>3,0.2" },
        { 34, "Hen", "Blanket>Hen Sun>Sky" },
        { 35, "Teapot", "Cloud>Rocket Star Cake Well" },
        { 36, "Glass>2.5,2.5", "Glass>Arm1 Glass>Arm2 Glass>Arm3" },
        { 37, "Elephant>Container", "Container+ Target>-1.4,-2.3" },
        { 38, "Globe>Target", "2.2,-4.7>-0.6,-4.4>0,-4.4>-1,-4.4>0,-4.4>-1,-4.4>0,-4.4>-1,-4.4" },
        { 39, "Teapot>S3 Cactus>S2 Glove>S1", "Glove>-2,-4.5 Cactus>2,-5 Teapot>S1 Cactus>S2 Glove>S3" },
        { 40, "OtherItem/Crate", "Cushion>Under 1 OtherItem/Post" },
        { 41, "Bars", "Cloche>Bars Cake Cake Cake" },
        { 42, "Cat", "Cat>P1 Target/House Target/Tree Target/Rabbit Target/Moon Target/Nail" },
        { 43, "Cat>Bowl Typing/Input 'blub Submit", "Submit" },
        { 44, "Sponge", "2,0>1.4,1.4>0,2>-1.4,1.4>-2,0>-1.4,-1.4>0,-2>1.4,-1.4>2,0>1.4,1.4>0,2>-1.4,1.4>-2,0>-1.4,-1.4>0,-2>1.4,-1.4>2,0" },
        { 45, "Mop", "Target/Door Target/Fish Target/Bulb Target/Hair Cup>Cat Target/Duck" },
    };

    [Theory]
    [MemberData(nameof(Puzzles))]
    public void Every_puzzle_is_solved_by_finger_and_answers_a_wrong_try(int level, string wrong, string right)
    {
        using var game = Play<BrainTeaserEnter>(level);
        game.Save("begin");
        var finger = new Finger(game, level);
        Assert.Null(finger.FindBelowButton());
        finger.Do(wrong);
        Assert.True(finger.Sees("ErrorX", within: 6), "Nobody says that this was wrong.");
        game.Run(3);
        Assert.Null(game.Won);

        finger.Do(right);
        Assert.True(finger.Passes(within: 8), "It isn't solved.");
        game.Run(2.2f);
        game.Save("end");
        game.RunToEnd(3);
        Assert.Equal([true, true, 0], game.Results.Single());
        Assert.True(game.Errors.Count == 0, string.Join("\n", game.Errors));
    }

    [Theory]
    [InlineData(6, "0,1>0,-0.9")] // the knife is only laid on the worm
    [InlineData(9, "Idea>1.9,-2.5")] // the bulb is held before its socket
    [InlineData(9, "Idea>Duck Idea>Socket")] // what was dropped in the wrong place is taken again while it glides back, or behind somebody
    [InlineData(11, "Typing/Input 'quatro Submit")] // in each language of the game
    [InlineData(12, "Door>0,-5.5 1 Elephant>Out 1 Giraffe>Elephant/Inside 1 DoorAgain>Shut")] // the door is put down wherever there is room
    [InlineData(21, "Nest>2,-1.5 1 OtherItem/Stone2 OtherItem/Stone1")] // somewhere below
    [InlineData(40, "Cushion>1.5,-2.8 1 OtherItem/Post")]
    [InlineData(25, "Stone>ZoneR Up1>Elephant Up2>Elephant Up3>Elephant Stone>0,-5.5")] // the wrong thing goes last
    [InlineData(22, "Sheet>2.5,3 Sheet>TargetPos")]
    [InlineData(26, "HairLion>0,5 HairLion>OnLion HairGranny>0,5 HairGranny>OnGranny HairMop>0,5 HairMop>OnMop")]
    [InlineData(28, "Moon>0.7,1.6")] // nearly before the sun
    [InlineData(31, "Garlic>Vampire 2,1 2,1 Match")] // who is quick needn't wait for each photo to lie again
    [InlineData(34, "Blanket>0,4 Sun>Hen Sun>Sky")]
    [InlineData(42, "Target/Moon Target/House Target/Tree Target/Rabbit Cat>P1 Target/Nail")] // what is seen is found before what is hidden
    [InlineData(45, "Target/Door 0.2,-1.6 2.6,-1 Target/Hair Cup>Cat Target/Duck")] // the bowl and the lamp's socket are tapped where they are empty
    public void Who_has_the_idea_may_carry_it_out_in_his_own_way(int level, string steps)
    {
        using var game = Play<BrainTeaserEnter>(level);
        var finger = new Finger(game, level);
        finger.Do(steps);
        Assert.True(finger.Passes(within: 5));
    }

    /// <summary>The mark of an answer grows for a moment before anything follows from it.</summary>
    [Theory]
    [InlineData(5, "3,-3.2>-1,-3.2 Strip/D", "Right")]
    [InlineData(22, "Hat>TargetPos", "ErrorX")]
    public void A_level_that_begins_again_knows_nothing_of_the_last_answer(int level, string steps, string mark)
    {
        using var game = Play<BrainTeaserEnter>(level);
        var finger = new Finger(game, level);
        finger.Do(steps);
        Assert.True(finger.Sees(mark, within: 4));
        game.Game.Reset();
        game.Run(2);
        Assert.False(GameMgr.Instance.IsPassed);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_last_words_never_come_when_the_level_has_begun_again()
    {
        using var game = Play<BrainTeaserEnter>();
        GameMgr.Instance.PlayEndParticle();
        game.Game.Reset();
        game.Run(1);
        Assert.Null(Scene.Find("Words"));
    }

    /// <summary>The light is still being loaded then.</summary>
    [Fact]
    public void A_level_that_begins_again_just_when_it_is_solved_is_new()
    {
        using var game = Play<BrainTeaserEnter>(level: 9);
        var idea = LevelMgr.Instance.curLevel!.GetChild("Idea");
        var place = idea.Transform.Position + new Vector3(0, 0.4f, 0);
        game.Draw(PlayedLevel.PointOf(place), PlayedLevel.PointOf(place + new Vector3(3.6f, -2.8f, 0)));
        while (idea.Get<TargetController>().Enabled)
            game.RunFrames();
        game.Game.Reset();
        game.Run(1);
        Assert.False(GameMgr.Instance.IsPassed);
    }

    [Theory]
    [InlineData(8, "Dirt")]
    [InlineData(27, "Lawn")]
    public void A_layer_that_is_rubbed_off_goes_with_its_level(int level, string layer)
    {
        using var game = Play<BrainTeaserEnter>(level);
        var pixels = PixelsOf(layer);
        game.Game.Reset();
        game.RunFrames(10);
        GC.Collect();
        Assert.False(pixels.IsAlive);

        static WeakReference PixelsOf(string layer) => new(LevelMgr.Instance.curLevel!.GetChild(layer).Get<SpriteMask>().Sprite!.Texture);
    }

    /// <summary>After a miss, these levels begin again by themselves.</summary>
    [Theory]
    [InlineData(16, "-3,4")]
    [InlineData(40, "OtherItem/Crate")]
    public void Who_skips_a_level_just_after_a_miss_is_through(int level, string miss)
    {
        using var game = Play<BrainTeaserEnter>(level);
        var finger = new Finger(game, level);
        finger.Do(miss);
        Assert.True(finger.Sees("ErrorX", within: 6));
        GameMgr.Instance.Skip();
        game.RunToEnd(5);
        Assert.True(game.Won);
    }

    [Fact]
    public void What_is_held_while_an_answer_is_judged_waits_and_then_follows_the_finger()
    {
        using var game = Play<BrainTeaserEnter>(level: 22);
        new Finger(game, level: 22).Do("Hat>TargetPos");
        var crown = LevelMgr.Instance.curLevel!.GetChild("Crown").Transform;
        var (home, held) = (crown.Position, PlayedLevel.PointOf(crown.Position));
        game.Press(held);
        game.Run(5);
        Assert.Equal(0, Vector3.Distance(home, crown.Position), 0.01f);
        game.MoveTo(held - new Vector2(0, 100));
        Assert.Equal(home.Y - 1, crown.Position.Y, 0.1f);
    }

    [Fact]
    public void What_is_tapped_on_the_way_to_its_place_belongs_there_all_the_same()
    {
        using var game = Play<BrainTeaserEnter>(level: 39);
        var top = LevelMgr.Instance.curLevel!.GetChild("Cactus").Transform.Position + new Vector3(0, 1.3f, 0);
        var goal = PlayedLevel.PointOf(new Vector3(0.2f, 1.3f, 0)); // above its shadow
        game.Draw(PlayedLevel.PointOf(top), goal);
        game.Press(goal);
        game.Run(0.5f);
        game.Release();
        var finger = new Finger(game, level: 39);
        finger.Do("Teapot>S1 Glove>S3");
        Assert.True(finger.Passes(within: 2));
    }

    [Theory]
    [InlineData(3, "Elephant", "Fridge")]
    [InlineData(28, "Moon", "Bear")]
    public void What_is_taken_again_on_its_way_home_stays_in_the_hand(int level, string name, string wrong)
    {
        using var game = Play<BrainTeaserEnter>(level);
        new Finger(game, level).Do($"{name}>{wrong}");
        var thing = LevelMgr.Instance.curLevel!.GetChild(name);
        var place = thing.Transform.Position;
        game.Press(PlayedLevel.PointOf(place + new Vector3(0, 0.5f, 0)));
        game.Run(1);
        Assert.Equal(0, Vector3.Distance(place, thing.Transform.Position), 0.2f);
    }

    [Theory]
    [InlineData(1, "Ball")]
    [InlineData(22, "Crown")]
    public void What_was_dragged_out_of_the_picture_and_back_is_where_the_finger_is(int level, string name)
    {
        using var game = Play<BrainTeaserEnter>(level);
        var thing = LevelMgr.Instance.curLevel!.GetChild(name).Transform;
        var (place, finger) = (thing.Position, PlayedLevel.PointOf(thing.Position));
        game.Press(finger);
        game.MoveTo(finger with { X = 1000 });
        game.MoveTo(finger);
        Assert.Equal(0, Vector3.Distance(place, thing.Position), 0.01f);
    }

    [Fact]
    public void What_two_fingers_have_pulled_larger_stays_so_when_one_is_lifted()
    {
        using var game = Play<BrainTeaserEnter>(level: 37);
        var phone = LevelMgr.Instance.curLevel!.GetChild("Container").Transform;
        var (small, finger) = (phone.LocalScale.X, PlayedLevel.PointOf(phone.Position));
        game.Press(finger);
        foreach (var (kind, way) in new[] { (InputKind.Down, 40), (InputKind.Move, 120), (InputKind.Up, 120) })
        {
            Input.Post(new InputEvent(kind, finger + new Vector2(way, 0), Finger: 1));
            game.RunFrames(2);
        }

        game.Release();
        Assert.Equal(small + 0.4f, phone.LocalScale.X, 0.01f);
    }

    [Fact]
    public void What_still_glides_to_its_pan_follows_the_finger_that_takes_it()
    {
        using var game = Play<BrainTeaserEnter>(level: 25);
        var stone = LevelMgr.Instance.curLevel!.GetChild("Stone").Transform;
        game.Draw(PlayedLevel.PointOf(stone.Position), PlayedLevel.PointOf(new Vector3(3, -0.5f, 0)));
        game.RunFrames(2);
        var (place, way) = (PlayedLevel.PointOf(stone.Position), new Vector2(-40, 40));
        game.Press(place);
        game.MoveTo(place + way);
        Assert.Equal(0, Vector2.Distance(place + way, PlayedLevel.PointOf(stone.Position)), 1f);
    }

    [Fact]
    public void What_was_taken_on_its_way_home_goes_home_once()
    {
        using var game = Play<BrainTeaserEnter>(level: 3);
        var elephant = LevelMgr.Instance.curLevel!.GetChild("Elephant").Transform;
        var home = elephant.Position;
        new Finger(game, level: 3).Do("Elephant>-0.5,2 Elephant>Fridge 0.6");
        Assert.Equal(home, elephant.Position);
    }

    [Fact]
    public void What_is_judged_stays_where_it_is()
    {
        using var game = Play<BrainTeaserEnter>(level: 22);
        new Finger(game, level: 22).Do("Hat>1,3 Sheet>TargetPos 0.2 Sheet>2.5,-3.6"); // the hat comes home while the ring fills
        var level = LevelMgr.Instance.curLevel!;
        Assert.Equal(level.GetChild("TargetPos").Transform.Position.Y, level.GetChild("Sheet").Transform.Position.Y, 0.01f);
    }

    [Fact]
    public void A_cut_begins_where_the_finger_is_when_the_last_one_has_been_judged()
    {
        using var game = Play<BrainTeaserEnter>(level: 6);
        new Finger(game, level: 6).Do("-1,1>-1,-3");
        game.Press(PlayedLevel.PointOf(new Vector3(2, -2, 0)));
        game.Run(5);
        game.MoveTo(PlayedLevel.PointOf(new Vector3(2, -3, 0))); // beside the worm, but right of where the last one began
        game.Release();
        Assert.False(GameMgr.Instance.IsJudging);
    }

    [Fact]
    public void Wishes_are_told_in_the_language_that_is_chosen_later()
    {
        using var game = Play<BrainTeaserEnter>(level: 35);
        new Finger(game, level: 35).Do("Cake");
        EventManager.Instance.TriggerEvent(EventDefine.CHANGE_LANGUAGE, ResourceLoad.CurLang = LanguageType.zh_cn);
        Assert.Equal("暴瘦暴富", LevelMgr.Instance.curLevel!.GetChild("Cake/Done/text").Get<TextMesh>().Content);
    }

    [Fact]
    public void The_last_words_on_the_result_follow_the_language()
    {
        using var game = Play<BrainTeaserEnter>(level: 1);
        new Finger(game, level: 1).Do("Box>Spot");
        game.RunToEnd(8);
        var words = Scene.Get<ResultPanel>().GetUIComponent<Text>("Text_Main")!;
        var before = words.Content;
        EventManager.Instance.TriggerEvent(EventDefine.CHANGE_LANGUAGE, ResourceLoad.CurLang = LanguageType.zh_cn);
        Assert.Equal(GameDataMgr.LevelInfo.TAG, words.Content);
        Assert.NotEqual(before, words.Content);
    }

    [Fact]
    public void A_second_main_object_leaves_the_game_alone()
    {
        using var game = Play<BrainTeaserEnter>();
        var second = Scene.Create(Assets.Get<SceneObject>("casualgame/brainteaser/res/level/root.template"));
        Assert.True(second == null);
        var finger = new Finger(game, level: 1);
        finger.Do("Box>Spot");
        Assert.True(finger.Passes(within: 5));
    }

    [Theory]
    [InlineData(11, "Typing/Input 'Four", true)]
    [InlineData(43, "Typing/Input", false)] // a cat sits on the button
    [InlineData(43, "Cat>-2,1 Typing/Input", true)]
    public void The_enter_key_gives_the_answer_as_the_button_does(int level, string steps, bool passes)
    {
        using var game = Play<BrainTeaserEnter>(level);
        var finger = new Finger(game, level);
        finger.Do(steps);
        Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Return));
        Assert.Equal(passes, finger.Passes(within: 3));
    }

    /// <summary>Nobody has thought of balls for cats, so nobody would answer.</summary>
    [Fact]
    public void Whatever_something_is_dropped_on_wobbles()
    {
        using var game = Play<BrainTeaserEnter>(level: 1);
        new Finger(game, level: 1).Do("Ball>Cat 0.1");
        Assert.NotEqual(0, LevelMgr.Instance.curLevel!.GetChild("Cat").Transform.LocalAngles.Z);
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Nothing_can_be_dropped_below_the_buttons()
    {
        using var game = Play<BrainTeaserEnter>(level: 1);
        var finger = new Finger(game, level: 1);
        foreach (var place in new[] { "1.7,-5.3", "2.7,-5.3", "3.5,-5.9" })
        {
            finger.Do("Ball>" + place);
            Assert.Null(finger.FindBelowButton());
        }
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(16)]
    [InlineData(27)]
    public void A_quiet_scene_allocates_nothing(int level)
    {
        using var game = Play<BrainTeaserEnter>(level);
        game.Run(3);
        Assert.Equal(0, game.BytesOfFrames(60));
    }

    [Fact]
    public void Taps_alone_never_win()
    {
        var chance = new Random(1);
        for (var level = 1; level <= 45; level++)
        {
            using var game = Play<BrainTeaserEnter>(level);
            for (var tap = 0; tap < 200 && !GameMgr.Instance.IsPassed; tap++)
            {
                game.Tap(new Vector2(720 * chance.NextSingle(), 1140 * chance.NextSingle()));
                game.RunFrames(chance.Next(20));
            }

            Assert.False(GameMgr.Instance.IsPassed, $"Level {level} is won by tapping anywhere.");
        }
    }
}

/// <summary>What a player does in a scene.</summary>
internal sealed class Finger(PlayedLevel game, int level)
{
    private const float Calm = 0.25f; // world units from frame to frame

    public void Do(string steps)
    {
        foreach (var step in steps.Split(' '))
        {
            Do(step, step.TrimEnd('+', '-', '~', '!'));
            game.Run(0.3f);
        }
    }

    /// <summary>What the finger can't find, since it presses a button there.</summary>
    public string? FindBelowButton()
    {
        foreach (var button in (ReadOnlySpan<string>)["Btn_Home", "Btn_Hint"])
            foreach (var thing in Scene.FindAll<Prop>())
                if (Vector2.Distance(game.PointOf(Scene.Find(button)!.Path), PlayedLevel.PointOf(thing.Transform.Position)) < 45)
                    return thing.Object.Name;
        return null;
    }

    public bool Sees(string name, float within) => Waits(() => Scene.Find(name) != null, within);

    public bool Passes(float within) => Waits(() => GameMgr.Instance.IsPassed, within);

    private bool Waits(Func<bool> condition, float within)
    {
        for (var frame = 0; frame < within * 60 && !condition(); frame++)
            game.RunFrames();
        return condition();
    }

    private void Do(string step, string name)
    {
        if (step[0] == '\'')
            Type(step[1..]);
        else if (float.TryParse(step, NumberStyles.Float, CultureInfo.InvariantCulture, out var seconds))
            game.Run(seconds);
        else if (step == "*")
            DropWhenAbove();
        else if (step.Split('>') is [var from, var to])
            Drag(from, to);
        else if (step.Contains('>'))
            Draw([.. step.Split('>').Select(ReadPoint)]);
        else if (step == name)
            game.Tap(ToScreen(Touched(name)));
        else
            Treat(Touched(name), SizeOf(name), step[^1]);
    }

    private static void Type(string words)
    {
        foreach (var letter in words)
            Input.Post(new InputEvent(InputKind.Text, Text: letter.ToString()));
    }

    private void Drag(string from, string to)
    {
        var start = Touched(from);
        var way = IsPoint(from) ? Touched(to) - start : PlaceOf(to) - PlaceOf(from);
        Draw(start, start + way);
    }

    private void Treat(Vector2 place, Vector2 size, char how)
    {
        switch (how)
        {
            case '+':
                Draw(place + (size * 0.3f), place + new Vector2(3.6f, 4));
                break;
            case '-':
                Draw(place + (size * 0.4f), place);
                break;
            case '!':
                Draw([.. Enumerable.Range(0, 9).Select(turn => place + new Vector2(turn % 2 == 0 ? 0.4f : -0.4f, 0))]);
                break;
            case '~':
                var (min, max) = level == 27 ? (new Vector2(-3.3f, -4.2f), new Vector2(3.3f, 1.5f)) : (place - (size / 2), place + (size / 2));
                List<Vector2> points = [place];
                for (var y = min.Y; y <= max.Y + 0.3f; y += 0.45f)
                    points.AddRange(points.Count % 4 == 1 ? [new Vector2(min.X, y), new Vector2(max.X, y)] : [new Vector2(max.X, y), new Vector2(min.X, y)]);
                Draw([.. points]);
                break;
        }
    }

    private void DropWhenAbove()
    {
        var (above, below) = level == 16 ? ("Toast", "Cat") : ("Apple", "Thinker");
        Waits(() => MathF.Abs(PlaceOf(above).X - PlaceOf(below).X) < 0.25f, 20);
        game.Tap(ToScreen(new Vector2(-3, 4)));
    }

    private void Draw(params ReadOnlySpan<Vector2> points)
    {
        game.Press(ToScreen(points[0]));
        for (var i = 1; i < points.Length; i++)
        {
            var steps = MathF.Ceiling(Vector2.Distance(points[i - 1], points[i]) / Calm);
            for (var part = 1; part <= steps; part++)
                game.MoveTo(ToScreen(Vector2.Lerp(points[i - 1], points[i], part / steps)));
        }

        game.Release();
    }

    private static bool IsPoint(string name) => name.Contains(',');

    private static Vector2 ReadPoint(string name) => name.Split(',') is [var x, var y] ? new Vector2(float.Parse(x, CultureInfo.InvariantCulture), float.Parse(y, CultureInfo.InvariantCulture)) : default;

    private static Vector2 ToScreen(Vector2 place) => PlayedLevel.PointOf(new Vector3(place, 0));

    private static SceneObject Find(string name) => LevelMgr.Instance.curLevel!.GetChild(name);

    private static Vector2 PlaceOf(string name) => IsPoint(name) ? ReadPoint(name) : Find(name).Transform.Position is var place ? new Vector2(place.X, place.Y) : default;

    private static Vector2 Touched(string name)
    {
        if (IsPoint(name))
            return ReadPoint(name);
        var collider = Find(name).Find<Collider2D>();
        return collider != null ? collider.Bounds.Center : PlaceOf(name);
    }

    private static Vector2 SizeOf(string name) => Find(name).Find<Collider2D>() is var collider && collider != null ? collider.Bounds.Size : default;
}
