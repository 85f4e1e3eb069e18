using Engine;
using War.Battle;

namespace Battle.Tests;

public sealed class TextTests : BattleTest
{
    [Theory]
    [InlineData("-99999", "-99999")]
    [InlineData("-100000 +1000000", "-100k +1000k")]
    [InlineData("- 1500000", "- 1m")]
    [InlineData("+12.5", "+12")]
    [InlineData("12", "12")]
    public void Large_numbers_are_short(string text, string shown) => Assert.Equal(shown, BattleFloatTextManager.FormatByUnits(text, []));

    [Fact]
    public void Hits_share_one_number_which_grows_and_goes()
    {
        AddFighter(1, 0);
        AddFighter(7, 6);
        AddSkill("twice", "OnHit 0 at 0.2", "OnHit 1 at 0.6");
        Player.BeginSkill(1, [7], "twice.timeline", 1);
        var number = Player.AppendMultiSegmentFloatText();
        Player.AppendMultiSegmentFloatTextInfo(7, "plain", "-30", 0, 0, 0, number, 1, "grow");
        Player.AppendMultiSegmentFloatTextInfo(7, "plain", "-10", 0, 0, 0, number, 0, "grow");
        Player.AppendHud(7, -10, 0, 0, 0, 1, 0);
        Player.AppendHud(7, -20, 0, 0, 1, 1, 0);
        Load();
        var texts = AddTexts();
        Assert.Same(texts, Player.hub!.textManager);

        Player.Play();
        Play.Run(0.4f);
        Assert.Equal(("-10", 1), Shown());
        Play.Run(0.4f);
        Assert.Equal(("-30", 2), Shown());
        Play.Run(2);
        Assert.Empty(texts.textList);

        (string, float) Shown()
        {
            var text = Assert.Single(texts.textList);
            return (text.root!.Get<Text>(In.AllChildren).Content, text.localScale.X);
        }
    }

    [Fact]
    public void Numbers_at_once_stand_above_one_another()
    {
        AddFighter(1, 0);
        Load();
        Write("still.clip", """{ "Length": 1, "Curves": {} }""");
        var (texts, role) = (AddTexts(), Player.GetRole(1, true)!);
        texts.styles!.styles[0].animation = Assets.Get<AnimationClip>("still.clip");
        foreach (var number in new[] { "-155", "+221", "-30" })
            texts.FloatText("plain", number, role.node!.Transform, 0, revert: false, default, role, null);
        Play.RunFrames(2);

        var heights = texts.textList.ConvertAll(static text => ((UiRect)text.root!.Transform).AnchorOffset.Y);
        var line = texts.textList[0].root!.Get<Text>(In.AllChildren).FontSize * 0.9f;
        Assert.True(heights[0] - heights[1] >= line && heights[1] - heights[2] >= line, string.Join(" ", heights));
    }

    [Fact]
    public void Somebody_speaks_and_a_tap_tells_who_he_is()
    {
        AddFighter(1, 0);
        Player.SetActorBubbleData(1, "Peg", 1, "one", "two", 1, "hello");
        Player.RoundStart(1, 1);
        Player.AppendTalkingBubble(1, "now", 0, 5);
        Player.InitializeRandom(1);
        Load();
        var bubbles = Player.hub!.bubbleManager = AddBubbles();
        List<int> sounds = [];
        BattleEvent.OnBubbleShow += sounds.Add;

        Player.Play();
        Play.Run(0.2f);
        Assert.Equal(("now", 5), (Assert.Single(bubbles.dynamicBubbles).text!.Content, Assert.Single(sounds)));
        Play.Run(1);
        Assert.Empty(bubbles.dynamicBubbles);

        var node = Player.GetRole(1, true)!.node!;
        List<BubbleState?> states = [];
        for (var i = 0; i < 3; i++)
        {
            bubbles.Show(node, (int)BubbleState.STATE_INTRADUCTION, "");
            states.Add(bubbles.introductionBubble != null ? bubbles.introductionBubble.Get<BattleIntroductionBubble>().curState : null);
        }

        Assert.Equal([BubbleState.STATE_INTRADUCTION, BubbleState.STATE_TALKING, null], states);
    }

    [Theory]
    [InlineData(15, "60059")]
    [InlineData(0, "")] // as of a monster
    public void Who_is_tapped_tells_his_grade_and_words_whatever_the_grade(int grade, string word)
    {
        AddFighter(1, 0);
        Player.SetActorBubbleData(1, "Peg", grade, "one", "two", 1, "hello");
        Load();
        War.Base.UtilityTool.GetLanguage = static key => $"{key}";
        var bubbles = Player.hub!.bubbleManager = AddBubbles();
        bubbles.Show(Player.GetRole(1, true)!.node!, (int)BubbleState.STATE_INTRADUCTION, "");
        Assert.Equal((word, "hello"), (Said("Star"), Said("Words")));

        string Said(string part) => bubbles.introductionBubble!.GetChild("BubbleFrame/" + part).Get<Text>().Content;
    }

