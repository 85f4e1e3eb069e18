using System.Text;

namespace Engine.Tests;

public sealed class Card : Component
{
    public Texture? Picture;
    public SceneObject? Other;
}

public sealed class BundleTests : EngineTest
{
    private static readonly byte[] picture = new Texture(2, 1, [255, 0, 0, 255, 0, 0, 255, 255]).ToPng();

    private readonly string path = Path.GetTempFileName();

    public override void Dispose()
    {
        base.Dispose();
        File.Delete(path);
    }

    [Fact]
    public void Assets_are_found_by_full_name_and_by_file_name()
    {
        var bundle = Bundle.Open(Pack(("rope/level1.template", """{ "name": "Level" }"""), ("rope/tables/Prices.csv", "a,b")))!;

        Assert.Equal("Level", Assert.IsType<SceneObject>(bundle.Main).Name);
        foreach (var name in (string[])["rope/tables/Prices.csv", "ROPE/TABLES/prices.csv", "prices.csv", "Prices", "rope/tables/prices"])
            Assert.Equal("a,b", bundle.Find<TextAsset>(name)!.Text);
        Assert.Equal("Prices", Assets.NameOf(bundle.Find<TextAsset>("prices")!));
        Assert.Null(bundle.Find<TextAsset>("level1"));
        Assert.Equal(2, bundle.FindAll<EngineObject>().Count);
        Assert.Single(bundle.FindAll<SceneObject>());
        Assert.Same(bundle.Main, Assets.Get<SceneObject>("rope/level1.template"));
    }

    [Fact]
    public void Assets_refer_to_those_of_other_open_bundles()
    {
        var cards = Bundle.Open(Pack(("cards/one.template", """{ "namespace": "Engine.Tests", "Card": { "Picture": "art/red.png", "Other": "art/frame.template" } }""")))!;
        var art = Bundle.Open(Pack(("art/frame.template", """{ "name": "Frame" }"""), ("art/red.png", picture)))!;

        var card = Scene.Create((SceneObject)cards.Main!).Get<Card>();
        Assert.Equal((2, "Frame"), (card.Picture!.Width, card.Other!.Name));
        Assert.Empty(Play.Errors);

        cards.Unload(withAssets: false);
        Assert.True(cards == null && card.Picture != null);
        art.Unload(withAssets: true);
        Assert.True(card.Picture == null && card.Other == null);
        Assert.Null(Assets.Find<Texture>("art/red.png"));
    }

    [Fact]
    public void Errors_in_a_bundled_template_name_its_file_and_line()
    {
        _ = Bundle.Open(Pack(("a/b.template", "{\n  \"Crad\": {}\n}")))!.Main;
        Assert.Equal("a/b.template(2): there is no Component \"Crad\"", Assert.Single(Play.Errors));
    }

    [Fact]
    public void A_bundle_can_begin_anywhere_in_a_file_and_be_checked()
    {
        var bytes = Pack(("a.txt", "hello"));
        File.WriteAllBytes(path, [.. new byte[77], .. bytes, .. new byte[77]]);

        Assert.Equal("hello", Bundle.Open(path, 77, Crc32.Of(bytes))!.Find<TextAsset>("a")!.Text);
        Assert.Empty(Play.Errors);
        Assert.Null(Bundle.Open(path, 77, checksum: 1));
        Assert.Null(Bundle.Open(path));
        Assert.Null(Bundle.Open(path + "nowhere"));
        Assert.Equal(3, Play.Errors.Count);
        Assert.Equal(0xCBF43926, Crc32.Of("123456789"u8));
    }

