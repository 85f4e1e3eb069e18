using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Engine;
using Engine.Tests;
using Pack.Solids;
using Pack.Sounds;

namespace Pack.Tests;

/// <summary>Looks through all that the client plays.</summary>
public sealed partial class ContentTests : EngineTest
{
    /// <summary>From this folder's program to the project's content.</summary>
    private static readonly string content = Path.Combine(AppContext.BaseDirectory, "../../../../../../content");

    private readonly string result = Directory.CreateTempSubdirectory("pack-test").FullName;

    public override void Dispose()
    {
        Directory.Delete(result, recursive: true);
        base.Dispose();
    }

    [Fact]
    public void Everything_packs_the_kit_opens_and_no_sound_clips_clicks_or_stands_out()
    {
        var packer = new Packer(result, content);
        packer.Run();
        Assert.Empty(packer.Errors);

        Assets.Folder = result;
        Assert.All(Packed("*.template"), file => Assets.Get<SceneObject>(Path.GetRelativePath(result, file)));
        Assert.Empty(Play.Errors);
        Assert.All(Packed("*.wav"), file => AssertSound(File.ReadAllBytes(file)));
        AssertCrowdIsCheap();
    }

    /// <summary>Two hundred people who fill the picture.</summary>
    private void AssertCrowdIsCheap()
    {
        for (var i = 0; i < 200; i++)
            Scene.Create(Assets.Get<SceneObject>($"common/people/crowd-{(i % 10) + 1}.template"), new((i % 14) - 6.5f, 0, i / 14), default);
        var camera = Scene.Create("Camera").Add<Camera>();
        (camera.OrthographicSize, camera.Transform.Position, camera.Transform.Angles) = (13, new(0, 20, -15), new(45, 0, 0));
        DrawCounts.IsOn = true;
        Play.RunFrames(2);

        Assert.InRange(DrawCounts.Vertices, 100_000, 320_000);
        Assert.InRange(DrawCounts.Calls, 20, 150);
    }

    [Fact]
    public void Pictures_have_the_colours_of_the_palette()
    {
        var palette = ColorsOf(Path.Combine(content, "common/palette.json")).ToHashSet();

        Assert.All(
            Directory.GetFiles(content, "*.svg", SearchOption.AllDirectories),
            file => Assert.Subset(palette, ColorsOf(file).ToHashSet()));
    }

    // Small graphics chips, and computers without one, pay for each triangle.
    [Fact]
    public void Solids_have_few_triangles()
    {
        var folders = new Folders(result, [content]);
        Assert.All(Directory.GetFiles(content, "*.solid", SearchOption.AllDirectories), file =>
        {
            var path = Path.GetRelativePath(content, file);
            var solid = new SolidBuilder(new Job(path, [path], static _ => { }, folders)).Build();
            Assert.True(Triangles(solid) <= MostTriangles(path, solid.Name), $"{path} has {Triangles(solid)} triangles.");
        });
    }

    private static int MostTriangles(string path, string solid) => solid switch
    {
        _ when path.StartsWith("casualgame/wexoshadowtrick/", StringComparison.Ordinal) => 13000, // a single toy fills the picture
        "crate" => 1000,
        "house" => 2200,
        "building" or "block-house" => 5200, // of many loose blocks
        "bath" => 5400, // a whole place
        "boss" => 6200,
        _ => 3700,
    };

    private static int Triangles(Part part) => ((part.Mesh.Triangles.Count + part.Mesh.Glass.Count) / 3) + part.Parts.Sum(Triangles);

    private string[] Packed(string pattern)
    {
        var files = Directory.GetFiles(Path.Combine(result, "common"), pattern, SearchOption.AllDirectories);
        Assert.NotEmpty(files);
        return files;
    }

    private static IEnumerable<string> ColorsOf(string file) =>
        HexColor().Matches(File.ReadAllText(file)).Select(match => match.Value.ToUpperInvariant());

    [GeneratedRegex("#[0-9A-Fa-f]{6}")]
    private static partial Regex HexColor();

    private static void AssertSound(byte[] file)
    {
        var channels = BitConverter.ToInt16(file, 22);
        var whole = BitConverter.ToInt16(file, 20) == 1
            ? MemoryMarshal.Cast<byte, short>(file.AsSpan(44))
            : FourBits.Decode(file.AsSpan(60), channels, FourBits.Block).AsSpan(0, BitConverter.ToInt32(file, 48) * channels);
        var samples = whole.ToArray().Select(sample => sample / 32768f).ToArray();
        var sound = new Audio([.. Enumerable.Range(0, channels).Select(channel => samples.Where((_, i) => i % channels == channel).ToArray())], loops: false);

        Assert.InRange(Loudness.TruePeak(sound), -20, -1);
        Assert.InRange(Loudness.Loudest(sound), -27, -13);
        Assert.All(sound.Channels, channel => Assert.InRange(channel.Average(), -0.001, 0.001));
        Assert.All(sound.Channels, channel => Assert.InRange(MathF.Abs(channel[0] - channel[^1]), 0, LargestStep(channel)));
    }

    private static float LargestStep(float[] channel) => channel.Zip(channel.Skip(1), (a, b) => MathF.Abs(a - b)).Max();
}
