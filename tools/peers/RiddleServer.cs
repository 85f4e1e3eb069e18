using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using System.Text.Json.Nodes;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

namespace Peers;

/// <summary>The server of the riddles as an app of their own: it tells where updates are, offers them, and takes reports.</summary>
public sealed class RiddleServer : IDisposable
{
    private readonly Listener listener;

    /// <param name="port">0 for any that is free.</param>
    public RiddleServer(int port = 0)
    {
        Files = new ResourceServer { Other = Find };
        listener = new Listener(port, null, (_, stream) => Serve(stream));
        Address = $"http://127.0.0.1:{listener.Port}/";
    }

    public string Address { get; }

    /// <summary>What the app should have, by names as "Release/DB/store.db".</summary>
    public Dictionary<string, byte[]> Updates { get; } = [];

    /// <summary>Where updates come from.</summary>
    public ResourceServer Files { get; }

    /// <summary>Another address for the same.</summary>
    public string Mirror { get; set; } = "";

    /// <summary>Which app they are for.</summary>
    public string Version { get; set; } = "1.0";

    /// <summary>Grows with each release of updates.</summary>
    public long Release { get; set; }

    /// <summary>Who signs the list of updates, if anybody does.</summary>
    public ECDsa? Developers { get; set; }

    /// <summary>What players are told about them.</summary>
    public string Notice { get; set; } = "";

    /// <summary>What apps have told of their players.</summary>
    public List<JsonObject> Reports { get; } = [];

    public void Dispose()
    {
        listener.Dispose();
        Files.Dispose();
    }

    /// <summary>Offers all files of a folder, as the release of when the newest was written.</summary>
    public void Offer(string folder)
    {
        foreach (var file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories))
        {
            Updates[Path.GetRelativePath(folder, file).Replace('\\', '/')] = File.ReadAllBytes(file);
            Release = Math.Max(Release, new DateTimeOffset(File.GetLastWriteTimeUtc(file)).ToUnixTimeSeconds());
        }
    }

    private async Task Serve(Stream stream)
    {
        var input = new BufferedStream(stream); // heads are read byte by byte
        while (await HttpCall.Read(input) is { } call)
        {
            var (status, answer) = Answer(call);
            var body = Encoding.UTF8.GetBytes(answer.ToJsonString());
            await stream.WriteAsync(Encoding.ASCII.GetBytes($"HTTP/1.1 {status}\r\nContent-Type: application/json\r\nContent-Length: {body.Length}\r\n\r\n"));
            await stream.WriteAsync(body);
        }
    }

    private (string Status, JsonObject Answer) Answer(HttpCall call)
    {
        if (call.Method != "POST" || Read(call.Body) is not { } question)
            return ("400 Bad Request", new JsonObject { ["code"] = 400 });

        switch (call.Path)
        {
            case "api/update" when question["gamekey"] != null:
                return ("200 OK", new JsonObject { ["code"] = 200, ["data"] = new JsonObject { ["update_url"] = Files.Address, ["update_url2"] = Mirror, ["force_update_url"] = Files.Address } });
            case "api/report/log" when Read(Encoding.UTF8.GetBytes($"{question["message"]}")) is { } report:
                lock (Reports)
                    Reports.Add(report);
                return ("200 OK", new JsonObject { ["code"] = 200 });
            default:
                return ("404 Not Found", new JsonObject { ["code"] = 404 });
        }
    }

    /// <summary>A body is JSON, as it is or enciphered.</summary>
    private static JsonObject? Read(byte[] body)
    {
        try
        {
            return JsonNode.Parse(body is [(byte)'{', ..] ? body : BodyCipher.Decipher(body)) as JsonObject;
        }
        catch (Exception error) when (error is JsonException or FormatException or CryptographicException)
        {
            return null;
        }
    }

    private byte[]? Find(string path) => path switch
    {
        "appinfo.json" => Write(new JsonObject { ["appVersion"] = Version, ["assetTotalHash"] = SumOf(Write(List())), ["updateNotice"] = Notice }),
        "assetinfo.json" => Write(List()),
        "assetinfo.sig" when Developers != null => Encoding.ASCII.GetBytes(Convert.ToBase64String(Developers.SignData(Write(List()), HashAlgorithmName.SHA256, DSASignatureFormat.Rfc3279DerSequence))),
        _ => Updates.GetValueOrDefault(path),
    };

    private JsonObject List() => new()
    {
        ["version"] = Release,
        ["allAssetBundles"] = Describe("ResAssetbundle/"),
        ["allLuaAsset"] = Describe("Lua/"),
        ["needReleaseAsset"] = Describe("Release/"),
    };

    private JsonArray Describe(string folder) =>
    [
        .. Updates.Where(file => file.Key.StartsWith(folder, StringComparison.Ordinal)).Select(static file =>
            new JsonObject { ["bundleName"] = file.Key, ["hash"] = SumOf(file.Value), ["fileSize"] = file.Value.Length }),
    ];

    private static string SumOf(byte[] bytes) => Convert.ToHexStringLower(SHA256.HashData(bytes));

    private static byte[] Write(JsonObject record) => Encoding.UTF8.GetBytes(record.ToJsonString());
}
