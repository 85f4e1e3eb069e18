using Engine;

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

    [Fact]
    public void A_table_gives_sounds_further_names()
    {
        WriteSource("common/sounds/instruments.json", "{}");
        WriteSource("common/ping.sound", """{ "layers": [{ "play": "sine", "notes": "C4" }] }""");
        WriteSource("game/sounds.csv", "name,sound\nfx/1.mp3,common/ping.wav\n");
        Assert.Empty(Run());

        var named = Assets.Get<SoundClip>("game/fx/1.mp3");
        Assert.Equal(("1", Assets.Get<SoundClip>("common/ping.wav").Length), (named.Name, named.Length));

        WriteSource("game/sounds.csv", "name,sound\n\nfx/1.mp3,common/pong.wav\n");
        Assert.Equal("game/sounds.csv(3): there is no sound \"common/pong.wav\"", Assert.Single(Run()));
    }
}
