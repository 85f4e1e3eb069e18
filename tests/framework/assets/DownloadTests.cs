using System.Collections.Concurrent;
using System.Text;
using Engine;
using Peers;
using War.Base;
using War.Base.Download;
using War.Script;

namespace Framework.Tests;

public sealed class DownloadTests : UpdateTest
{
    private const string Name = "casualgame/a/level";
    private static readonly string text = string.Concat(Enumerable.Range(0, 50_000).Select(static number => $"{number} "));

    private static string Place => BgDownloadFileMgr.GetNewCachingDataPath(Name);

    [Theory]
    [InlineData(0, "parts")]
    [InlineData(1, "parts")]
    [InlineData(100_000, "parts")]
    [InlineData(100_000, "whole files")]
    [InlineData(100_000, "chunks")]
    [InlineData(100_000, "files of unknown length")]
    [InlineData(-1, "parts")]
    [InlineData(-1, "whole files")]
    public void A_download_that_was_cut_off_goes_on(int bytes, string kind)
    {
        var file = OfferLarge();
        Server.Manners["resource/2/"] = new Manner { CutAfter = bytes < 0 ? file.Length - 1 : bytes };
        Assert.StartsWith("error", Fetch());
        Assert.False(File.Exists(Place));

        Server.Manners["resource/2/"] = new Manner { IgnoresRanges = kind != "parts", SendsChunks = kind == "chunks", HidesLength = kind == "files of unknown length" };
        Assert.Equal("finished", Fetch());
        Assert.Equal(file, File.ReadAllBytes(Place));
        Assert.Equal([text], Get(Name));
    }

    [Theory]
    [InlineData("cut")]
    [InlineData("doubled")]
    [InlineData("exchanged")]
    public void A_damaged_download_is_fetched_again(string damage)
    {
        var file = OfferLarge();
        Fetch();
        Restart(static () => { });
        File.WriteAllBytes(Place, damage switch
        {
            "cut" => file[..1000],
            "doubled" => [.. file, .. file],
            _ => BundleOf(Name, "another").ToBytes(),
        });
        Get(Name);
        Play.Run(seconds: 5);
        Assert.Equal([text], Get(Name));
    }

    [Theory]
    [InlineData("1", false)]
    [InlineData("0", true)] // the list doesn't tell
    public void Downloads_are_looked_through_for_what_the_list_denies(string sum, bool stays)
    {
        OfferLarge();
        Fetch();
        var entry = AssetBundleManager.hashRemote!.GetListKeyContent(Name)!;
        AssetBundleManager.hashRemote.Update(Name, [.. entry[..3], sum]);
        BgDownloadFileMgr.CheckSum();
        Play.RunFrames(2);
        Assert.Equal(stays, File.Exists(Place));
    }

    [Fact]
    public void A_full_disk_is_an_error_until_there_is_room()
    {
        OfferLarge();
        var part = Place + DownloadData.PartEnding;
        Directory.CreateDirectory(Path.GetDirectoryName(part)!);
        File.CreateSymbolicLink(part, "/dev/full");
        Assert.StartsWith("error", Fetch());
        File.Delete(part);
        Assert.Equal("finished", Fetch());
    }

    [Fact]
    public void A_place_that_can_t_be_written_is_told_once()
    {
        OfferLarge();
        var folder = Path.GetDirectoryName(Path.GetDirectoryName(Place))!;
        Directory.CreateDirectory(Path.GetDirectoryName(folder)!);
        File.WriteAllText(folder, "a file in the place of the folder");
        Assert.StartsWith("error", Fetch());
        Assert.Single(Play.Errors);
    }

    [Theory]
    [InlineData(404, "-7", ":404")]
    [InlineData(302, "-7", ":302")]
    public void What_a_server_answers_instead_is_told(int status, string code, string description)
    {
        OfferLarge();
        Server.Manners["resource/2/"] = new Manner { Status = status };
        var answer = Fetch();
        Assert.StartsWith("error " + code, answer);
        Assert.EndsWith(description, answer);
    }

