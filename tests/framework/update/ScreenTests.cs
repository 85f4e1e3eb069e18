using Engine;
using Engine.Tests;

namespace Framework.Tests;

public sealed class ScreenTests : EngineTest
{
    [Theory]
    [InlineData(0, "China")]
    [InlineData(1, "World")]
    [InlineData(-1, "China")] // nobody knows
    [InlineData(null, "World")] // nobody can be asked
    public void The_loading_screen_suits_the_region(int? scope, string shown)
    {
        LoadPrevewer.GetAreaScope = () => scope ?? throw new IOException("No network.");
        var screens = Scene.Create("Screens");
        Scene.Create("China", screens);
        Scene.Create("World", screens);
        screens.Add<LoadPrevewer>();
        Play.RunFrames(3);
        Assert.Equal(shown, Assert.Single(screens.Children, static screen => screen.Active).Name);
    }
}
