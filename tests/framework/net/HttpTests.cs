using System.Net;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using Engine;
using Peers;
using War.Base;

namespace Framework.Tests;

public sealed class HttpTests : NetTest
{
    private const EMHTTP_METHOD Load = EMHTTP_METHOD.EMHTTP_METHOD_WEBLOAD;
    private const EMHTTP_METHOD Apart = EMHTTP_METHOD.EMHTTP_METHOD_HTTPWEB;
    private const EMHTTP_METHOD Pieces = EMHTTP_METHOD.EHHTTP_METHOD_ENGINEWEB;
    private const EMHTTP_METHOD PiecesInTime = EMHTTP_METHOD.EHHTTP_METHOD_ENGINEWEB_TIMEOUT;

    private readonly byte[] content = [.. Enumerable.Range(0, 300_000).Select(static i => (byte)(i ^ i >> 8))];
    private readonly ResourceServer server = new();

    public HttpTests()
    {
        server.Files["a b"] = content;
        Play.WaitsForWork = false;
    }

    public static TheoryData<EMHTTP_METHOD> Methods => [Load, Apart, Pieces, PiecesInTime];

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    [Theory]
    [MemberData(nameof(Methods))]
    public void A_file_comes_whole_or_as_a_failure(EMHTTP_METHOD method)
    {
        foreach (var good in new Manner[] { new(), new() { SendsChunks = true }, new() { HidesLength = true }, new() { IgnoresRanges = true }, new() { LateMs = 50 } })
        {
            var (response, success) = Fetch(method, server.Address + "a%20b", good);
            Assert.True(success, $"{good}: {response.error}");
            Assert.Equal(content, response.data);
        }

        foreach (var bad in new Manner[] { new() { CutAfter = 200_000 }, new() { CutAfter = 200_000, SendsChunks = true }, new() { Status = 500 } })
            Assert.False(Fetch(method, server.Address + "a%20b", bad).Success, $"{bad}");

        using var encrypted = new ResourceServer(certificate: Certify()) { Files = { ["a"] = content } };
        foreach (var address in new[] { server.Address + "missing", "http://127.0.0.1:1/a", "nonsense", encrypted.Address + "a" })
            Assert.False(Fetch(method, address).Success, address);
    }

    [Theory]
    [MemberData(nameof(Methods))]
    public void A_file_that_is_too_long_is_a_failure(EMHTTP_METHOD method)
    {
        server.Files["long"] = new byte[CCallbackResponse.MostBytes + 1];
        Assert.False(Fetch(method, server.Address + "long").Success);
    }

    [Theory]
    [InlineData(Load, "missing", "6|404 Not Found")]
    [InlineData(Apart, "missing", "0|NotFound:NotFound")]
    [InlineData(Pieces, "missing", "404|1:404:404 NotFound")]
    [InlineData(PiecesInTime, "missing", "404|CEngineWebRequest request error:1000:404:404 NotFound")]
    [InlineData(Load, "stalls", "6|The request was aborted or took too long.")]
    [InlineData(PiecesInTime, "stalls", "6|CEngineWebRequestReadTimout:1000:200:")]
    [InlineData(Pieces, "slow", "200|1:200:The request was aborted or took too long.")]
    [InlineData(PiecesInTime, "slow", null)]
    public void A_failure_has_a_number_and_a_text(EMHTTP_METHOD method, string file, string? error)
    {
        server.Files["stalls"] = server.Files["slow"] = content;
        server.Manners["stalls"] = new() { StallAfter = 1000, IgnoresRanges = true };
        server.Manners["slow"] = new() { PauseMs = 2, IgnoresRanges = true };
        Assert.Equal(error, Fetch(method, server.Address + file).Response.error);
    }

    [Fact]
    public void Silence_ends_a_request_beside_the_frame()
    {
        server.Manners[""] = new() { StallAfter = 1000 };
        var over = false;
        var response = new CCallbackResponse { callback = (_, _) => over = true };
        new CHTTPWebRequest { Patience = 200 }.Request(Apart, server.Address + "a%20b", response, -1);
        RunUntil(() => over);
        Assert.Equal(("6|RequestTimeout:200", 1000), (response.error, response.data.Length));
    }

    [Theory]
    [InlineData("text/plain; charset=\"iso-8859-1\"", "Ã©")]
    [InlineData("text/plain; charset=nonsense", "é")]
    [InlineData("text/plain", "é")]
    public void Texts_are_read_as_the_server_says(string type, string text)
    {
        server.Files["text"] = Encoding.UTF8.GetBytes("é");
        Assert.Equal(text, Fetch(Apart, server.Address + "text", new() { Type = type }).Response.text);
        Assert.Equal(text, Fetch(Load, server.Address + "text", new() { Type = type }).Response.text);
    }

    [Theory]
    [MemberData(nameof(Methods))]
    public void Scripts_can_have_handlers_of_their_own(EMHTTP_METHOD method)
    {
        var scripts = War.Script.LuaEnvironment.LuaState!;
        scripts.Globals.Set("method", (int)method);
        scripts.Globals.Set("address", server.Address);
        scripts.Run("""
            ended = 0
            function fetch(name)
                local parts = {}
                Client.War.Base.CHttp.Instance:Request(method, address .. name, {
                    Init = function() end,
                    ReceiveDownloadLength = function() end,
                    OnDataStream = function(self, data) parts[#parts + 1] = data end,
                    OnResponse = function(self, data) if #parts == 0 then parts[1] = data end end,
                    OnError = function(self, code, text) parts = { text } end,
                    CompleteTask = function() _G[name], ended = table.concat(parts), ended + 1 end,
                }, 5)
            end
            fetch("a b") fetch("missing")
            """);
        RunUntil(() => scripts.Globals.Find<int>("ended") == 2);
        Assert.Equal(content, scripts.Globals.Find<byte[]>("a b"));
        Assert.Contains("Found", scripts.Globals.Find<string>("missing"));
    }

