using Engine;

namespace Framework.Tests;

/// <summary>Scripts that once ended the client or held it up. Now everybody else goes on.</summary>
public sealed class HostileTests : HostTest
{
    private static readonly string folder = Path.Combine(AppContext.BaseDirectory, "hostile");

    public static TheoryData<string> Attacks => [.. Directory.GetFiles(folder, "*.lua").Select(static file => Path.GetFileNameWithoutExtension(file)).Order()];

    [Theory]
    [MemberData(nameof(Attacks))]
    public void Others_go_on(string script)
    {
        Scene.Create(Template("""
            { "children": [
                { "tag": "MainCamera", "Camera": { "Orthographic": false } },
                { "name": "Ball", "SphereCollider3D": {}, "Body3D": {}, "SoundListener": {} },
                { "Canvas": {}, "GraphicRaycaster": {}, "children": [{ "Image": {} }] },
            ] }
            """));
        Play.RunFrames();
        var ball = Scene.Get<Body3D>().Transform;
        var height = ball.Position.Y;
        var (busy, used) = (Environment.CpuUsage.TotalTime, GC.GetTotalAllocatedBytes());

        WriteScript(script, File.ReadAllText(Path.Combine(folder, script + ".lua")));
        Begin($"""
            frames = 0
            require '{script}'
            local update = Update
            function Update() frames = frames + 1 if update then update() end end
            """);
        Play.Record(1.5f);

        Assert.InRange((double)Get("frames + 0.0")!, 80, 100);
        Assert.InRange(ball.Position.Y, height - 30, height - 8);
        Assert.InRange((Environment.CpuUsage.TotalTime - busy).TotalSeconds, 0, 3); // alone 2, but others share the caches
        Assert.InRange(GC.GetTotalAllocatedBytes() - used, 0, 500 << 20);
    }
}