    [Fact]
    public void Bundles_and_assets_can_be_loaded_beside_the_frame()
    {
        File.WriteAllBytes(path, Pack(("art/red.png", picture), ("a.txt", "hello")));
        var opening = Bundle.OpenAsync(path);
        Assert.False(opening.IsCompleted);
        var bundle = Play.Finish(opening)!;

        var all = bundle.FindAllAsync(typeof(EngineObject));
        Assert.Equal(2, ((Sprite)Play.Finish(bundle.FindAsync("red", typeof(Sprite)))!).Texture!.Width);
        Assert.Equal(2, Play.Finish(all).Count);

        bundle.Unload(withAssets: true);
        bundle = Play.Finish(Bundle.OpenAsync(path))!;
        var late = bundle.FindAsync("a", typeof(TextAsset));
        bundle.Unload(withAssets: true);
        Assert.Null(Play.Finish(late));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void What_an_asset_refers_to_is_read_beside_the_frame_too()
    {
        Bundle.Open(Pack(
            ("a.template", """{ "namespace": "Engine.Tests", "Card": { "Picture": "a.png", "Other": "b.template" } }"""),
            ("b.template", """{ "namespace": "Engine.Tests", "Card": { "Picture": "gone.png", "Other": "a.template" } }""")));
        Bundle.Open(Pack(("a.png", picture)));

        var first = Assets.FindAsync<Card>("a.template");
        var second = Assets.FindAsync<Card>("b.template");
        var (a, b) = (Play.Finish(first)!, Play.Finish(second)!);
        Assert.True(a.Picture != null && a.Other == b.Object && b.Other == a.Object);
        Assert.Equal("b.template(1): there is no Texture \"gone.png\"", Assert.Single(Play.Errors));
    }

    [Fact]
    public void Damaged_bundles_and_pictures_give_errors()
    {
        var chance = new Random(1);
        var bytes = Pack(("a.png", picture), ("b.txt", new string('a', 5000)), ("c.template", "{}"));
        for (var i = 0; i < 500; i++)
        {
            var damaged = bytes[..(i % 3 == 0 ? chance.Next(bytes.Length) : bytes.Length)];
            for (var change = 0; change < 4 && damaged.Length > 0; change++)
                damaged[chance.Next(damaged.Length)] = (byte)chance.Next(256);

            var bundle = Bundle.Open(damaged);
            if (bundle != null)
                bundle.FindAll<EngineObject>();
            else
                Assert.NotEmpty(Play.Errors);
            Bundle.UnloadAll(withAssets: true);
        }

        // The start of a JPEG file, and a PNG that claims to be four billion pixels wide.
        var huge = picture.ToArray();
        huge[16] = 255;
        Play.Errors.Clear();
        foreach (var file in (byte[][])[[0xFF, 0xD8, 0xFF, 0xE0, 0, 16, 74], huge])
            Assert.Null(Bundle.Open(Pack(("a.png", file)))!.Main);
        Assert.Equal(2, Play.Errors.Count);
    }

    [Theory]
    [InlineData("a name that never ends", new byte[] { 255, 255, 255, 255, 255, 255 })]
    [InlineData("three hundred megabytes of nothing", new byte[] { 1, 97, 0xE0, 0x93, 0x04, 0, 0x00, 0xA3, 0xE1, 0x11 })]
    public void Bundles_that_attack_are_refused(string attack, byte[] entry)
    {
        using var all = new MemoryStream();
        using var file = new BinaryWriter(all);
        byte[] index = [1, 0, 0, 0, .. entry];
        const int stored = 300_000;
        file.Write("BNDL"u8);
        file.Write(20L + index.Length + stored);
        file.Write(index.Length);
        file.Write(Crc32.Of(index));
        file.Write(index);
        file.Write(new byte[stored]);
        Assert.True(Bundle.Open(all.ToArray()) == null, attack);
        Assert.Single(Play.Errors);
    }

    [Theory]
    [InlineData("../outside.txt")]
    [InlineData("a/../../outside.txt")]
    [InlineData("/etc/hostname")]
    public void Paths_dont_lead_out_of_the_content(string path)
    {
        Directory.CreateDirectory(Assets.Folder + "/a");
        File.WriteAllText(Assets.Folder + "/../outside.txt", "secret");
        Assert.Null(Assets.Find<TextAsset>(path));
        BuiltIn.Folder = Assets.Folder;
        Assert.Null(BuiltIn.FindText(Path.ChangeExtension(path, null)));
        File.Delete(Assets.Folder + "/../outside.txt");
    }

    [Fact]
    public void The_manifest_tells_what_belongs_together()
    {
        var manifest = new BundleManifest
        {
            Bundles =
            {
                ["cards"] = new BundleFacts { Hash = "00ff", Dependencies = ["frames", "art"] },
                ["frames"] = new BundleFacts { Dependencies = ["art", "fonts"] },
                ["art"] = new BundleFacts { Dependencies = ["cards"] },
                ["cards.hd"] = new BundleFacts { IsVariant = true },
            },
        };
        var read = (BundleManifest)Bundle.Open(Pack(("all.manifest", Json.Write(manifest))))!.Main!;

        Assert.Equal("00ff", read.HashOf("cards"));
        Assert.Equal(["frames", "art"], read.DirectDependencies("cards"));
        Assert.Equal(["frames", "art", "fonts"], read.Dependencies("cards"));
        Assert.Equal(["cards.hd"], read.Variants);
        Assert.Empty(read.Dependencies("unknown"));
    }

    [Fact]
    public void Scenes_come_from_bundles_too()
    {
        var bundle = Bundle.Open(Pack(("maze/Level.scene", """{ "children": [{ "name": "Maze" }] }""")))!;
        Assert.Equal(["maze/Level.scene"], bundle.Scenes);
        Scene.Load("Level");
        Play.RunFrames();
        Assert.NotNull(Scene.Find("/Maze"));
    }

    [Fact]
    public void A_picture_has_the_sprite_that_is_described_beside_it()
    {
        Bundle.Open(Pack(
            ("a.png", picture), ("a.sprite", """{ "Texture": "a.png", "PixelsPerUnit": 2 }"""),
            ("b.png", picture), ("all.atlas", """{ "Sprites": ["a.sprite", "b.png"] }""")));
        var (a, b) = (Assets.Get<Sprite>("a.png"), Assets.Get<Sprite>("b.png"));
        Assert.Equal((2, 100), (a.PixelsPerUnit, b.PixelsPerUnit));

        var atlas = Assets.Get<SpriteAtlas>("all.atlas");
        Assert.Equal([a, b, null], [atlas.Find("a"), atlas.Find("b"), atlas.Find("c")]);
    }

    [Fact]
    public void The_folder_goes_before_the_bundles()
    {
        Bundle.Open(Pack(("a.txt", "packed"), ("b.txt", "packed")));
        Write("a.txt", "in work");
        Assert.Equal(("in work", "packed"), (Assets.Get<TextAsset>("a.txt").Text, Assets.Get<TextAsset>("b.txt").Text));
    }

    [Fact]
    public void Rows_of_a_picture_may_be_stored_as_differences()
    {
        // Four by five pixels; the rows have the filters 4, 2, 1, 3 and 4.
        const string file = "iVBORw0KGgoAAAANSUhEUgAAAAQAAAAFCAYAAABirU3bAAAARklEQVR42mNhYGD4b8vA8B2GmRj0Gf4z6IsDsR4Qu/5nZIhj+GvLoPcdhpmBAnXyEnq/5SWsgNj1NwtYCwNQCwNQC4PrfwAPFRlBDp1d1wAAAABJRU5ErkJggg==";
        var read = Texture.Decode(Convert.FromBase64String(file));
        for (var y = 0; y < 5; y++)
            for (var x = 0; x < 4; x++)
                Assert.Equal([(byte)(x * 61), (byte)(y * 47), (byte)(x * y * 23), (byte)(255 - (x * 9) - y)], read.Pixels[(((y * 4) + x) * 4)..][..4]);
    }

    private static byte[] Pack(params (string Name, object Content)[] assets)
    {
        var writer = new BundleWriter();
        foreach (var (name, content) in assets)
            writer.Add(name, content as byte[] ?? Encoding.UTF8.GetBytes((string)content));
        return writer.ToBytes();
    }
}
