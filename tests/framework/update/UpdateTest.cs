using System.Security.Cryptography;
using System.Text;
using Engine;
using Peers;
using War.Base;

namespace Framework.Tests;

/// <summary>A client that was installed in version 1, and a server with newer ones.</summary>
public abstract class UpdateTest : BundleTest
{
    protected UpdateTest()
    {
        AssetBundleManager.s_IsLocalRWing = false;
        BuiltIn.Folder = Assets.Folder;
        AssetsUpdator.OnError += (code, message) => Told.Add($"{code}");
        foreach (var name in new[] { "ui/old", "ui/new", "casualgame/a/level" })
            Pack(name, name + " 1");
        Pack(Scripts, Scripts + " 1", store: static plain => BundleCipher.Encrypt(plain, Scripts));
    }

    protected const string Scripts = BundlePlaces.Scripts;

    protected ResourceServer Server { get; } = new();

    /// <summary>The developers' key; the client knows its other half after <see cref="KnowDevelopers"/>.</summary>
    protected ECDsa Developers { get; } = ECDsa.Create(ECCurve.NamedCurves.nistP256);

    /// <summary>Further entries of what the package says of itself.</summary>
    protected string Switches { get; set; } = "";

    /// <summary>The errors that the player sees.</summary>
    protected List<string> Told { get; } = [];

    public override void Dispose()
    {
        Server.Dispose();
        Developers.Dispose();
        base.Dispose();
    }

    protected void KnowDevelopers() => SafeFile.Write(BuiltIn.Folder + "/listkey.pem", Encoding.ASCII.GetBytes(Developers.ExportSubjectPublicKeyInfoPem()));

    /// <summary>Has the server offer a version in which the bundles that are named have changed.</summary>
    /// <param name="sign">Changes what is signed.</param>
    private protected void Offer(int version, string[] changed, ECDsa? key = null, Func<ListProof, ListProof>? sign = null)
    {
        var offered = new hashCheck { list = new(Listed.list!) };
        var sums = Listed.list!.Keys.ToDictionary(static name => name, static name => ListProof.SumOf(File.ReadAllBytes(BundleFolder + name)));
        foreach (var name in changed)
        {
            var plain = BundleOf(name, $"{name} {version}").ToBytes();
            var bytes = name == Scripts ? BundleCipher.Encrypt(plain, name) : plain;
            var stored = AssetBundleManager.GetEncryAssetBundleName(name);
            offered.list![stored] = EntryOf(plain, bytes, $"{version}");
            Server.Files[$"resource/{version}/{stored}"] = bytes;
            sums[stored] = ListProof.SumOf(bytes);
        }

        var list = offered.ToBytes();
        Server.Files[$"resource/{version}/files2.txt"] = list;
        var proof = new ListProof(version, DateTime.UtcNow.AddDays(1), ListProof.SumOf(list), sums);
        Server.Files[$"resource/{version}/{ListProof.FileName}"] = (sign?.Invoke(proof) ?? proof).Sign(key ?? Developers);
        Announce(version);
    }

    protected void Announce(int version, string more = "") => Server.Files["update.json"] = Encoding.UTF8.GetBytes(
        $$"""{ "version": {{version}}, "files_url": "{{Server.Address}}resource/{{version}}/files.txt", "resource_url": "{{Server.Address}}resource/$file_ver/"{{more}} }""");

    /// <summary>Runs the updater, and then the game.</summary>
    /// <param name="offer">Called when the package is complete.</param>
    protected void Start(Action offer) => StartLoader(beforeStart: () =>
    {
        Install();
        offer();
        Update();
    });

    /// <summary>Writes what the package says of itself.</summary>
    protected void Install()
    {
        var information = Encoding.UTF8.GetBytes($$"""{ "version": 1, "vision": 1, "use_local_update_json_new": "true", "p_copy_packageasset_out": "false", "update_url": "{{Server.Address}}update.json"{{Switches}} }""");
        SafeFile.Write(BundleFolder + "update.json", information);
        SafeFile.Write(BundleFolder + "package.json", information);
        SafeFile.Write(BundleFolder + "files2.txt", Listed.ToBytes());
    }

    /// <summary>The client ends and starts again.</summary>
    protected void Restart(Action offer)
    {
        Scene.Get<AssetLoader>().Object.DestroyNow();
        Scene.Get<AssetBundleManager>().Object.DestroyNow();
        Statics<AssetsUpdator.State>.Now.HasBegun = false;
        AssetsUpdator.UpdateConfig = null;
        OldResVersionManager.IS_OLD_RES_VERSION = OldResVersionManager.isUsePackageAssets = false;
        offer();
        Update();
        Scene.Create("Loader").Add<AssetLoader>();
        Play.RunFrames(10);
        RunUntil(static () => AssetLoader.IsReady);
    }

    /// <summary>As <see cref="BundleTest.Get"/>, however long it takes.</summary>
    protected string?[] WaitFor(params string[] bundles)
    {
        var answers = new string?[bundles.Length];
        foreach (var (name, place) in bundles.Select(static (name, place) => (name, place)))
            AssetLoader.LoadAssetAsync(name, null, asset => answers[place] = TextOf(asset));
        RunUntil(() => Array.IndexOf(answers, null) < 0);
        return answers;
    }

    protected void Update()
    {
        var updater = Scene.Create("Updator").Add<AssetsUpdator>().Object;
        RunUntil(static () => AssetsUpdator.IsReady);
        updater.DestroyNow();
    }

    /// <summary>Frames go by about four times as fast as for a player, so that servers can answer in time.</summary>
    protected void RunUntil(Func<bool> condition)
    {
        for (var frame = 0; !condition(); frame++)
        {
            Assert.True(frame < 6000, $"It hasn't happened after 100 seconds. {string.Join('\n', Play.Errors)}");
            Play.RunFrames();
            Thread.Sleep(4);
        }
    }
}
