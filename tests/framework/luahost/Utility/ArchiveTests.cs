using System.IO.Compression;
using System.Text;
using Engine;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

using Utility = War.Script.Utility;
using ZipInputStream = ICSharpCode.SharpZipLib.Zip.ZipInputStream;

/// <summary>Archives go to and come from the programs that everybody has.</summary>
public class ArchiveTests : EngineTest
{
    private const string Password = "schlüssel";

    private static readonly Dictionary<string, string> files = new()
    {
        ["top.txt"] = "plain",
        ["empty"] = "",
        ["日志/第一.log"] = string.Concat(Enumerable.Repeat("a line of the log\n", 9000)),
        ["a/b c/ünï.txt"] = "deep",
    };

    static ArchiveTests() => Peer.Install("zip", "unzip");

    private static string Source => Folders.Temporary + "/source";

    private static string Target => Folders.Temporary + "/target";

    private static string Archive => Folders.Temporary + "/archive.zip";

    [Theory]
    [InlineData(0, null)]
    [InlineData(9, null)]
    [InlineData(6, Password)]
    public void Others_read_our_archives(int level, string? password)
    {
        WriteSource();

        Utility.CreateZip(Archive, password, Source, level, FileAccess.Read, FileShare.ReadWrite);
        Assert.Equal(files, UnzipWithPeer(password));

        Utility.CreateZip(Archive, password, Source, ["top.txt", "missing", "日志/第一.log"], level, FileAccess.Read, FileShare.ReadWrite);
        Assert.Equal(files.Where(static file => file.Key is "top.txt" or "日志/第一.log"), UnzipWithPeer(password));
    }

    [Theory]
    [InlineData("-9")]
    [InlineData("-0")]
    [InlineData("-6", "-P", Password)]
    [InlineData("-6", "-fd")] // as if it were written into a pipe, when no size is known beforehand
    public void We_read_archives_of_others(params string[] options)
    {
        WriteSource();
        Peer.Run("/bin/sh", ["-c", $"cd {Source} && zip -q -r \"$@\" {Archive} .", "sh", .. options]);

        Assert.Equal("true", Unzip(options.Contains(Password) ? Password : ""));
        Assert.Equal(files, FilesIn(Target));
        if (options.Contains(Password))
            Assert.Equal("false", Unzip("another"));
    }

    [Fact]
    public void A_growing_file_is_packed_as_it_was()
    {
        WriteSource();
        using var log = new FileStream(Source + "/top.txt", FileMode.Append, FileAccess.Write, FileShare.ReadWrite);
        log.Write("more"u8);
        log.Flush();

        Utility.CreateZip(Archive, null, Source, ["top.txt"], 6, FileAccess.Read, FileShare.ReadWrite);

        Assert.Equal("plainmore", UnzipWithPeer(null)["top.txt"]);
        Assert.Throws<IOException>(static () => Utility.CreateZip(Archive, null, Source, ["../archive.zip"], 6, FileAccess.Read, FileShare.ReadWrite));
    }

    [Theory]
    [InlineData("../outside")]
    [InlineData("a/../../outside")]
    [InlineData("../target-outside")]
    [InlineData("..\\outside")]
    public void No_entry_leaves_the_folder(string name)
    {
        using (var zip = ZipFile.Open(Archive, ZipArchiveMode.Create))
            zip.CreateEntry(name).Open().Dispose();

        Unzip("");

        Assert.Equal([Archive], Directory.GetFiles(Folders.Temporary));
    }

    [Fact]
    public void Damaged_and_missing_archives_give_false_and_leave_the_files_that_are_there()
    {
        WriteSource();
        Utility.CreateZip(Archive, null, Source, 0, FileAccess.Read, FileShare.Read);
        var whole = File.ReadAllBytes(Archive);
        Assert.Equal("true", Unzip(""));

        for (var length = 0; length < whole.Length - 700; length += 9973)
        {
            File.WriteAllBytes(Archive, whole[..length]);
            Assert.Equal("false", Unzip(""));
        }

        whole[whole.AsSpan().IndexOf("plain"u8)] ^= 1;
        File.WriteAllBytes(Archive, whole);
        Assert.Equal("false", Unzip(""));

        File.Delete(Archive);
        Assert.Equal("false", Unzip(""));
        Assert.Equal(files, FilesIn(Target));
    }