    [Fact]
    public void Labels_stand_where_somebody_is_and_in_a_replay_too()
    {
        AddFighter(1, 0);
        Load();
        BattleEvent.OnRequireBubbleText += static id => $"Place {id}";
        string[] names = ["Label_0", "Label_1", "Free"];
        var labels = string.Join(", ", names.Select(static name => $$"""{ "name": "{{name}}", "UiRect": {}, "BattleStaticBubble": { "bubbleId": 7 }, "children": [{ "name": "Text", "Text": {} }] }"""));
        var bubbles = Under($$"""{ "namespace": "War.Battle", "name": "Bubbles", "Canvas": {}, "BattleTalkingBubbleManager": { "staticBubbles": ["/Label_0", "/Label_1", "/Free"] }, "children": [{{labels}}] }""").Get<BattleTalkingBubbleManager>();

        bubbles.LayoutLoaded();
        bubbles.InitializeAfterLoad();
        Assert.Equal(["Label_0", "Free"], Shown());
        Assert.Equal("Place 7", bubbles.staticBubbles[0].text!.Content);
        Player.GetRole(1, true)!.NotifyDead();
        Assert.Equal(["Free"], Shown());
        Player.Replay();
        Assert.Equal(["Label_0", "Free"], Shown());

        IEnumerable<string> Shown() => bubbles.staticBubbles.Where(static bubble => bubble.Object.Active).Select(static bubble => bubble.Object.Name);
    }

    private BattleFloatTextManager AddTexts()
    {
        var texts = Under("""{ "namespace": "War.Battle", "name": "Texts", "Canvas": {}, "BattleFloatTextManager": {}, "children": [{ "name": "FloatText", "UiRect": {}, "children": [{ "name": "Animated", "UiRect": {}, "children": [{ "name": "Text", "Text": {} }] }] }] }""").Get<BattleFloatTextManager>();
        var growing = new BattleFloatTextStyle { styleName = "grow", animationInfo = new() { durationType = BattleFloatTextStyle.AnimationDuration.FixedTime } };
        growing.scaleInfos.Add(new() { playerProperty = BattleFloatTextStyle.PlayerProperty.Segment, enable = true, scaleRanges = [new() { max = 0 }, new() { max = 1, scale = 2 }] });
        texts.styles = new BattleFloatTextStyleCollection { styles = [new BattleFloatTextStyle { styleName = "plain" }, growing] };
        return texts;
    }

    private BattleTalkingBubbleManager AddBubbles()
    {
        var bubbles = Under("""{ "namespace": "War.Battle", "name": "Bubbles", "Canvas": {}, "BattleTalkingBubbleManager": {} }""").Get<BattleTalkingBubbleManager>();
        bubbles.style = new BattleTalkingBubbleStyle { scale = new Curve(new CurveKey(0, 1), new CurveKey(0.5f, 1)) };
        var parts = string.Join(", ", new[] { "Camp", "Name", "Star", "Words", "TipsWord", "superStar" }.Select(static name => $$"""{ "name": "{{name}}", "{{(name == "Camp" ? "Image" : "Text")}}": {} }""")
            .Concat(new[] { 1, 2 }.Select(static frame => $$"""{ "name": "TextFrame{{frame}}", "UiRect": {}, "children": [{ "name": "Text", "Text": {} }] }""")));
        bubbles.collection = new BattleTalkingBubbleCollection
        {
            bubbles = [Template("""{ "namespace": "War.Battle", "name": "Talk", "Image": {}, "BattleTalkingBubble": { "style": 1 }, "children": [{ "name": "Text", "Text": {} }] }""", "talk").Get<BattleTalkingBubble>()],
            introductionBubbles = [Template($$"""{ "namespace": "War.Battle", "name": "Who", "UiRect": {}, "BattleIntroductionBubble": { "style": "TopLeft" }, "children": [{ "name": "BubbleFrame", "UiRect": {}, "children": [{{parts}}] }] }""", "who").Get<BattleIntroductionBubble>()],
        };
        Player.GetRole(1, true)!.node!.bubbleStyle = 1;
        return bubbles;
    }

    private SceneObject Under(string text) => Scene.Create(Template(text), Player.hub!.Object);
}
