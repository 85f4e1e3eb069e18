using System.Diagnostics;
using Engine;
using War.Base;

namespace Framework.Tests;

public sealed class LogFileTests : LogTest
{
    private const string LogFolder = "LOG_FOLDER";
    private const int Lines = 1_000_000;

    [Fact]
    public void Lines_of_all_threads_reach_the_file_in_order()
    {
        const int threads = 8, lines = 2000;
        LogDebug.Instance.MAX_CACHED_COUNT = threads * lines;
        Parallel.For(0, threads, new ParallelOptions { MaxDegreeOfParallelism = threads }, static thread =>
        {
            for (var i = 0; i < lines; i++)
                Write($"{thread} {i}");
        });
        var root = Root;
        LogDebug.Instance.Destroy();

        var written = File.ReadAllLines(Directory.GetFiles(root).Single()).Where(static line => line != "").Select(static line => line["Log".Length..].Split(' ')).ToList();
        Assert.Equal(threads * lines, written.Count);
        foreach (var thread in written.GroupBy(static line => line[0]))
            Assert.Equal(Enumerable.Range(0, lines), thread.Select(static line => int.Parse(line[1])));
    }

    [Fact]
    public void A_line_stands_behind_its_kind_and_above_its_stack()
    {
        Log.Warning("low on 木");
        LogDebug.LogFile("lost", "at Sea", LogKind.Assert);
        LogDebug.LogFile("once", "at Home", LogKind.Warning);
        WaitUntil(static () => Read().EndsWith("at Home\n"));

        Assert.Equal("Warninglow on 木\n\nAssertlost\nat Sea\nWarningonce\nat Home\n", Read());
        Assert.Equal([0xEF, 0xBB, 0xBF], File.ReadAllBytes(LogDebug.Instance.GetCurrentLogFilePath()!)[..3]);
    }

    [Fact]
    public void What_finds_the_queue_full_is_dropped()
    {
        LogDebug.Instance.CHECK_LOG_INTERVAL_TIME = 60_000;
        Write("first");
        WaitUntil(static () => Read().Contains("first"));
        LogDebug.Instance.MAX_CACHED_COUNT = 0; // no limit can be so low
        for (var i = 0; i < 3001; i++)
            Write($"line {i}.");
        var root = Root;
        LogDebug.Instance.Destroy();

        var text = File.ReadAllText(Directory.GetFiles(root).Single());
        Assert.Contains("line 2999.", text);
        Assert.DoesNotContain("line 3000.", text);
    }

    [Fact]
    public void A_full_file_is_followed_by_another()
    {
        Write(new string('x', LogDebug.MAX_SIZE));
        WaitUntil(static () => Read().Length > LogDebug.MAX_SIZE);
        var first = LogDebug.Instance.GetCurrentLogFilePath();
        WaitUntil(() => LogDebug.Instance.GetLogFilePath() != first); // names tell hundredths of a second
        Write("next");
        WaitUntil(static () => Read().Contains("next"));

        Assert.NotEqual(first, LogDebug.Instance.GetCurrentLogFilePath());
        Assert.Equal(2, Directory.GetFiles(Root).Length);
    }

    [Fact]
    public void A_deleted_folder_is_made_again()
    {
        Write("before");
        WaitUntil(static () => Read().Contains("before"));
        Directory.Delete(Root, recursive: true);
        Write("after");

        WaitUntil(static () => Read().Contains("after"));
    }

    [Fact]
    public void On_a_full_disk_lines_wait_until_there_is_room()
    {
        using var disk = new SmallDisk(Root, "64k");
        try
        {
            var ballast = Path.Combine(Root, "ballast");
            Write("before");
            WaitUntil(static () => Read().Contains("before"));
            File.WriteAllBytes(ballast, new byte[40_000]);
            Write(new string('x', 30_000));
            Write("behind");
            WaitUntil(() => Play.Errors.Count > 0);
            WaitUntil(static () => Read() == "Logbefore\n\n"); // between two tries

            File.Delete(ballast);
            WaitUntil(static () => Read().Contains("behind"));
            Assert.StartsWith("Logbefore\n\nLogxxx", Read());
            Assert.Single(Play.Errors);
        }
        finally
        {
            LogDebug.Instance.Destroy();
        }
    }

    [Fact]
    public void A_killed_process_leaves_what_it_has_written()
    {
        var folder = Directory.CreateTempSubdirectory("killed").FullName;
        var start = new ProcessStartInfo(Environment.ProcessPath!, ["-method", $"*.{nameof(Write_until_killed)}", "-explicit", "only"]) { RedirectStandardOutput = true };
        start.Environment[LogFolder] = folder;
        using var process = Process.Start(start)!;
        try
        {
            WaitUntil(() => Directory.GetFiles(folder, "*.log", SearchOption.AllDirectories).Any(static path => new FileInfo(path).Length > 50_000));
        }
        finally
        {
            process.Kill();
            process.WaitForExit();
        }

        var files = Directory.GetFiles(folder, "*.log", SearchOption.AllDirectories).Order();
        var numbers = files.SelectMany(File.ReadLines).Where(static line => line != "").SkipLast(1).Select(static line => int.Parse(line[3..])).ToList();
        Assert.True(numbers.Count > 5000);
        Assert.Equal(Enumerable.Range(0, numbers.Count), numbers);
        Directory.Delete(folder, recursive: true);
    }

    [Fact(Explicit = true)]
    public void Write_until_killed()
    {
        LogDebug.Instance.Destroy();
        Folders.Persistent = Environment.GetEnvironmentVariable(LogFolder)!;
        LogDebug.Instance.SetEnableLog(true, Lines);
        LogDebug.Instance.CHECK_LOG_INTERVAL_TIME = 1;
        for (var i = 0; i < Lines; i++)
            Write($"{i}");
    }

    [Theory]
    [InlineData(49, 49)]
    [InlineData(50, 30)]
    [InlineData(60, 30)]
    public void Old_files_are_deleted_but_never_the_open_one(int count, int left)
    {
        Write("open");
        WaitUntil(static () => Read().Contains("open"));
        var open = LogDebug.Instance.GetCurrentLogFilePath()!;
        File.SetLastWriteTimeUtc(open, DateTime.UnixEpoch);
        for (var i = 1; i < count; i++)
        {
            var path = Path.Combine(Directory.CreateDirectory(Path.Combine(Root, "old")).FullName, $"{i}.log");
            File.WriteAllText(path, "");
            File.SetLastWriteTimeUtc(path, DateTime.UnixEpoch.AddDays(i));
        }

        LogDebug.Instance.SetEnableLog(false, 0);
        LogDebug.Instance.DeleteOldLogFiles();

        Assert.Equal(left, Directory.GetFiles(Root, "*", SearchOption.AllDirectories).Length);
        Assert.True(File.Exists(open));
        Assert.True(File.Exists(Path.Combine(Root, "old", $"{count - 1}.log")));
    }
}
