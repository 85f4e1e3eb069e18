/*
 * Measures two things against a server in this process: downloading 2001 files with BundleBatch
 * beside curl, and looking through 10,000 installed files. The downloads alternate for five
 * rounds, then LookThrough runs. The exit code is 0 only if both medians keep their promise. The
 * local functions share server and offered, and Offer resets the static lists of
 * AssetBundleManager, so it has to run before each download or check.
 */
using System.Diagnostics;
using Engine;
using Peers;
using War.Base;

// The speeds that updates promise: downloads against curl, and how long it takes to look through what is here.
const int smallFiles = 2000;
const int smallLength = 20_000;
const int largeLength = 200_000_000;
const int connections = 5;
const int installed = 10_000;
const int rounds = 5;
const double promisedRatio = 1.5;
const double promisedSeconds = 1;

var console = Console.Out;
Console.SetOut(TextWriter.Null);
using var server = new ResourceServer();
// A fixed seed gives the same contents on each run.
var random = new Random(1);
// Runs one past the small files: index 2000 is the large one.
for (var i = 0; i <= smallFiles; i++)
{
    var content = new byte[i < smallFiles ? smallLength : largeLength];
    random.NextBytes(content);
    server.Files[$"resource/1/{i}"] = content;
}

// Drops the folder from the key, so resource/1/7 is listed as 7, with its length and checksum as
// text.
var offered = new hashCheck { list = server.Files.ToDictionary(static file => file.Key["resource/1/".Length..], static file => (string?[])["1", "", $"{file.Value.Length}", $"{Crc32.Of(file.Value)}"]) };
var (our, their, ratios) = (new List<double>(), new List<double>(), new List<double>());
for (var round = 0; round < rounds; round++)
{
    our.Add(DownloadOurs());
    their.Add(DownloadWithCurl());
    // Compares within a round, so that a slow spell of the machine tends to hit both sides.
    ratios.Add(our[^1] / their[^1]);
}

var checking = LookThrough();
// The output was silenced for the runs and must be back before the results are written.
Console.SetOut(console);
Console.WriteLine($"{smallFiles} small bundles and one of 200 MB: {Median(our):F2} s, curl with {connections} connections: {Median(their):F2} s, ratio {Median(ratios):F2} (promised: at most {promisedRatio})");
Console.WriteLine($"{installed} installed files looked through: {Median(checking):F2} s (promised: under {promisedSeconds} s)");
return Median(ratios) <= promisedRatio && Median(checking) < promisedSeconds ? 0 : 1;

double DownloadOurs()
{
    using var game = new PlayedGame { WaitsForWork = false };
    Offer(offered);
    var begun = Stopwatch.GetTimestamp();
    var batch = BundleBatch.Begin("")!;
    while (!batch.IsOver)
    {
        game.RunFrames();
        Thread.Sleep(1);
    }

    return Stopwatch.GetElapsedTime(begun).TotalSeconds;
}

double DownloadWithCurl()
{
    var folder = Directory.CreateTempSubdirectory("curl").FullName;
    // Gives each file a folder of its own, which curl creates. The list is written before the
    // clock starts.
    File.WriteAllLines(folder + "/list", offered.list!.Keys.Select(name => $"url = \"{server.Address}resource/1/{name}\"\noutput = \"{folder}/{name}/__data\""));
    var begun = Stopwatch.GetTimestamp();
    using (var curl = Process.Start("curl", ["-s", "--no-progress-meter", "--create-dirs", "--parallel", "--parallel-max", $"{connections}", "-K", folder + "/list"]))
        curl.WaitForExit();
    var time = Stopwatch.GetElapsedTime(begun).TotalSeconds;
    Directory.Delete(folder, recursive: true);
    return time;
}

List<double> LookThrough()
{
    using var game = new PlayedGame();
    var content = server.Files["resource/1/0"];
    // All names share the entry of file 0, so its content, written to each path below, fits them
    // all in length and checksum.
    var list = new hashCheck { list = Enumerable.Range(0, installed).ToDictionary(static number => $"folder/{number}", _ => offered.list!["0"]) };
    Offer(list);
    foreach (var name in list.list!.Keys)
    {
        var path = BgDownloadFileMgr.GetNewCachingDataPath(name);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllBytes(path, content);
    }

    var times = new List<double>();
    for (var round = 0; round < rounds; round++)
    {
        Offer(list); // nothing is noted yet
        var begun = Stopwatch.GetTimestamp();
        BgDownloadFileMgr.CheckSum();
        game.RunFrames();
        times.Add(Stopwatch.GetElapsedTime(begun).TotalSeconds);
        // The time counts only if the check left no file to fetch.
        if (AssetBundleManager.GetDiffList(false) is not [])
            throw new InvalidOperationException("Not all files were found.");
    }

    return times;
}

// Empties the caching side as well, so that a round doesn't profit from what an earlier one noted.
void Offer(hashCheck list)
{
    AssetBundleManager.hashRemote = list;
    AssetBundleManager.hashCaching = new hashCheck { list = [] };
    AssetBundleManager.InitHashCheck();
    AssetBundleManager.InitResUrls(server.Address + "resource/$file_ver/", null);
}

// Of five values this is the third; of an even count, the upper of the middle two. An empty list
// throws.
static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);
