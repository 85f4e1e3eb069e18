using System.Text;
using Engine;
using Peers;
using War.Base;

namespace Framework.Tests;

/// <summary>A client that has updated to version 2 meets servers that send nonsense, or nothing, or never end. Version 2 must start.</summary>
public sealed class HostileServerTests : UpdateTest
{
    private static readonly string[] names = ["ui/old", "ui/new", Scripts];

    [Theory]
    [InlineData("")]
    [InlineData("null")]
    [InlineData("[1]")]
    [InlineData("{ \"version\": 3, \"files")]
    [InlineData("{ \"version\": 3, \"version\": 3 }")]
    [InlineData("\ufeff{ GOOD }", 3)]
    [InlineData("{ GOOD, \"res_key\": \"\", \"res_key\": \"\" }", 3)]
    [InlineData("{ GOOD, \"files_url_map\": { \"1.0\": \"a\", \"1.0\": \"b\" }, \"reinstall_versions\": [{}], \"must_reinstall_versions\": 3 }", 3)]
    [InlineData("{ GOOD, \"downdload_url\": \"http://a/game_99999999999999999999.1.zip\" }", 3)]
    [InlineData("{ GOOD, \"downdload_url\": \"http://a/DIGITS\" }", 3)]
    [InlineData("{ GOOD, \"more\": \"\\ud800\" }")]
    [InlineData("{ GOOD, \"more\": NESTED }")]
    [InlineData("{ \"version\": 1e999, \"files_url\": 5, \"resource_url\": {}, \"update_urls\": \"none\", \"files_url_map\": [], \"use_file2_zip\": [] }")]
    [InlineData("{ \"version\": 99999999999999999999999, \"files_url\": \"file:///dev/zero\", \"resource_url\": \"$file_ver\", \"update_urls\": [null, 3, \"x\"] }")]
    public void What_servers_say_of_themselves(string text, int version = 2)
    {
        Start(() => Offer(2, ["ui/new", Scripts]));
        Restart(() =>
        {
            Offer(3, names);
            var good = Encoding.UTF8.GetString(Server.Files["update.json"]).Trim(' ', '{', '}');
            text = text.Replace("GOOD", good).Replace("DIGITS", new string('1', 100_000)).Replace("NESTED", new string('[', 100_000));
            Server.Files["update.json"] = Encoding.UTF8.GetBytes(text);
        });
        Assert.Equal(version == 3 ? ["ui/old 3", "ui/new 3", Scripts + " 3"] : ["ui/old 1", "ui/new 2", Scripts + " 2"], Get(names));
    }

    [Theory]
    [InlineData("text/plain; charset=utf-16")]
    [InlineData("text/plain; charset=utf-7")]
    [InlineData("; charset=;=\"")]
    public void How_servers_say_it(string type)
    {
        Start(() => Offer(2, ["ui/new"]));
        Restart(() =>
        {
            Offer(3, ["ui/new"]);
            Server.Manners[""] = new Manner { Type = type };
        });
        Assert.StartsWith("ui/new ", Get("ui/new")[0]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("{}")]
    [InlineData("{ \"list\": [] }")]
    [InlineData("{ \"list\": { \"ui/new\": null } }")]
    [InlineData("{ \"list\": { MANIFEST } }")]
    [InlineData("{ \"list\": { \"ui/new\": [3, {}] } }")]
    [InlineData("{ \"list\": { \"ui/new\": NESTED } }")]
    [InlineData("{ \"list\": { \"ui/new\": [] } }")]
    [InlineData("{ \"list\": { \"ui/new\": [\"3\", \"x\", \"-5\", \"7\"], \"ui/NEW\": [\"99999999999999999999\", null, \"99999999999\", \"-1\"] } }")]
    [InlineData("{ \"list\": { \"ui/new\": [\"3\", \"\", \"2147483647\", \"7\"], \"ui/new/0\": [\"3\", \"\", \"2147483647\", \"7\"], \"a/luascript.zip\": [\"3\", \"\", \"9\", \"7\"] } }")]
    [InlineData("{ \"list\": { ENTRIES }, \"key2mark\": { \"allmarks\": null, \"a\": [null, \"b\"] }, \"mark2list\": { \"b\": [null], \"c\": null }, \"langkey2mark\": { \"a\": null }, \"langmark2list\": null }", 3)]
    [InlineData("{ \"list\": { \"ui/new\": [\"1\"], ENTRIES, ENTRIES } }", 3)]
    public void What_they_list(string text, int version = 2)
    {
        Start(() => Offer(2, ["ui/new", Scripts]));
        Restart(() =>
        {
            Offer(3, names);
            var good = Encoding.UTF8.GetString(Server.Files["resource/3/files2.txt"]);
            var from = good.IndexOf("\"list\":{", StringComparison.Ordinal) + 8;
            var manifest = BaseLoader.GetBundlePlatformFolder();
            text = text.Replace("ENTRIES", good[from..good.IndexOf('}', from)]).Replace("MANIFEST", $"\"{manifest}\": [\"{string.Join("\", \"", Listed.list![manifest])}\"]").Replace("NESTED", new string('[', 100_000));
            Server.Files["resource/3/files2.txt"] = Encoding.UTF8.GetBytes(text);
        });
        Assert.Equal(version == 3 ? ["ui/old 3", "ui/new 3", Scripts + " 3"] : ["ui/old 1", "ui/new 2", Scripts + " 2"], Get(names));
    }

    [Theory]
    [InlineData("zip-hang-a.zip")]
    [InlineData("zip-hang-b.zip")]
    [InlineData("zip-hang-c.zip")]
    public void Archives_that_have_no_end(string name)
    {
        Start(() => Offer(2, ["ui/new"]));
        Restart(() =>
        {
            Offer(3, ["ui/new"]);
            Announce(3, """, "use_file2_zip": "true" """);
            Server.Files["resource/3/files2.bytes"] = File.ReadAllBytes(Path.Combine(AppContext.BaseDirectory, "hostile", name));
            Server.Files.Remove("resource/3/files2.txt");
        });
        Assert.Equal(["ui/new 2"], Get("ui/new"));
    }

    [Theory]
    [MemberData(nameof(EndlessManners))]
    public void Servers_that_never_end(string path, Manner manner)
    {
        Start(() => Offer(2, ["ui/new"]));
        Play.WaitsForWork = false;
        var begun = Time.RealNow;
        Restart(() =>
        {
            Offer(3, ["ui/new"]);
            Server.Manners[path] = manner;
        });
        Assert.True(Time.RealNow - begun < 30, $"It holds the start for {Time.RealNow - begun} s.");
        Assert.Equal(["ui/new 2"], WaitFor("ui/new"));
    }

    public static IEnumerable<TheoryDataRow<string, Manner>> EndlessManners() =>
        from path in new[] { "update.json", "resource/3/files2.txt", "resource/3/ui/" }
        from manner in Enum.GetValues<Endless>().Select(static endless => new Manner { Endless = endless, StallAfter = endless == Endless.Nothing ? 5 : null }).Append(new Manner { Piece = 1, PauseMs = 3000 })
        select new TheoryDataRow<string, Manner>(path, manner);
}