    [Theory]
    [InlineData("zip-hang-a.zip")]
    [InlineData("zip-hang-b.zip")]
    [InlineData("zip-hang-c.zip")]
    [InlineData("gzip-hang.gz")]
    public void Small_archives_cannot_fill_the_disk(string name)
    {
        var archive = Path.Combine(AppContext.BaseDirectory, "hostile", name);
        Directory.CreateDirectory(Target);

        var isDone = name.EndsWith(".gz")
            ? new ThreadLogOperator().DecompressFile(archive, Target + "/log")
            : Utility.DecompressFile(new ZipInputStream(File.OpenRead(archive)), archive, Target);

        Assert.False(isDone);
        Assert.InRange(Directory.GetFiles(Target).Sum(static file => new FileInfo(file).Length), 0, 1 << 20);
    }

    [Theory]
    [InlineData("new", false, "new")]
    [InlineData("bad", false, null)]
    [InlineData("new", true, null)]
    public void Bundles_join_the_downloaded_ones_if_the_server_has_the_same(string text, bool isComing, string? kept)
    {
        Scene.Create("Loader").Add<AssetBundleManager>();
        AssetBundleManager.InitHashCachingCheck();
        var sum = Crc32.Of("new"u8).ToString();
        AssetBundleManager.hashRemote = new hashCheck { list = new() { ["art/a"] = ["1", new string('a', 32), "3", sum], ["art/b"] = ["1", "", "3", "77"] } };
        SafeFile.Write(Source + "/art/a", Encoding.UTF8.GetBytes(text));
        SafeFile.Write(Source + "/art/b", "old"u8.ToArray());
        SafeFile.Write(Source + "/files.txt", Encoding.UTF8.GetBytes($$"""{"list":{"art/a":["1","","3","{{sum}}"],"art/b":["1","","3","5"],"../c":["1","","3","0"]} }"""));
        Utility.CreateZip(Archive, "", Source, 6, FileAccess.Read, FileShare.Read);
        if (isComing)
            FSMgr.Instance.Get(BgDownloadFileMgr.GetNewCachingDataPath("art/a") + DownloadData.PartEnding);

        var answer = "";
        Utility.DecompressFileAndUpdateNewCachingAsync(Archive, Target, (result, url) => answer = result + url, "-address", true, true, true, "");
        Play.RunFrames(5);

        Assert.Equal("true-address", answer);
        Assert.Equal(kept, Utility.ReadAllBytes(BgDownloadFileMgr.GetNewCachingDataPath("art/a")) is { } bytes ? Encoding.UTF8.GetString(bytes) : null);
        Assert.Equal(kept != null, AssetBundleManager.IsNewCaching("art/a"));
        Assert.False(File.Exists(BgDownloadFileMgr.GetNewCachingDataPath("art/b")));
        Assert.False(File.Exists(Archive) || Directory.Exists(Target));
    }

    private static void WriteSource()
    {
        foreach (var (name, text) in files)
            SafeFile.Write($"{Source}/{name}", Encoding.UTF8.GetBytes(text));
    }

    private static Dictionary<string, string> FilesIn(string folder) => Directory.GetFiles(folder, "*", SearchOption.AllDirectories)
        .ToDictionary(file => Path.GetRelativePath(folder, file), File.ReadAllText);

    private static Dictionary<string, string> UnzipWithPeer(string? password)
    {
        if (Directory.Exists(Target))
            Directory.Delete(Target, recursive: true);
        Peer.Run("unzip", ["-q", .. password != null ? ["-P", password] : Array.Empty<string>(), Archive, "-d", Target]);
        return FilesIn(Target);
    }

    private string? Unzip(string password)
    {
        string? answer = null;
        Utility.DecompressFileAsync(Archive, Target, result => answer = result, password);
        Play.RunFrames(3);
        return answer;
    }
}
