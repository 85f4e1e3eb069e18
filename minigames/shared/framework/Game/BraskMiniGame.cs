using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>
/// The entry through which the host opens a game of this framework. Its template holds the game's main object with its
/// <see cref="BraskGameEntry{TGame}"/>; what the game tells by onWin and onFail is the level's result.
/// </summary>
public abstract class BraskMiniGame<TEntry, TGame> : MiniGameEntry<TEntry>
    where TEntry : BraskMiniGame<TEntry, TGame>, new()
    where TGame : BraskGame<TGame>
{
    private float? scale; // of time, before the pause

    /// <summary>The path of the template.</summary>
    protected abstract string Root { get; }

    /// <summary>Whether the level can be played; asked in each frame until it can.</summary>
    protected virtual bool IsReady => BraskGame<TGame>.IsInited;

    protected override float EffectLoudness => base.EffectLoudness * BraskSfxMgr<TGame>.effectVolume;

    protected override IEnumerator<Wait> Build(int level)
    {
        scale = null;
        var root = Load<SceneObject>(Root);
        yield return root;

        var game = CreateRoot(root.Asset).Get<TGame>(In.Children);
        game.levelIndex = level;
        game.onWin = Success;
        game.onFail = Fail;
        yield return Wait.Until(() => IsReady);
    }

    protected override void OnPause() => (scale, Time.Scale) = (Time.Scale, 0);

    protected override void OnResume() => (Time.Scale, scale) = (scale ?? Time.Scale, null);
}
