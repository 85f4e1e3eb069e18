using Engine;
using Pirell.Comp;
using Pirell.Pool;

namespace MiniGames.Tests.BoxRunner;

public sealed class PoolTests : IDisposable
{
    private readonly PlayedGame play = new();

    public void Dispose() => play.Dispose();

    [Fact]
    public void Units_work_rest_and_work_again()
    {
        var pool = Singletons.Get<Pool_Comp>("Pool_Coins")!;
        var (first, second) = (pool.takeUnit<Unit>()!, pool.takeUnit<Unit>()!);
        Assert.Equal(("Unit_0", "Unit_1", 1, pool.m_work), (first.Object.Name, second.Object.Name, second.Phases, second.Object.Parent));

        first.restore();
        first.restore();
        Assert.Equal((Pool_Type.Idle, false), (first.state().InPool, first.Object.ActiveInScene));
        Assert.Same(first, pool.takeUnit<Unit>());
        Assert.Equal((2, 2, 0), (pool.getList<Unit>().m_createdNum, pool.getList<Unit>().m_workList.Count, pool.getList<Unit>().m_idleList.Count));

        pool.Object.DestroyNow(); // by somebody else
        Assert.NotSame(pool, Singletons.Get<Pool_Comp>("Pool_Coins"));
        Singletons.Clear();
        Singletons.Clear();
        Assert.Null(Scene.Find("Pool_Coins"));
    }

    private sealed class Unit : Pooled_BehaviorUnit
    {
        public int Phases;

        protected override void OnInitSecond() => Phases++;
    }
}
