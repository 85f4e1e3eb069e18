using System.Numerics;
using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Shows hits, bangs and joy, one of each at a time.</summary>
public sealed class EffectMgr : BraskSceneSingleton<BraskGame, EffectMgr>
{
    public SceneObject hitEffect = null!;
    public SceneObject bloodEffect = null!;
    public SceneObject boomEffect = null!;
    public SceneObject successEffect = null!;

    public void ShowHitEffect(Vector3 position) => Show(hitEffect, position);

    public void ShowBloodEffect(Vector3 position) => Show(bloodEffect, position);

    public void ShowBoomEffect(Vector3 position) => Show(boomEffect, position);

    public void UpdateSuccessEffect(bool on) => successEffect.Active = on;

    private static void Show(SceneObject effect, Vector3 position)
    {
        effect.Active = false; // it plays whenever it is switched on
        effect.Transform.Position = position;
        effect.Active = true;
    }
}

public enum AudioType
{
    Boom,
    Pound,
    Win,
}

/// <summary>Plays one sound at a time.</summary>
[Needs(typeof(SoundSource))]
public sealed class AudioMgr : BraskSceneSingleton<BraskGame, AudioMgr>
{
    public SoundClip boom = null!;
    public SoundClip pound = null!;
    public SoundClip win = null!;

    public void PlaySound(AudioType type)
    {
        var source = Get<SoundSource>();
        source.Clip = type switch
        {
            AudioType.Boom => boom,
            AudioType.Pound => pound,
            _ => win,
        };
        source.Play();
    }
}
