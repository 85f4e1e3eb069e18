using System.IO.Compression;
using Engine;
using War.Base;

namespace Framework.Tests;

public sealed class LogDebugTests : LogTest
{
    private readonly List<LogDebug.FileInfo> answers = [];

    [Fact]
    public void Tagged_lines_tell_the_time()
    {
        var lines = new List<string>();
        void Note(LogLine line) => lines.Add($"{line.Kind}: {line.Text}");
        Log.Written += Note;
        LogDebug.LogWarning("no answer", "Net Debug");
        LogDebug.LogError("no answer");
        Log.Written -= Note;

        Assert.Matches(@"^Warning: Net Debug \d{4}-\d\d-\d\d\.\d\d-\d\d-\d\d-\d\d :no answer$", lines[0]);
        Assert.Equal("Error: LogDebug no answer", lines[1]);
    }

    [Fact]
    public void Settings_of_the_installation_are_found_but_never_logged()
    {
        BuiltIn.Folder = Directory.CreateTempSubdirectory("builtin").FullName;
        File.WriteAllText(Path.Combine(BuiltIn.Folder, "serverMarkConfig.txt"), "# FTP\r\n FTP_PASS = geheim\r\n#FTP_ACCOUNT=me\nFTP_FOLDER=\nTWO=a=b\n");

        Assert.Equal("geheim", LogDebug.Instance.GetServerMarkConfigByKey("FTP_PASS"));
        Assert.All(["#FTP_ACCOUNT", "FTP_ACCOUNT", "FTP_FOLDER", "TWO"], static key => Assert.Null(LogDebug.Instance.GetServerMarkConfigByKey(key)));

        Write("end");
        WaitUntil(static () => Read().Contains("end"));
        Assert.Contains("FTP_PASS", Read());
        Assert.DoesNotContain("geheim", Read());
        Directory.Delete(BuiltIn.Folder, recursive: true);
    }

    [Fact]
    public void The_open_log_can_be_read_zipped_or_plain()
    {
        Write("so far");
        WaitUntil(static () => Read().Contains("so far"));
        var path = LogDebug.Instance.GetCurrentLogFilePath()!;
        LogDebug.Instance.ReadFile(path, answers.Add, shouldCompressZip: false);
        LogDebug.Instance.ReadFile(path, answer => answers.Add(answer));
        Play.RunFrames(2);

        Assert.Equal([0, 0], answers.Select(static answer => answer.errCode));
        var unzipped = new GZipStream(new MemoryStream(answers[1].content), CompressionMode.Decompress);
        Assert.Equal("Logso far\n\n", new StreamReader(unzipped).ReadToEnd());
        Assert.Equal("Logso far\n\n", new StreamReader(new MemoryStream(answers[0].content)).ReadToEnd());
        Assert.Equal("Logso far\n\n", LogDebug.Instance.ReadAllText2(path, FileAccess.Read, FileShare.ReadWrite));
    }

    [Fact]
    public void A_file_that_cant_be_read_is_answered_with_a_code()
    {
        LogDebug.Instance.ReadFile(Root + "old/gone.log", answers.Add);
        LogDebug.Instance.ReadFile("/proc/self/mem", answers.Add);
        Play.RunFrames(2);

        Assert.Equal([(1901, 0, 1), (1, 0, 1)], answers.Select(static answer => (answer.errCode, answer.size, answer.content.Length)));
        Assert.Equal("can not find file:old/gone.log", answers[0].errorDes);
    }

    [Fact]
    public void An_unzipped_file_replaces_a_longer_one_and_a_broken_one_none()
    {
        var (plain, zip) = (Path.Combine(Folders.Temporary, "a.txt"), Path.Combine(Folders.Temporary, "a.gz"));
        using (var zipped = new GZipStream(File.Create(zip), CompressionLevel.Fastest))
            zipped.Write("short"u8);
        File.WriteAllText(plain, "much longer");
        Assert.True(LogDebug.DecompressFile(zip, plain));
        Assert.Equal("short", File.ReadAllText(plain));

        File.WriteAllBytes(zip, File.ReadAllBytes(zip)[..^9]);
        Assert.False(LogDebug.DecompressFile(zip, plain));
        Assert.Equal("short", File.ReadAllText(plain));
        Assert.Equal(2, Directory.GetFiles(Folders.Temporary).Length);
    }

    [Fact]
    public void A_new_log_after_the_end_writes_nothing_until_it_is_told_to()
    {
        LogDebug.Instance.Destroy();
        Log.Info("nobody writes this");
        Write("nor this");
        LogDebug.Instance.SetEnableLog(true, 0);
        Write("but this");

        WaitUntil(static () => Read() == "Logbut this\n\n");
    }
}