    /// <summary>They use the same connections.</summary>
    [Fact]
    public void A_handler_that_fails_spoils_no_other_download()
    {
        const int each = 20;
        OfferLarge();
        var ends = new ConcurrentQueue<string>();
        for (var i = 0; i < 2 * each; i++)
            DownloadMgr.Instance.Request($"{Server.Address}resource/2/{Name}", "", new Handler(ends, fails: i < each), 0, -1);
        RunUntil(() => ends.Count == 2 * each);
        Assert.Equal(each, ends.Count(static end => end == "finished"));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Scripts_have_queues_of_their_own(bool isAsync)
    {
        var file = new byte[300_000];
        new Random(1).NextBytes(file);
        foreach (var name in (string[])["whole", "small", "endless", "cut", "missing", "stalled", "moved"])
            Server.Files[name] = name == "small" ? [1, 2, 3] : file;
        Server.Manners["endless"] = new Manner { HidesLength = true };
        Server.Manners["cut"] = new Manner { CutAfter = 100_000 };
        Server.Manners["missing"] = new Manner { Status = 404 };
        Server.Manners["stalled"] = new Manner { StallAfter = 50_000 };
        var scripts = LuaEnvironment.LuaState!;
        scripts.Globals.Set("isAsync", isAsync);
        scripts.Globals.Set("address", Server.Address);
        scripts.Run("""
            ends, files, failed = {}, {}, {}
            local Download = Client.War.Base.Download
            local queue = Download.HttpDownload(isAsync)
            local function handler()
                local parts = {}
                return {
                    OnDataStream = function(self, task, data, length) parts[#parts + 1] = data end,
                    OnFinished = function(self, task) files[task.Path], ends[task.Path] = table.concat(parts), task.Size == task.Length and task.Handler == self and "finished" or task.Size end,
                    OnError = function(self, task, code, text) ends[task.Path], failed[task.Path], parts = code, task, {} end,
                }
            end
            local function place(name) return (name == "refused" and "http://127.0.0.1:1/" or address) .. name end
            local function request(name, first, last) return queue:Request(place(name), name, handler(), first, last) end
            function again(name) queue:Request(failed[name]) end
            local stalled, halted = request("stalled", 0, -1), queue:ReqTask(address .. "stalled", "halted", handler(), 0, -1)
            queue:Request(halted)
            queue:Request(Download.Task(address .. "small", "own", handler(), 99, 0, -1))
            request("moved", 200000, 299999)
            for _, name in ipairs { "whole", "small", "endless", "cut", "missing", "refused" } do request(name, 0, -1) end
            function cancel()
                queue:CancelRequest(stalled)
                halted.State = Download.TASK_STATE.Canceling
            end
            local own = Download.HttpRequest()
            function ask(name)
                local code = own:HttpDownload(queue:ReqTask(place(name), "", {}, 0, -1), "")
                local count, bytes = 0, ""
                if code == 0 then count, bytes = own:ReadData(nil, 0, 3) end
                return table.concat({ code, own:GetContentLength(), own:GetResponseCode(), count, bytes:byte(1, -1) }, " ")
            end
            function stop() queue:Dispose() end
            """);
        RunUntil(() => Ends("whole", "small", "own", "endless", "cut", "missing", "refused", "moved") == "finished finished finished finished -9.0 -7.0 -4.0 finished");
        Assert.Equal(file, scripts.Globals.FindPath<byte[]>("files.whole"));
        Assert.Equal(file, scripts.Globals.FindPath<byte[]>("files.endless"));
        Assert.Equal([1, 2, 3], scripts.Globals.FindPath<byte[]>("files.small"));
        Assert.Equal(file[200_000..], scripts.Globals.FindPath<byte[]>("files.moved"));

        Server.Manners.Remove("cut");
        scripts.Run("again('cut')");
        RunUntil(() => Ends("cut") == "finished");
        Assert.Equal(file, scripts.Globals.FindPath<byte[]>("files.cut"));

        scripts.Run("cancel()");
        RunUntil(() => Ends("stalled", "halted") == "-6.0 -6.0");
        Assert.Equal("-7.0 300000 404 0", scripts.Run("return ask('missing')")[0]);
        Assert.Equal("0.0 3 206 3.0 1 2 3", scripts.Run("return ask('small')")[0]);
        Assert.Equal("-4.0 0 0 0", scripts.Run("return ask('refused')")[0]);
        scripts.Run("stop()");

        string Ends(params string[] names) => string.Join(' ', names.Select(name => scripts.Run($"return tostring(ends.{name})")[0]));
    }

    [Theory]
    [InlineData("200 OK", "Content-Type: charset=gbk", WEB_REQ_CODE.Success, null)]
    [InlineData("302 Found", "Location: /there", WEB_REQ_CODE.HttpError, null)]
    [InlineData("200 OK", "Location: /there", WEB_REQ_CODE.NotSupportRedirection, null)]
    [InlineData("200 OK", "Location: /there\r\nTransfer-Encoding: chunked", WEB_REQ_CODE.Chunked, null)]
    [InlineData("200 OK", "Content-Encoding: gzip\r\nContent-Type: text/html; charset=gbk", WEB_REQ_CODE.NotSupportGzip, "text/html")]
    public void The_head_of_an_answer_tells_whether_the_file_follows(string status, string lines, WEB_REQ_CODE code, string? type)
    {
        var head = new HttpHeader();
        HttpUtil.SetThisHeaders($"HTTP/1.1 {status}\r\n{lines}\r\n", head);
        Assert.Equal((code, type), (head.Judge(new("", "", null!, 1, 0, -1)), head.ContentType));
    }

    [Fact]
    public void Bundles_are_asked_for_before_they_are_needed()
    {
        Play.WaitsForWork = false;
        for (var i = 0; i < 10; i++)
        {
            Server.Files[$"{i}.zip"] = [(byte)i];
            _ = new EngineWebRequestUnit($"{Server.Address}{i}.zip", $"{i}.zip", "");
        }

        Server.Manners[""] = new() { StallAfter = 0 };
        EngineWebRequestUnit.SetHost(Scene.Create("Host").Add<Camera>());
        EngineWebRequestUnit.Start();
        RunUntil(() => Server.Asked.Count == 4);
        Play.RunFrames(10);
        Assert.Equal(4, PreposeWebRequestBox.Count);

        Assert.False(PreposeWebRequestBox.Pop(Server.Address + "9.zip", out _)); // so it isn't sent any more
        Assert.True(PreposeWebRequestBox.Pop(Server.Address + "0.zip", out var taken));
        Server.Manners.Clear();
        taken.Dispose();
        for (var i = 1; i < 4; i++)
            PreposeWebRequestBox.Dispose($"{Server.Address}{i}.zip");
        RunUntil(() => !EngineWebRequestUnit.IsRunning);
        Assert.Equal(5, PreposeWebRequestBox.Count);
        Assert.DoesNotContain("9.zip", Server.Asked);
        Assert.True(PreposeWebRequestBox.Pop(Server.Address + "8.zip", out taken));
        Assert.Equal([8], taken.Bytes);

        var last = Take("7.zip");
        GC.Collect();
        Assert.False(last.IsAlive); // who has asked for it ahead doesn't keep the bundle in memory

        WeakReference Take(string name) => new(PreposeWebRequestBox.Pop(Server.Address + name, out var request) ? request : this);
    }

    [Fact]
    public void Scripts_ask_the_manager_by_its_class_and_by_its_object()
    {
        Start(() => Offer(2, [Name]));
        LuaEnvironment.LuaState!.Run($$"""
            local Manager = Client.War.Base.BgDownloadMgr
            Manager.Start()
            Manager.Instance:Start()
            told = {}
            Manager.RegisterLoadingProgressChangedHandler(function(done, all) told[#told + 1] = done .. "/" .. all end)
            Manager.Instance:RegisterLoadingProgressChangedHandler(function(done, all) told[#told + 1] = done .. "/" .. all end)
            Client.War.Base.BgDownloadFileMgr.SetNewCachingPath("{{Name}}")
            download = Manager.Instance:RequestObj("{{Name}}", false)
            download:Start()
            """);
        RunUntil(static () => (string)LuaEnvironment.LuaState!.Run("return table.concat(told, ' ')")[0]! == "1.0/1.0 1.0/1.0");
        Assert.Equal(new FileInfo(Place).Length, LuaEnvironment.LuaState!.Run("return download.Length")[0]);
    }

    [Fact]
    public void Scripts_that_fail_while_they_hear_of_downloads_hold_up_none()
    {
        const string other = "casualgame/b/level";
        Pack(other, "b");
        Start(() => Offer(2, [Name, other]));
        LuaEnvironment.LuaState!.Run("""
            local Manager = Client.War.Base.BgDownloadMgr
            Manager.RegisterLoadingProgressChangedHandler(error)
            Manager.Instance:RegisterDownloadFinishHandler(error)
            Client.War.Base.AssetBundleManager.OnTryLoad = error
            """);
        var game = BundleBatch.Begin(Name)!;
        RunUntil(() => game.IsOver);
        Assert.Equal([other + " 2"], WaitFor(other));
    }

    [Fact]
    public void What_scripts_have_only_prepared_comes_when_it_is_needed()
    {
        const string other = "casualgame/b/level";
        Pack(other, "b");
        Start(() => Offer(2, [Name, other]));
        LuaEnvironment.LuaState!.Run($$"""
            local manager = Client.War.Base.BgDownloadMgr.Instance
            manager:RequestObj("{{Name}}", false)
            manager:RequestObj("{{other}}", false)
            """);
        Assert.Equal([Name + " 2"], WaitFor(Name));
        var game = BundleBatch.Begin(other)!;
        RunUntil(() => game.IsOver);
        Assert.Null(game.Error);
    }

    [Theory]
    [InlineData("BgDownloadMgr")]
    [InlineData("Download.DownloadMgr")]
    public void Scripts_that_end_all_downloads_keep_no_bundle_away(string manager)
    {
        const string other = "casualgame/b/level";
        Pack(other, "b");
        Start(() => Offer(2, [Name, other]));
        string? answer = null;
        AssetLoader.LoadAssetAsync(Name, null, asset => answer = TextOf(asset));
        RunUntil(static () => BgDownloadMgr.Instance.GetTask(Name) != 0);
        LuaEnvironment.LuaState!.Run($"Client.War.Base.{manager}.Instance:Dispose()");
        Assert.Equal([other + " 2"], WaitFor(other));
        RunUntil(() => answer == Name + " 2");
    }

    /// <summary>As by a script that fetches ahead what the game begins to need.</summary>
    [Fact]
    public void Who_waits_for_a_download_isn_t_told_of_others_that_ask_for_it_again()
    {
        const string other = "casualgame/b/level";
        Pack(other, "b");
        Start(() => Offer(2, [Name, other]));
        Play.WaitsForWork = false;
        Server.Manners["resource/2/"] = new Manner { LateMs = 2000 };
        var game = BundleBatch.Begin(Name)!;
        string? answer = null;
        AssetLoader.LoadAssetAsync(other, null, asset => answer = TextOf(asset));
        RunUntil(() =>
        {
            BgDownloadMgr.Instance.Request(Name);
            BgDownloadMgr.Instance.Request(other);
            Assert.True(File.Exists(Place) || !game.IsOver);
            return answer != null;
        });
        Assert.Equal(other + " 2", answer);
    }

    private byte[] OfferLarge()
    {
        byte[] file = [];
        Start(() =>
        {
            Offer(2, [Name]);
            file = BundleOf(Name, text).ToBytes();
            Server.Files["resource/2/" + Name] = file;
            var list = hashCheck.Parse(Encoding.UTF8.GetString(Server.Files["resource/2/files2.txt"]))!;
            list.Update(Name, EntryOf(file, file, "2"));
            Server.Files["resource/2/files2.txt"] = list.ToBytes();
        });
        return file;
    }

    private string Fetch()
    {
        var answer = "";
        void Finish(string name) => answer = "finished";
        void Fail(string name, string url, int code, string description) => answer = $"error {code} {description}";
        BgDownloadMgr.Instance.RegisterDownloadFinishHandler(Finish);
        BgDownloadMgr.Instance.RegisterDownloadErrorHandler(Fail);
        BgDownloadMgr.Instance.Request(Name);
        RunUntil(() => answer != "");
        BgDownloadMgr.Instance.UnRegisterDownloadFinishHandler(Finish);
        BgDownloadMgr.Instance.UnRegisterDownloadErrorHandler(Fail);
        return answer;
    }

    private sealed class Handler(ConcurrentQueue<string> ends, bool fails) : DownloadHandler
    {
        public void OnDataStream(War.Base.Download.Task task, byte[] data, int length)
        {
            if (fails)
                throw new FormatException("Nobody can read this.");
        }

        public void OnFinished(War.Base.Download.Task task) => ends.Enqueue("finished");

        public void OnError(War.Base.Download.Task task, int errorcode, string errordesc) => ends.Enqueue(errordesc);
    }
}
