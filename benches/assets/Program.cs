/*
 * Writes a 64 MB bundle of noise in encrypted form, then in each round times the loader's way from
 * file to opened bundle and .NET's decryption of the same bytes in memory. The median of the
 * rounds' ratios decides the exit code.
 */
using System.Diagnostics;
using System.Security.Cryptography;
using System.Text;
using Engine;
using War.Base;

// Reading and opening an encrypted bundle, against nothing but its decryption by .NET.
const int length = 64 << 20;
const int rounds = 21;
const double promised = 0.7;

using var played = new PlayedGame();
var path = Path.Combine(Folders.Temporary, "luascript.zip");
var noise = new byte[length];
new Random(1).NextBytes(noise);
var bundle = new BundleWriter();
bundle.Add("noise.bin", noise);
var plain = bundle.ToBytes();
var crc = Crc32.Of(plain);
var key = Encoding.UTF8.GetBytes(BundleCipher.Key);
// The first 16 bytes of the key also serve as the initialization vector.
var start = key[..16];
var stored = BundleCipher.Encrypt(plain, "luascript");
File.WriteAllBytes(path, stored);
var worker = new EncryptResourceWorker(0);

var ratios = new List<double>();
var (our, their) = (new List<double>(), new List<double>());
for (var round = 0; round < rounds; round++)
{
    our.Add(Measure(OpenOurs));
    their.Add(Measure(DecryptAlone));
    // Above 1, ours is the faster; 0.7 lets it take 1 / 0.7, about 1.43 times as long.
    ratios.Add(their[^1] / our[^1]);
}

Console.WriteLine($"an encrypted bundle of 64 MB, read and opened: {Median(our):F0} ms, .NET's decryption alone: {Median(their):F0} ms, ratio {Median(ratios):F2} (promised: at least {promised})");
return Median(ratios) >= promised ? 0 : 1;

void OpenOurs()
{
    var node = new EncryptResourceLoader("luascript", path, true, false);
    worker.RequestLoad(node);
    // The request brings no result by itself; node.bytes is read only after isDone.
    while (!node.isDone)
        Thread.Yield();
    Bundle.Open(node.bytes!, crc)!.Unload(withAssets: true);
}

// As fast as .NET can: the bytes are in memory, and the array for the result is its only cost.
void DecryptAlone()
{
    using var aes = Aes.Create();
    aes.Key = key;
    aes.DecryptCbc(stored, start, PaddingMode.None);
}

static double Measure(Action action)
{
    // Before the clock starts, so that the large arrays of the former action aren't collected at
    // this one's cost.
    GC.Collect();
    var begin = Stopwatch.GetTimestamp();
    action();
    return Stopwatch.GetElapsedTime(begin).TotalMilliseconds;
}

static double Median(List<double> values) => values.Order().ElementAt(values.Count / 2);
