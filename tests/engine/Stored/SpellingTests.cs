namespace Engine.Tests;

public sealed class SpellingTests : EngineTest
{
    private static readonly string[] known = ["Image", "Text", "Transform", "common/ui/gem.sprite", "common/ui/gear.sprite", "ui/question.template"];

    [Theory]
    [InlineData("Imgae", "Image")]
    [InlineData("text", "Text")]
    [InlineData("Trasnfrom", "Transform")]
    [InlineData("common/ui/gme.sprite", "common/ui/gem.sprite")]
    [InlineData("common/gem.svg", "common/ui/gem.sprite")] // another folder, the source's ending
    [InlineData("Button", null)]
    public void Near_names_are_guessed(string wrong, string? meant) =>
        Assert.Equal(meant != null ? $"; did you mean \"{meant}\"?" : "", Spelling.Guess(wrong, known));

    [Fact]
    public void Near_names_may_have_to_fit() =>
        Assert.Equal("; did you mean \"Text\"?", Spelling.Guess("Tent", ["Tents", "Text"], static name => name != "Tents"));
}
