using Engine;
using War.Script;

namespace War.Common;

/// <summary>Routines that go on while their object is hidden, where a component's own would end. They only end with it.</summary>
internal static class LastingRoutine
{
    public static Routine Start(Component owner, IEnumerator<Wait> steps)
    {
        Component? host = LuaEnvironment.GetInstance();
        return (host != null ? host : owner).StartRoutine(WhileThere(owner, steps));
    }

    private static IEnumerator<Wait> WhileThere(Component owner, IEnumerator<Wait> steps)
    {
        while (!owner.IsDestroyed && steps.MoveNext())
            yield return steps.Current;
    }
}
