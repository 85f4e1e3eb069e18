namespace Pack.Tests;

public sealed class SoundTests : PackTest
{
    [Theory]
    [InlineData("""{ "layers": [{ "play": "kazoo" }] }""", "kazoo")]
    [InlineData("""{ "layers": [{ "notes": "H4" }] }""", "H4")]
    [InlineData("{ \"layers\": [\n{ \"nots\": \"C4\" }] }", "(2)")]
    public void Faults_of_a_recipe_are_named(string recipe, string hint)
    {
        WriteSource("common/sounds/instruments.json", "{}");
        WriteSource("ping.sound", recipe);

        var error = Assert.Single(Run());
        Assert.StartsWith("ping.sound", error);
        Assert.Contains(hint, error);
    }
}
