using Engine;
using Engine.Tests;
using War.Script;

namespace Framework.Tests.Common;

public class SingletonTests : EngineTest
{
    [Fact]
    public void There_is_one_until_it_is_destroyed()
    {
        var placed = Scene.Create("Placed").Add<Clerk>();
        Assert.Same(placed, Clerk.Instance);

        Scene.Create("Second").Add<Clerk>().Object.DestroyNow();
        Assert.Same(placed, Clerk.InstanceThreadSafe);
        placed.Object.DestroyNow();
        Assert.Null(Clerk.Instance);

        Game.Reset();
        Assert.Equal(typeof(Clerk).FullName, Clerk.Instance!.Object.Name);
    }

    private sealed class Clerk : Singleton<Clerk>;
}
