using System.Numerics;
using Engine;
using Vesk;
using Vesk.MiniGameBase;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>Giants come up the street to a little town. A hail of corks topples them, or nobody is left there.</summary>
public sealed class FendrJuJiJuRenEnter : MiniGameEntry<FendrJuJiJuRenEnter>
{
    internal const int Debris = 15;

    private const float Gravity = 40; // the town is several times as large as life

    /// <summary>For hosts that set it on the entry itself; that of all games counts, too.</summary>
    public new float effectVolume = 1;

    /// <summary>Whether it is neither paused nor over.</summary>
    internal bool IsPlaying => State() == GAME_STATE.PLAYING;

    protected override float EffectLoudness => base.EffectLoudness * effectVolume;

    protected override IEnumerator<Wait> Build(int level)
    {
        var loading = Load<SceneObject>($"casualgame/fendrjujijuren/templates/levels/level{level}.template");
        yield return loading;

        Physics3D.Gravity = new Vector3(0, -Gravity, 0);
        Layers.Collisions3D[Debris, Debris] = false;
        CreateRoot(loading.Asset).Get<LevelEnter>().Init(level);
    }
}
