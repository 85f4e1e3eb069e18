using Engine;

namespace Vesk.MiniGameBase;

/// <summary>Builds a level, step by step, and ends with it. Meanwhile, effects are as loud as the host wants them in the game.</summary>
internal sealed class LevelRunner : Component
{
    private MixerGroup? effects;
    private MiniGameEntry game = null!;

    public static LevelRunner Create(MiniGameEntry game)
    {
        var runner = Scene.Create(game.GetType().Name).Add<LevelRunner>();
        Scene.Keep(runner.Object);
        runner.game = game;
        runner.OnUpdate();
        return runner;
    }

    protected override void OnUpdate()
    {
        effects ??= MixerGroups.Effects;
        effects?.Loudness = game.EffectLoudness;
    }

    protected override void OnDestroy() => effects?.Loudness = 1;
}