    [Fact]
    public void Who_fails_at_an_error_hears_of_the_end_nevertheless()
    {
        var over = false;
        Singleton<CHttp>.Instance.Request(Apart, server.Address + "missing", new Clumsy { callback = (_, _) => over = true }, 1);
        RunUntil(() => over);
        Assert.Contains("clumsy", Assert.Single(Play.Errors));
    }

    [Fact]
    public void Wrong_requests_are_refused_without_a_word_to_the_handler()
    {
        var response = new CCallbackResponse { callback = static (_, _) => Assert.Fail() };
        Assert.False(Singleton<CHttp>.Instance.Request(EMHTTP_METHOD.EMHTTP_MAX, server.Address, response, 1));
        Assert.False(Singleton<CHttp>.Instance.Request(Load, "", response, 1));
        Assert.False(Singleton<CHttp>.Instance.Request(Load, server.Address, null, 1));
        Play.RunFrames(3);
    }

    [Fact]
    public void The_first_mirror_that_has_the_right_file_wins()
    {
        server.Files["file"] = "right"u8.ToArray();
        server.Manners["late/"] = new() { LateMs = 300 };
        server.Manners["lies/"] = new() { Lie = "a page of the hotel's network"u8.ToArray() };
        server.Manners["stalls/"] = new() { StallAfter = 2 };
        server.Manners["fails/"] = new() { Status = 503 };

        var race = new RockHttp { timeout = 20 };
        var refused = 0;
        race.callback = _ =>
        {
            race.finish = race.Cache["list"]!.text == "right";
            refused += race.finish ? 0 : 1;
        };
        race.SetUrls("list", [server.Address + "lies/file", server.Address + "stalls/file", "http://127.0.0.1:1/", server.Address + "fails/file", server.Address + "lies/file", server.Address + "late/file"]);
        race.Start();
        RunUntil(() => race.finish);
        Assert.True(refused >= 2);
        Assert.Equal("right", race.Cache["list"]!.text);

        var asked = server.Asked.Count;
        Play.Run(seconds: 3);
        Assert.True(server.Asked.Count <= asked + 6, "The race goes on though it is over."); // each address may have had one under way
    }

    [Fact]
    public void Many_routines_take_turns()
    {
        var steps = new int[150];
        for (var i = 0; i < steps.Length; i++)
            RunableTaskExecutor.instance.AddTask(new Counter(steps, i));
        _ = Singleton<CHttp>.Instance;
        for (var before = 0; steps.Sum() is var after && after < 1000; before = after)
        {
            Assert.InRange(after - before, 0, 99);
            Assert.InRange(steps.Max() - steps.Min(), 0, 1);
            Play.RunFrames();
        }
    }

    [Fact]
    public void A_load_tells_of_its_answer()
    {
        server.Files["text"] = "hello"u8.ToArray();
        using var load = new WebLoad(server.Address + "text", 5);
        Assert.Empty(load.bytes);
        Assert.Contains("The download has not finished yet.", Assert.Single(Play.Errors));
        RunUntil(() => load.isDone);
        Assert.Equal(("hello", null, 1, "HTTP/1.1 200 OK"), (load.text, load.error, load.progress, load.responseHeaders["STATUS"]));
        Assert.Same(load.responseHeaders, load.responseHeaders);

        var path = Path.Combine(Folders.Temporary, "a");
        File.WriteAllText(path, "file");
        using var file = new WebLoad("file://" + path, 5);
        Assert.Equal("file", file.text);

        File.WriteAllBytes(path, new Texture(1, 3).ToPng());
        using var picture = new WebLoad("file://" + path, 5);
        var shown = new Texture(2, 2);
        picture.DecodeImageInto(shown);
        Assert.Equal((1, 3, 12), (shown.Width, shown.Height, shown.Pixels.Length));

        var headers = WebLoad.ParseHeaderText("HTTP/1.1 200 OK\r\nx-a: a\nX-A: b\nnothing");
        Assert.Equal(["STATUS", "HTTP/1.1 200 OK", "X-A", "a,b"], WebLoad.FlatHeaders(headers)!);
    }

    /// <summary>A certificate that nobody vouches for.</summary>
    internal static X509Certificate2 Certify()
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=127.0.0.1", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        var names = new SubjectAlternativeNameBuilder();
        names.AddIpAddress(IPAddress.Loopback);
        request.CertificateExtensions.Add(names.Build());
        return request.CreateSelfSigned(DateTimeOffset.UtcNow.AddDays(-1), DateTimeOffset.UtcNow.AddDays(1));
    }

    private (CCallbackResponse Response, bool Success) Fetch(EMHTTP_METHOD method, string address, Manner? manner = null)
    {
        if (manner != null)
            server.Manners[""] = manner;
        bool? result = null;
        var response = new CCallbackResponse { cMethod = method, url = address, callback = (_, success) => result = success };
        Singleton<CHttp>.Instance.Request(method, address, response, 1);
        RunUntil(() => result != null);
        return (response, result!.Value);
    }

    private sealed class Clumsy : CCallbackResponse
    {
        public override void OnError(uint dwError, string err, string url) => throw new InvalidOperationException("clumsy");
    }

    private sealed class Counter(int[] steps, int number) : IRunnableTask
    {
        public IEnumerator<Wait> OnExcute()
        {
            while (true)
            {
                steps[number]++;
                yield return Wait.Seconds(100); // a step takes a frame, whatever it waits for
            }
        }
    }
}
