using Engine;
using Engine.Tests;
using War.UI;

namespace Framework.Tests;

public sealed class TableTests : EngineTest
{
    [Fact]
    public void Tables_know_sprites_and_templates_by_their_names()
    {
        var (a, b, a2) = (MakeSprite("a"), MakeSprite("b"), MakeSprite("other/a"));
        Write("table.data", """{ "type": "War.UI.SpriteAssets", "m_SpriteList": ["a.sprite", "b.sprite", "other/a.sprite"] }""");
        var table = Assets.Get<SpriteAssets>("table.data");
        Assert.Equal([a, b], table.m_SpriteList);
        Assert.Equal((a, null), (table.GetSpriteByName("a"), table.GetSpriteByName("c")));

        Write("one.template", """{ "name": "Same" }""");
        Write("two.template", """{ "name": "Same" }""");
        Write("templates.data", """{ "type": "War.UI.TemplateAssets", "m_TemplateList": ["one.template", "two.template"] }""");
        var templates = Assets.Get<TemplateAssets>("templates.data");
        Assert.Equal((2, Assets.Get<SceneObject>("one.template")), (templates.GetTemplateCount(), templates.GetTemplateByName("Same")));
        Assert.Contains("已存在名叫[Same]", Assert.Single(Play.Errors));

        var parts = new[] { new SpriteSubAssets(), new SpriteSubAssets() };
        parts[0].Initialize("icons", [a, a2]);
        parts[1].Initialize("icons", [b]);
        var manifest = new SpriteAssetsManifest();
        for (var i = 0; i < 2; i++)
            manifest.SetManifest("icons", [.. parts], ["first", "second"]);
        Assert.Equal(("first", "second", "second", null), (manifest.GetSpriteFrom("icons", "a"), manifest.GetSpriteFrom("icons", "b"), manifest.GetSpriteFromByIndex("icons", 0), manifest.GetSpriteFrom("others", "a")));
        manifest.RemoveManifest("icons");
        Assert.False(manifest.HasManifest("icons"));
    }

    [Fact]
    public void Images_change_their_sprites()
    {
        var sprites = new[] { MakeSprite("a"), MakeSprite("b"), MakeSprite("c") };
        var image = Scene.Create("Image", Scene.Create("Canvas").Add<Canvas>().Object).Add<Image>();
        var cycle = image.Add<SpriteChange>();
        (cycle.spriteList, cycle.offset) = (sprites, 1);
        Play.RunFrames();
        foreach (var (step, shown) in new[] { (0, 1), (2, 0), (-4, 2) })
        {
            cycle.Change(step);
            Assert.Same(sprites[shown], image.Sprite);
        }

        var choice = image.Add<SpriteSwitcher>();
        choice.SpriteList = sprites;
        choice.Switch(1);
        choice.Switch(7);
        Assert.Equal((1, sprites[1]), (choice.UseIndex, image.Sprite));
        choice.SwitchSpriteByName("c");
        Assert.Same(sprites[2], image.Sprite);
    }

    private Sprite MakeSprite(string path)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.Combine(Assets.Folder, path))!);
        Write(path + ".sprite", "{}");
        return Assets.Get<Sprite>(path + ".sprite");
    }
}
