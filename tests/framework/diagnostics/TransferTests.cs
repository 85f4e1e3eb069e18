using Engine;
using War.Base;

namespace Framework.Tests;

public sealed class TransferTests(Peers peers) : LogTest, IClassFixture<Peers>
{
    private readonly FtpProxy server = new(peers.Ftp, "", "player", "secret");
    private readonly byte[] content = Enumerable.Range(0, 3_000_000).Select(static i => (byte)(i * 7 ^ i >> 9)).ToArray();

    [Fact]
    public void A_folder_on_a_server_is_worked_in()
    {
        Assert.True(server.MakeDir("logs"));
        Assert.True(server.Upload("abc.log", content));
        Assert.True(server.Upload("xab.log", []));
        Assert.Equal(content, File.ReadAllBytes(Stored("abc.log")));

        Assert.Equal(content.Length, server.GetFileSize("abc.log"));
        Assert.Equal(["abc.log"], server.GetFileList("ab*")!);
        Assert.Contains("logs", server.GetDirectoryList());
        Assert.True(server.DirectoryExist(" logs "));
        Assert.False(server.DirectoryExist("abc.log"));
        Assert.True(server.FileExist("xab.log"));
        Assert.Contains(server.GetFilesDetailList()!, static line => line.EndsWith("abc.log") && line.StartsWith("-rw"));

        Assert.True(server.ReName("abc.log", "logs/moved.log"));
        server.GotoDirectory("logs", IsRoot: true);
        Assert.True(server.MakeDir("old"));
        server.GotoDirectory("old", IsRoot: false);
        Assert.True(server.Upload("inner.log", []));
        Assert.True(File.Exists(Stored("logs/old/inner.log")));
        server.GotoDirectory("logs", IsRoot: true);
        var local = Path.Combine(Folders.Temporary, "moved.log");
        Assert.True(server.Download(local, "moved.log"));
        Assert.Equal(content, File.ReadAllBytes(local));
        Assert.True(server.Delete("moved.log"));
        Assert.False(File.Exists(Stored("logs/moved.log")));
    }

    [Fact]
    public void A_download_that_is_cut_leaves_the_old_file()
    {
        var local = Path.Combine(Folders.Temporary, "scripts.zip");
        File.WriteAllText(local, "old");
        File.WriteAllBytes(Stored("cut.zip"), content);

        Assert.False(server.Download(local, "cut.zip"));
        Assert.False(server.Download(local, "missing.zip"));
        Assert.False(new FtpProxy("127.0.0.1:1", "", "", "").Download(local, "cut.zip"));
        Assert.False(new FtpProxy("", "", "", "").Download(local, "cut.zip"));
        Assert.Equal("old", File.ReadAllText(local));
        Assert.Single(Directory.GetFiles(Folders.Temporary));
    }

    [Fact]
    public void An_upload_that_is_cut_is_no_success()
    {
        Assert.False(server.Upload("cut.log", content));
        Assert.False(new FtpProxy(peers.Ftp, "", "player", "wrong").Upload("a.log", content));
        Assert.False(server.Upload("a.log\r\nDELE abc.log", content));
    }

    [Fact]
    public void Logs_are_sent_by_ftp_and_no_password_is_logged()
    {
        var path = Path.Combine(Folders.Temporary, "today.log");
        File.WriteAllBytes(path, content);
        LogDebug.Instance.SendFileToFtp(path, $"ftp://{peers.Ftp}/today.log", "player", "secret");
        Assert.Equal(content, File.ReadAllBytes(Stored("today.log")));
        Assert.Empty(Play.Errors);

        LogDebug.Instance.SendFileToFtp(path, $"ftp://player:secret@{peers.Ftp}/cut.log", "player", "secret");
        LogDebug.Instance.SendFileToFtp(path, $"ftp://player:secret@{peers.Ftp}/today.log", "player", "wrong-secret");
        Assert.Equal(2, Play.Errors.Count);
        WaitUntil(static () => Read().Split("today.log to 127.0.0.1").Length == 3);
        Assert.DoesNotContain("secret", Read());
    }

    [Fact]
    public void Logs_are_posted_as_a_form()
    {
        WebRequest? done = null;
        LogDebug.WebPostBytes(peers.Web, "my log.gz", content, 0, request => done = request);
        Play.RunFrames(3);
        Assert.Equal((200, "stored"), (done!.Status, done.Text));
        Assert.Equal(content, File.ReadAllBytes(Stored("file-my log.gz")));

        LogDebug.WebPostBytesWithField(peers.Web + "cut", "a", content, 0, request => done = request, "other");
        Play.RunFrames(3);
        Assert.Equal(0, done.Status);
        Assert.NotNull(done.Error);
    }

    [Theory]
    [InlineData("host", "", "ftp://host/")]
    [InlineData("ftp://host:2121", "a/b", "ftp://host:2121/a/b/")]
    public void An_address_has_one_scheme_and_a_slash_behind_it(string host, string folder, string address) =>
        Assert.Equal(address, new FtpProxy(host, folder, "", "").ftpURI);

    private string Stored(string name) => Path.Combine(peers.Folder, name);
}
