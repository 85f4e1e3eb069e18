using System.Numerics;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>How everything says "no" that can't be used now: it shakes its head, with a soft wooden sound.</summary>
public static class Refusal
{
    private const float Duration = 0.35f;
    private const string Sound = "common/sounds/wrong-place.wav";

    /// <summary>Lets an object say "no". As long as it does, further calls change nothing.</summary>
    /// <param name="reach">How far it moves, in its parent's units; if not told, a twelfth of the usual canvas or a bit of the world.</param>
    public static void Show(SceneObject refused, float? reach = null)
    {
        if (Tweens.IsRunning(refused))
            return;

        var way = reach ?? (refused.Transform is UiRect ? 14 : 0.12f);
        refused.Transform.PunchPosition(new Vector3(way, 0, 0), Duration, swings: 5).Ease(Ease.OutQuad).For(refused).InRealTime(); // time may stand still, as in a shop
        LoadMgr.Instance.Loader?.Invoke(Sound, Play);
    }

    private static void Play(EngineObject? sound)
    {
        if (sound is not SoundClip clip || Now.Heard == Time.Frame) // who refuses together is heard as one
            return;

        Now.Heard = Time.Frame;
        var player = Scene.Create("No").Add<SoundSource>();
        player.Group = MixerGroups.Effects;
        player.PlayOneShot(clip);
        player.Object.Destroy(clip.Length);
    }

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public int Heard = -1; // in which frame
    }
}
