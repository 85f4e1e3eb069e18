using Engine;
using MiniGames.Tests;
using War.Base;
using War.Common;

namespace Client.Tests;

public sealed class SettingTests
{
    [Fact]
    public void What_the_client_ships_can_be_read()
    {
        Assert.Equal("0", ResKey.Instance!.Get("worker"));
        Assert.StartsWith("ftp://", LogDebug.Instance.GetServerMarkConfigByKey("FTP_FOLDER"));
    }

    [Fact]
    public void Whatever_a_template_plays_can_be_switched_off()
    {
        using var play = new PlayedGame();
        Assets.Folder = Content.Packed;
        var templates = Directory.GetFiles(Content.Packed, "*.template", SearchOption.AllDirectories)
            .Where(static file => File.ReadAllText(file).Contains("\"SoundSource\""))
            .Select(static file => Assets.Get<SceneObject>(Path.GetRelativePath(Content.Packed, file)));
        Assert.Empty(templates.Where(static template => template.FindAll<SoundSource>(In.AllChildren).Exists(static source => source.Group == null)).Select(Assets.PathOf));
    }
}
