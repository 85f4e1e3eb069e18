using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace MiniGames.Tests.AppFramework;

/// <summary>The framework without a game. What it writes is in a folder that goes with the test.</summary>
public abstract class FrameworkTest : IDisposable
{
    protected FrameworkTest()
    {
        Folders.Package = Path.Combine(Folders.Persistent, "package");
        ResourceLoad.InitResourceLoad();
    }

    protected PlayedGame Play { get; } = new();

    protected static string Updates => Directory.CreateDirectory(ResourceLoad.GetUpdateResPath()).FullName;

    public virtual void Dispose()
    {
        Play.Dispose();
        GC.SuppressFinalize(this);
    }

    protected void RunUntil(Func<bool> condition)
    {
        for (var frame = 0; frame < 600 && !condition(); frame++)
            Play.RunFrames();
        Assert.True(condition());
    }
}
