using System.Net;
using System.Text;

namespace Engine.Tests;

public sealed class WebRequestTests : EngineTest
{
    private readonly HttpListener server = new();
    private readonly string address;
    private int asked;
    private volatile bool isOver;

    public WebRequestTests()
    {
        using (var probe = new System.Net.Sockets.TcpListener(IPAddress.Loopback, 0))
        {
            probe.Start();
            address = $"http://127.0.0.1:{((IPEndPoint)probe.LocalEndpoint).Port}/";
        }

        server.Prefixes.Add(address);
        server.Start();
        _ = Task.Run(async () =>
        {
            try
            {
                await Serve();
            }
            catch (Exception) when (isOver)
            {
            }
        });
    }

    public override void Dispose()
    {
        isOver = true;
        server.Close();
        base.Dispose();
    }

    [Fact]
    public void A_routine_waits_for_an_answer()
    {
        var asker = Scene.Create("Asker").Add<Asker>();
        asker.Request = WebRequest.Get(address + "echo");
        asker.Request.Headers["X-Word"] = "hello";
        asker.StartRoutine(asker.Ask());
        Assert.Equal("", asker.Answer);

        Play.RunFrames(2);
        Assert.Equal("GET hello ", asker.Answer);
        Assert.Equal((200, 1f, "text/plain"), (asker.Request.Status, asker.Request.Progress, asker.Request.AnswerHeaders["content-type"]));
    }

    [Fact]
    public void Bodies_and_forms_are_posted()
    {
        Assert.Equal("POST  a=1&b=x+y%26", Send(WebRequest.PostForm(address + "echo", new FormPart("a", "1"), new FormPart("b", "x y&"))).Text);
        Assert.Equal("""POST  {"a":1}""", Send(WebRequest.PostJson(address + "echo", """{"a":1}""")).Text);

        var form = Send(WebRequest.PostForm(address + "echo", new FormPart("file", [65, 66], "log.txt"), new FormPart("user", "me"))).Text;
        Assert.Contains("form-data; name=\"file\"; filename=\"log.txt\"", form);
        Assert.Contains("\r\n\r\nAB\r\n", form);
        Assert.Contains("name=\"user\"\r\n\r\nme\r\n", form);
    }

    [Fact]
    public void Failures_are_told_and_never_thrown()
    {
        var refused = Send(WebRequest.Get(address + "nowhere"));
        Assert.Equal((404, "404 Not Found", true, "nothing here"), (refused.Status, refused.Error, refused.IsRefused, refused.Text));

        var patient = WebRequest.Get(address + "nowhere");
        patient.TimeLimit = patient.Patience = int.MaxValue;
        Assert.Equal(404, Send(patient).Status);

        var late = WebRequest.Get(address + "never");
        late.TimeLimit = 0.1f;
        var silent = WebRequest.Get(address + "never");
        Assert.InRange(silent.Patience, 1, 60); // nobody waits for ever
        silent.Patience = 0.1f;
        foreach (var failed in (WebRequest[])[late, silent, WebRequest.Get("http://127.0.0.1:1/"), WebRequest.Get("ftp://a/b"), WebRequest.Get("/no/such/file")])
        {
            Send(failed);
            Assert.NotNull(failed.Error);
            Assert.Equal((0, 0), (failed.Status, failed.Bytes.Length));
        }

        File.WriteAllBytes(Folders.Temporary + "/own.bin", new byte[20 << 20]);
        var own = WebRequest.Get(Folders.Temporary + "/own.bin");
        own.TimeLimit = 1e-9f; // only servers have to keep it: a busy machine may read for long
        Assert.Equal((null, 20 << 20), (Send(own).Error, own.Bytes.Length));

        var aborted = WebRequest.Get(address + "never");
        aborted.Send();
        aborted.Abort();
        Play.RunFrames(2);
        Assert.NotNull(aborted.Error);

        var endless = Send(WebRequest.Get(address + "endless"));
        Assert.Equal(("The answer is longer than 200 MB.", 0), (endless.Error, endless.Bytes.Length));
    }

    [Fact]
    public void A_file_can_be_waited_for_in_place()
    {
        Write("a b.txt", "hello");
        foreach (var start in (string[])["", "file://"])
        {
            var request = WebRequest.Get($"{start}{Assets.Folder}/a b.txt");
            request.WaitInPlace();
            Assert.Equal((true, "hello", null), (request.IsDone, request.Text, request.Error));
        }

        Write("dot.png", new Texture(3, 2).ToPng());
        var picture = WebRequest.Get($"{Assets.Folder}/dot.png");
        picture.WaitInPlace();
        Assert.Equal(3, picture.GetPicture()!.Width);
    }

