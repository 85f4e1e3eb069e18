using System.Security.Cryptography;
using System.Text.Json;
using Engine;
using Peers;
using War.Base;

namespace Framework.Tests;

public sealed class NewClientTests : UpdateTest
{
    private const string Name = "game_99.1.tar.gz";
    private readonly byte[] archive = RandomNumberGenerator.GetBytes(PackageProof.PartLength + 100_000);

    private static string Place => Path.Combine(AssetsUpdator.PackageFolder, Name);

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_newer_client_is_fetched_and_its_folder_shown(bool hasParts)
    {
        var own = Path.Combine(Folders.Temporary, "own.txt"); // a link to it mustn't be followed
        File.WriteAllText(own, "mine");
        Directory.CreateDirectory(AssetsUpdator.PackageFolder);
        File.CreateSymbolicLink(hasParts ? Place : Place + DownloadData.PartEnding, own);
        var updater = Announce(hasParts);
        Server.Manners[Name] = new Manner { CutAfter = 10_000 };
        var fetch = updater.StartRoutine(updater.UpdateApk(AssetsUpdator.UpdateConfig, AssetsUpdator.PackageFolder));
        RunUntil(() => Server.Asked.Count(static path => path == Name) > 1);
        Server.Manners.Clear();
        RunUntil(() => updater.HasPackage);
        Assert.Equal(archive, File.ReadAllBytes(Place));
        Assert.Equal("mine", File.ReadAllText(own));
        Assert.Equal(2, Directory.GetFiles(AssetsUpdator.PackageFolder).Length);

        updater.CallInstall();
        Assert.Equal(new Uri(AssetsUpdator.PackageFolder).AbsoluteUri, Desktop.OpenedAddress);
        Assert.False(AssetsUpdator.IsReady);
        updater.SkipUpdateJumpAppStore();
        RunUntil(static () => AssetsUpdator.IsReady);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_had_come_when_the_client_was_killed_is_not_fetched_again(bool hasParts)
    {
        var updater = Announce(hasParts);
        Directory.CreateDirectory(AssetsUpdator.PackageFolder);
        foreach (var (part, i) in (hasParts ? archive.Chunk(PackageProof.PartLength) : [archive]).Select(static (part, i) => (part, i)))
            File.WriteAllBytes($"{Place}{(hasParts ? $"-{i}" : "")}{DownloadData.PartEnding}", part);
        updater.StartRoutine(updater.UpdateApk(AssetsUpdator.UpdateConfig, AssetsUpdator.PackageFolder));
        RunUntil(() => updater.HasPackage);
        Assert.DoesNotContain(Name, Server.Asked);
    }

    /// <summary>Two that write the same file would spoil it.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_download_ends_with_the_object_that_has_begun_it(bool isPart)
    {
        Announce(hasParts: false);
        Play.WaitsForWork = false;
        Server.Manners[Name] = new Manner { Piece = 1000, PauseMs = 5 };
        var host = Scene.Create("Host").Add<Camera>();
        if (isPart)
            AssetsUpdator.DownloadApk_Md5_Async(host, Server.Address + Name, null, null, Place, "", "", 0, true);
        else
            AssetsUpdator.DownloadApk_Async(host, Server.Address + Name, null, null, Place);
        var coming = new FileInfo(Place + DownloadData.PartEnding);
        RunUntil(() => Grows());
        host.Object.Destroy();
        Play.RunFrames(2);
        Grows();
        Thread.Sleep(50);
        Play.RunFrames(2);
        Assert.False(Grows());

        bool Grows()
        {
            var before = coming.Exists ? coming.Length : 0;
            coming.Refresh();
            return coming.Exists && coming.Length > before;
        }
    }

    [Fact]
    public void Scripts_can_fetch_the_parts_and_have_the_whole_shown()
    {
        Announce(hasParts: true);
        var scripts = War.Script.LuaEnvironment.LuaState!;
        scripts.Globals.Set("host", Scene.Create("Host").Add<Camera>());
        scripts.Globals.Set("place", Place);
        scripts.Globals.Set("address", Server.Address + Name);
        scripts.Run("""
            local Updater, Files = Client.War.Base.AssetsUpdator, Client.War.Base.FSMgr.Instance
            local sums = Updater.UpdateConfig.md5
            fetched = 0
            for i = 0, 1 do
                Updater.DownloadApk_Md5_Async(host, address, nil, function(failed) fetched = fetched + 1 - failed end, place, "-" .. i, sums["-" .. i], i, i == 1)
            end
            function show()
                local whole = Files:Get(place)
                for i = 0, 1 do Updater.AppendFile(whole, place .. "-" .. i, nil) end
                Files:Return(place, whole)
                return Updater.InstallApk(place)
            end
            """);
        RunUntil(() => scripts.Globals.Find<int>("fetched") == 2);
        Assert.Equal(true, scripts.Run("return show()")[0]);
    }

    [Theory]
    [InlineData("nobody has signed")]
    [InlineData("somebody else has signed")]
    [InlineData("is signed under another name")]
    [InlineData("has changed since")]
    [InlineData("the server has lost")]
    public void Nobody_is_shown_a_client_that(string fault)
    {
        var updater = Announce(hasParts: true);
        using var stranger = ECDsa.Create(ECCurve.NamedCurves.nistP256);
        switch (fault)
        {
            case "nobody has signed":
                Server.Files.Remove(Name + PackageProof.Ending);
                break;
            case "somebody else has signed":
                Sign(Name, stranger);
                break;
            case "is signed under another name":
                Sign("game_98.tar.gz", Developers);
                break;
            case "the server has lost":
                Server.Files.Remove(Name);
                break;
            default:
                archive[^1]++; // and so has what tells of its parts
                Server.Files["update.json"] = [];
                AssetsUpdator.UpdateConfig!["md5"] = JsonTable.Parse(SumsOf(archive));
                break;
        }

        var isOver = false;
        updater.StartRoutine(Fetch());
        RunUntil(() => isOver);
        Assert.False(updater.HasPackage);
        Assert.False(File.Exists(Place));
        Assert.False(AssetsUpdator.InstallApk(Place));
        Assert.Equal("", Desktop.OpenedAddress);

        IEnumerator<Wait> Fetch()
        {
            for (var update = updater.UpdateApk(AssetsUpdator.UpdateConfig, AssetsUpdator.PackageFolder); update.MoveNext();)
                yield return update.Current;
            isOver = true;
        }
    }

    [Fact]
    public void On_a_full_disk_the_player_is_told_and_what_has_come_makes_room_again()
    {
        using var disk = new SmallDisk(AssetsUpdator.PackageFolder, "4m");
        var updater = Announce(hasParts: false);
        updater.StartRoutine(updater.UpdateApk(AssetsUpdator.UpdateConfig, AssetsUpdator.PackageFolder));
        RunUntil(() => Told.Contains("EDownloadPatch"));
        Assert.InRange(Directory.GetFiles(AssetsUpdator.PackageFolder).Sum(static file => new FileInfo(file).Length), 0, 1000);
    }

    private static string SumsOf(byte[] archive) => JsonSerializer.Serialize(
        archive.Chunk(PackageProof.PartLength).Select(static (part, i) => (part, i)).ToDictionary(static part => $"-{part.i}", static part => Convert.ToHexString(MD5.HashData(part.part))));

    /// <summary>Has the updater wait for the player, who is offered the newer client.</summary>
    private AssetsUpdator Announce(bool hasParts)
    {
        KnowDevelopers();
        Install();
        Offer(2, []);
        Sign(Name, Developers);
        Server.Files[Name] = archive;
        var news = $"\"downdload_url\": \"{Server.Address}{Name}\"";
        var parts = hasParts ? $", \"md5\": {SumsOf(archive)}" : "";
        Announce(2, $", {news}, \"{PackageNews.Signature}\": \"{PackageNews.Sign(JsonTable.Parse($"{{ {news} }}")!, Developers)}\"{parts}");
        var updater = Scene.Create("Updator").Add<AssetsUpdator>();
        RunUntil(() => Told.Count > 0);
        return updater;
    }

    private void Sign(string name, ECDsa key)
    {
        var path = Path.Combine(Folders.Temporary, name);
        File.WriteAllBytes(path, archive);
        Server.Files[Name + PackageProof.Ending] = PackageProof.Make(path, DateTime.UtcNow.AddDays(1), key);
    }
}
