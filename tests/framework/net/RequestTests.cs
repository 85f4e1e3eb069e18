using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Text;
using Engine;
using Peers;
using War.Script;

namespace Framework.Tests;

public sealed class RequestTests : NetTest
{
    private readonly ResourceServer server = new();
    private readonly List<string> answers = [];
    private readonly HTTPReq requests;

    public RequestTests()
    {
        server.Files["text"] = "é"u8.ToArray();
        server.Files["picture"] = new Texture(3, 2).ToPng();
        requests = Scene.Create("Requests").Add<HTTPReq>();
    }

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Fact]
    public void A_script_gets_the_answer_in_the_form_it_asked_for()
    {
        requests.RequestRecord(server.Address + "text", answers.Add);
        requests.RequestRecord_Raw(server.Address + "missing", (bytes, hasFailed) => answers.Add($"{bytes.Length} {hasFailed}"));
        requests.RequestRecord_Timeout(server.Address + "text", 5, (text, error, bytes) => answers.Add($"{text} {error} {bytes.Length}"));
        requests.RequestFriendsRecords(server.Address, ["a", "\"b"], answers.Add);
        requests.HttpPostJson(server.Address, """{"a":1}""", (text, error, _) => answers.Add(text + error));
        requests.RequestRecord("http://127.0.0.1:1/", answers.Add);
        Play.RunFrames(3);
        Assert.Equal(["é", "0 True", "é  2", """["a","\u0022b"]""", """{"a":1}""", ""], answers);
    }

    [Fact]
    public void Pictures_are_fetched_once()
    {
        for (var i = 0; i < 2; i++)
        {
            requests.DownLoadImage(server.Address + "picture", sprite => answers.Add($"{sprite.Size * sprite.PixelsPerUnit}"));
            requests.DownLoadRawImage(server.Address + "picture", texture => answers.Add($"{texture.Width}"));
            requests.DownLoadImage(server.Address + "missing", static _ => Assert.Fail());
            requests.DownLoadRawImage(server.Address + "text", static _ => Assert.Fail());
            Play.RunFrames(3);
        }

        Assert.Equal(["<3, 2>", "3", "<3, 2>", "3"], answers);
        Assert.Equal(2, server.Asked.Count(static path => path == "picture"));
    }

    [Fact]
    public void A_picture_that_a_script_has_destroyed_is_fetched_again()
    {
        for (var i = 0; i < 2; i++)
        {
            var pictures = new List<Texture?>();
            requests.DownLoadImage(server.Address + "picture", sprite => pictures.Add(sprite.Texture));
            requests.DownLoadRawImage(server.Address + "picture", pictures.Add);
            Play.RunFrames(3);
            Assert.Equal(2, pictures.Count(static picture => picture != null));
            pictures.ForEach(static picture => picture!.DestroyNow());
        }
    }

    [Fact]
    public void Requests_with_a_limit_tell_all_of_their_answer()
    {
        var utils = HttpUtils.Instance!;
        HttpUtils.Answer tell = (url, isNetworkError, isHttpError, _, code, text) => answers.Add($"{url[^1]} {isNetworkError} {isHttpError} {code} {text}");
        utils.Get(server.Address + "text", 5, tell);
        utils.Get(server.Address + "missing", 5, tell);
        utils.Get("http://127.0.0.1:1/", 5, tell);
        utils.Post(server.Address, 5, ["a", "1", "b", "x&y"], tell);
        utils.Post(server.Address, 5, ["a", "1", "b"], tell);
        utils.Get("", 5, tell);
        Play.RunFrames(3);
        Assert.Equal(["t False False 200 é", "g False True 404 ", "/ True False 0 ", "/ False False 200 a=1&b=x%26y"], answers);

        answers.Clear();
        server.Manners["fails"] = new() { Status = 500 };
        utils.PostRequest(server.Address + "fails", [1], hasAnswer => answers.Add($"{hasAnswer}"), 5);
        utils.PostRequest("http://127.0.0.1:1/", [1], hasAnswer => answers.Add($"{hasAnswer}"), 5);
        Play.RunFrames(3);
        Assert.Equal(["True", "False"], answers);

        server.Manners["late"] = new() { LateMs = 5000 };
        foreach (var address in new[] { server.Address + "late", "http://127.0.0.1:1/", "nonsense" })
        {
            answers.Clear();
            utils.ReqPostBytes(address, [1, 2], wasSent => answers.Add($"{wasSent}"));
            RunUntil(() => answers.Count > 0);
            Assert.Equal($"{address.EndsWith("late")}", answers.Single());
        }
    }

    [Fact]
    public void A_request_that_outlives_its_game_disturbs_no_later_one()
    {
        var lost = "";
        EventHandler<UnobservedTaskExceptionEventArgs> note = (_, task) => lost += task.Exception.GetBaseException().Message;
        TaskScheduler.UnobservedTaskException += note;
        server.Manners["late"] = new() { LateMs = 5000 };
        HttpUtils.Instance!.ReqPostBytes(server.Address + "late", [1, 2], wasSent => answers.Add($"{wasSent}"));
        RunUntil(() => answers.Count > 0);
        server.Dispose();
        for (var i = 0; i < 10; i++)
        {
            Thread.Sleep(50);
            Game.Reset();
            GC.Collect();
            GC.WaitForPendingFinalizers();
        }

        TaskScheduler.UnobservedTaskException -= note;
        Assert.Equal("", lost);
    }

    [Fact]
    public void One_wrong_address_costs_no_other()
    {
        var servers = ServerInfo.Instance;
        Assert.False(servers.IsValid());
        servers.AddTcpIpPort(["10.0.0.1:8001", "nothing", ":1", "a:b:1", "", "a:x", "a:99999", "b:2"], null, 7, "Seven", true, false, 3);
        servers.AddUdpIpPort(["c:3"], 8, "Eight", false, true, 4);
        Assert.True(servers.IsValid());
        var seven = servers.GetTcpServerInfo().Single();
        Assert.Equal(["10.0.0.1", "b"], seven.ipList);
        Assert.Equal([8001, 2], seven.portList);
        Assert.Equal(5, Play.Errors.Count(static error => error.StartsWith("Invalid server address")));
    }

    [Theory]
    [InlineData(5, 3, 3)]
    [InlineData(5, 4, 3)]
    [InlineData(1, 1, 0)]
    public void Ways_to_the_servers_are_measured_every_few_days(int total, int wanted, int counted)
    {
        Preferences.SetInt("ConnectTest_totalNum", total);
        Preferences.SetInt("ConnectTest_validNum", wanted);
        Preferences.SetInt("ConnectTest_timeOut", 2000);
        server.Manners["slow"] = new() { LateMs = 20, Lie = [] };
        var test = Scene.Create("ConnectTest").Add<ConnectTest>();
        test.SendRequest(server.Address + "slow", server.Address + "missing");
        RunUntil(() => test.GetDirectlyConnectComplete() && test.GetIndirectlyConnectComplete());

        Assert.Equal(total, test.GetDirectlyConnectTime().Count(static time => time >= 15));
        Assert.Equal(counted, test.GetValidDirectlyConnectTime().Length);
        Assert.Equal(counted > 0, test.GetDirectlyAverageConnectTime() < 2000);
        Assert.Equal(2000, test.GetIndirectlyAverageConnectTime());
        Assert.All(server.Asked, static path => Assert.Matches("^(slow|missing)$", path));

        test.SendRequest(server.Address, server.Address); // not yet due
        Play.RunFrames(2);
        Assert.Null(Scene.Find("ConnectTest"));
        Assert.Equal(total * 2, server.Asked.Count);
    }

    [Fact]
    public void An_address_is_pinged_once_a_second()
    {
        var check = Scene.Create("Ping").Add<PingCheck>();
        check.Active("127.0.0.1");
        Assert.Equal(new PingCheck.pingData("127.0.0.1", 0, 0, 0, 1), check.GetPingData());
        Play.Run(seconds: 3.1f);
        Assert.Equal(4, check.GetPingData().count);
        check.Dispose();
        Play.Run(seconds: 2);
        Assert.Equal(new PingCheck.pingData("", 0, 0, 0, 0), check.GetPingData());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Mail_is_only_sent_encrypted(bool canEncrypt)
    {
        var log = Path.Combine(Folders.Temporary, "a.log");
        File.WriteAllText(log, "it broke");
        using var mail = new MailServer(canEncrypt);
#pragma warning disable SYSLIB0014 // the only way to have mail trust a certificate of these tests
        ServicePointManager.ServerCertificateValidationCallback = static (_, _, _, _) => true;
        bool Send(string path, params List<string> to) =>
            SmtpClass.SendMail("127.0.0.1", mail.Port, "a@example.org", "ann", "secret", to, "Trouble", "Help", new() { ["a.txt"] = path });

        Assert.Equal(canEncrypt, Send(log, "b@example.org", "c@example.org"));
        Assert.Equal(canEncrypt, mail.Received.Contains(Convert.ToBase64String("secret"u8)));
        Assert.Equal(canEncrypt, mail.Received.Contains("RCPT TO:<c@example.org>") && mail.Received.Contains("it broke"));
        Assert.DoesNotContain(Convert.ToBase64String("secret"u8), mail.ReceivedPlain);

        Assert.False(Send(log));
        Assert.False(Send(log + "missing", "b@example.org"));
        ServicePointManager.ServerCertificateValidationCallback = null;
        Assert.False(Send(log, "b@example.org"));
#pragma warning restore SYSLIB0014
    }

    /// <summary>Takes mail, with or without encryption.</summary>
    private sealed class MailServer : IDisposable
    {
        private readonly TcpListener listener = new(IPAddress.Loopback, 0);
        private readonly bool canEncrypt;

        public MailServer(bool canEncrypt)
        {
            this.canEncrypt = canEncrypt;
            listener.Start();
            new Thread(() => Record.Exception(Serve)) { IsBackground = true }.Start();
        }

        public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;

        public string Received { get; private set; } = "";

        public string ReceivedPlain { get; private set; } = "";

        public void Dispose() => listener.Stop();

        private void Serve()
        {
            while (true)
            {
                using var client = listener.AcceptTcpClient();
                Record.Exception(() => Talk(client.GetStream()));
            }
        }

        private void Talk(Stream stream)
        {
            var isPlain = true;
            Say("220 here");
            for (var isText = false; ;)
            {
                var line = ReadLine();
                Received += line + "\n";
                if (isPlain)
                    ReceivedPlain += line + "\n";
                if (line == "STARTTLS")
                {
                    Say("220 go on");
                    var encrypted = new SslStream(stream);
                    encrypted.AuthenticateAsServer(HttpTests.Certify());
                    (stream, isPlain) = (encrypted, false);
                    continue;
                }

                isText &= line != ".";
                if (isText)
                    continue;

                isText = line == "DATA";
                Say(line.StartsWith("EHLO") ? (isPlain && canEncrypt ? "250-here\r\n250 STARTTLS" : "250-here\r\n250 AUTH LOGIN")
                    : line.StartsWith("AUTH") ? "334 UGFzc3dvcmQ6"
                    : line == Convert.ToBase64String("secret"u8) ? "235 welcome"
                    : isText ? "354 go on"
                    : "250 fine");
            }

            void Say(string text) => stream.Write(Encoding.ASCII.GetBytes(text + "\r\n"));

            string ReadLine()
            {
                var line = new StringBuilder();
                while (stream.ReadByte() is >= 0 and var next)
                {
                    if (next == '\n')
                        return line.ToString().TrimEnd('\r');
                    line.Append((char)next);
                }

                throw new IOException("The client has left.");
            }
        }
    }
}
