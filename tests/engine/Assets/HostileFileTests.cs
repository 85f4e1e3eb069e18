namespace Engine.Tests;

/// <summary>Files that once ended the game, held it up or filled the memory. What they should have been is missing now, and nothing else.</summary>
public sealed class HostileFileTests : EngineTest
{
    private static readonly string folder = Path.Combine(AppContext.BaseDirectory, "hostile");

    public static TheoryData<string> Attacks => [.. Directory.GetFiles(folder).Select(static file => Path.GetFileName(file)).Order()];

    [Theory]
    [MemberData(nameof(Attacks))]
    public void They_cost_little(string file)
    {
        Assets.Folder = folder;
        Play.RunFrames();
        var (busy, used) = (Environment.CpuUsage.TotalTime, GC.GetTotalAllocatedBytes());

        if (file.EndsWith(".template"))
        {
            Scene.Create(Assets.Get<SceneObject>(file));
        }
        else
        {
            Assert.True((file.EndsWith(".bundle") ? Bundle.Open(Path.Combine(folder, file)) : Assets.Find(file, typeof(EngineObject))) == null);
            Assert.Single(Play.Errors);
        }

        Play.RunFrames(30);

        Assert.InRange((Environment.CpuUsage.TotalTime - busy).TotalSeconds, 0, 2);
        Assert.InRange(GC.GetTotalAllocatedBytes() - used, 0, 500 << 20);
    }
}
