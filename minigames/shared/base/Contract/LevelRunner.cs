using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Builds a level, step by step, and ends with it.</summary>
internal sealed class LevelRunner : Component
{
    public static LevelRunner Create(string game)
    {
        var runner = Scene.Create(game);
        Scene.Keep(runner);
        return runner.Add<LevelRunner>();
    }
}
