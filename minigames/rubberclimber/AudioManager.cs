using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>The sounds of the level, by the names of its children.</summary>
public sealed class AudioManager : OneInLevel<AudioManager>
{
    private readonly Dictionary<string, SoundSource> acDict = [];
    private SoundSource stretch = null!;

    /// <param name="ifBreak">Whether it begins anew if it is being heard.</param>
    public void PlayEffectAC(string clip, bool ifBreak = false)
    {
        if (GameManager.Instance.gaming && (ifBreak || !acDict[clip].IsPlaying))
            acDict[clip].Play();
    }

    public void StopEffectAC(string clip) => acDict[clip].Stop();

    /// <summary>The rubber creaks, the louder and higher, the nearer it is to tearing.</summary>
    internal void PlayStretch(float strength)
    {
        if (strength <= 0)
        {
            if (stretch.IsPlaying)
                stretch.Stop();
            return;
        }

        stretch.Volume = MathF.Min(strength, 1) * 0.7f;
        stretch.Pitch = 0.8f + (MathF.Min(strength, 1) * 0.7f);
        if (!stretch.IsPlaying)
            stretch.Play();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        foreach (var child in Object.Children)
            acDict.Add(child.Name, child.Get<SoundSource>());
        stretch = acDict["Stretch"];
    }
}

/// <summary>The effects of the level, by the names of its children, which are switched off.</summary>
public sealed class FXManager : OneInLevel<FXManager>
{
    public void PlayFX(string name, Vector3 pos, float destroyTime)
    {
        var copy = Scene.Create(Object.GetChild(name), Object);
        copy.Transform.Position = pos;
        copy.Active = true;
        copy.Destroy(destroyTime);
    }
}
