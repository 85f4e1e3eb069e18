using War.Common;

namespace War.Battle;

/// <summary>The chance of a battle: the same seed always brings the same battle.</summary>
public sealed class BattleRandom
{
    public RandomCore core = new(0);
    public RandomCore.State state;

    public BattleRandom(int seed) => Initialize(seed);

    public void Initialize(int seed) => core.SetSeed((uint)seed);

    /// <summary>Keeps what comes next, for <see cref="LoadPlayState"/>.</summary>
    public void SavePlayState() => state = core.state;

    public void LoadPlayState() => core.state = state;

    /// <inheritdoc cref="War.Common.Random.RangedRandom(RandomCore, int, int)"/>
    public int Range(int min, int max) => War.Common.Random.RangedRandom(core, min, max);

    /// <inheritdoc cref="War.Common.Random.RangedRandom(RandomCore, float, float)"/>
    public float Range(float min, float max) => War.Common.Random.RangedRandom(core, min, max);

    /// <summary>For scripts that end what they have made; there is nothing to end.</summary>
    public void Dispose()
    {
    }
}
