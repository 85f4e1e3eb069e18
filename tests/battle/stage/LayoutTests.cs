using War.Battle;

namespace Battle.Tests;

public sealed class LayoutTests
{
    private readonly BattleLayoutDirectory directory = new() { directory = "layouts", defaultName = "plain.template" };
    private readonly BattleRandom random = new(5);

    [Theory]
    [InlineData("F3B3", 2, 0, 4)]
    [InlineData("s6", 2, 0, 4)]
    [InlineData("S6", 1, 1, 10000)] // shared by both rows, but not at once
    [InlineData("F1B3", 2, 0, 10000)]
    [InlineData("F3X9", 3, 0, 0)]
    [InlineData("F3B", 0, 0, int.MaxValue)]
    public void CountsSpareSlots(string descriptor, int front, int back, int score) =>
        Assert.Equal(score, BattleLayoutDirectory.Evaluate(descriptor, front, back));

    [Fact]
    public void ChoosesWhatFitsBest()
    {
        Assert.Equal("plain.template", directory.SelectBattleLayout(new bool[12], random));

        directory.names.AddRange(["broken", "a_F3B3_F3B3_v1", "b_S6_F3B3_v1", "c_F1B3_F3B3_v1"]);
        bool[] places = [true, true, false, false, false, false, true, true, true, true, true, true];
        Assert.Equal(["a_F3B3_F3B3_v1", "b_S6_F3B3_v1"], directory.GetValidBattleLayout(places));

        // Who stands elsewhere needs another one, whatever was chosen before.
        places[3] = true;
        Assert.Equal("layouts/a_F3B3_F3B3_v1.template", directory.SelectBattleLayout(places, random));
    }

    [Fact]
    public void FindsTheBoss()
    {
        directory.bossNames.AddRange(["a_F3B3_x_v1", "b_F3B3_12_v1", "c_F3B3_7_v1"]);
        Assert.Equal("layouts/c_F3B3_7_v1.template", directory.SelectBattleBossLayout(new bool[12], 7, random));
    }

    [Fact]
    public void DrawsTheSameNumbersAgain()
    {
        random.SavePlayState();
        var first = Draw();
        random.LoadPlayState();

        Assert.Equal(first, Draw());
        Assert.All(first, static number => Assert.InRange(number, 3, 6));

        int[] Draw() => [random.Range(3, 7), random.Range(3, 7), random.Range(3, 7)];
    }
}