    [Theory]
    [InlineData(int.MaxValue, false, "length 200000, 200000 bytes, end")]
    [InlineData(1, false, "length 200000")]
    [InlineData(1, true, "length 200000")]
    public void A_receiver_gets_the_data_in_pieces_and_may_end_it(int most, bool fails, string expected)
    {
        var receiver = new Receiver { Most = most, Fails = fails };
        var request = WebRequest.Get(address + "large");
        request.Receiver = receiver;
        Send(request);
        Play.RunFrames(2);
        Assert.Equal(expected, receiver.Story);
        Assert.Equal(most == 1, request.Error != null);
        Assert.Empty(request.Bytes);
    }

    [Fact]
    public void Bundles_are_fetched_once_and_damaged_ones_never_kept()
    {
        const string hash = "0123456789abcdef0123456789abcdef";
        var sum = Crc32.Of(MakeBundle());
        Assert.NotNull(Send(WebRequest.GetBundle(address + "bundle", "art/a.b", hash, sum + 1)).Error);
        Assert.Null(BundleCache.Find("art/a.b", hash));

        for (var i = 0; i < 2; i++)
            Assert.Equal("hello", Send(WebRequest.GetBundle(address + "bundle", "art/a.b", hash, sum)).OpenBundle()!.Find<TextAsset>("a")!.Text);
        Assert.Equal(2, asked);
        Assert.EndsWith(Path.Combine("art", "a", hash, "__data"), BundleCache.Find("art/a.b", hash));

        File.WriteAllText(BundleCache.PathOf("art/a.b", hash), "damaged");
        Assert.NotNull(Send(WebRequest.GetBundle(address + "bundle", "art/a.b", hash, sum)).OpenBundle());
        Assert.Equal(3, asked);

        Assert.Null(Send(WebRequest.GetBundle(address + "large", "b", hash)).OpenBundle()); // without a sum, it shows only now
        Assert.NotNull(Send(WebRequest.GetBundle(address + "bundle", "b", hash)).OpenBundle());
    }

    private static byte[] MakeBundle()
    {
        var writer = new BundleWriter();
        writer.Add("a.txt", "hello"u8.ToArray());
        return writer.ToBytes();
    }

    private WebRequest Send(WebRequest request)
    {
        request.Send();
        Play.RunFrames(2);
        Assert.True(request.IsDone);
        return request;
    }

    private async Task Serve()
    {
        while (server.IsListening)
        {
            var call = await server.GetContextAsync();
            var body = await new StreamReader(call.Request.InputStream).ReadToEndAsync();
            var (status, answer) = call.Request.Url!.AbsolutePath switch
            {
                "/echo" => (200, Encoding.UTF8.GetBytes($"{call.Request.HttpMethod} {call.Request.Headers["X-Word"]} {body}")),
                "/large" => (200, new byte[200_000]),
                "/bundle" => (200, MakeBundle()),
                "/never" => (0, []),
                "/endless" => (1, []),
                _ => (404, "nothing here"u8.ToArray()),
            };
            asked++;
            if (status == 0)
                continue;
            if (status == 1)
            {
                _ = Task.Run(() => PourOut(call.Response));
                continue;
            }

            call.Response.StatusCode = status;
            call.Response.ContentType = "text/plain";
            try
            {
                call.Response.Close(answer, willBlock: true);
            }
            catch (HttpListenerException) // the client has hung up
            {
            }
        }
    }

    /// <summary>In place, since a WriteAsync that the end of the listener breaks off leaves a failed task that nobody can await.</summary>
    private static void PourOut(HttpListenerResponse answer)
    {
        try
        {
            answer.SendChunked = true;
            while (true)
                answer.OutputStream.Write(new byte[1 << 20]);
        }
        catch (Exception error) when (error is HttpListenerException or ObjectDisposedException) // the client has hung up, or the test is over
        {
        }
    }

    private sealed class Asker : Component
    {
        public WebRequest Request { get; set; } = null!;

        public string Answer { get; private set; } = "";

        public IEnumerator<Wait> Ask()
        {
            yield return Wait.For(Request.Send());
            Answer = Request.Text;
        }
    }

    private sealed class Receiver : IReceiver
    {
        private int sum;

        public int Most { get; init; }

        public bool Fails { get; init; }

        public string Story { get; private set; } = "";

        public void OnLength(long length) => Story += $"length {length}";

        public bool OnData(byte[] data) => (sum += data.Length) < Most || (Fails ? throw new IOException("The disk is full.") : false);

        public void OnEnd() => Story += $", {sum} bytes, end";
    }
}
