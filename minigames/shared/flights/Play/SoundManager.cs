using Engine;
using Vesk.MiniGameBase;

namespace Flights;

/// <summary>The game's voices, and its music if it has any of its own.</summary>
public sealed class SoundManager : OneInLevel<SoundManager>
{
    private const float DamagePause = 3; // nobody complains more often
    private const float UsualVolume = 0.7f;
    private const float UsualFade = 0.5f;

    public SoundSource mOneShotSource = null!;
    public SoundClip? mVictory;
    public SoundClip? mDamage;
    public SoundClip? mDead;
    public SoundClip? Sorrow;

    /// <summary>For men, if they have voices of their own.</summary>
    public SoundClip? mDamageMale;
    public SoundClip? mDeadMale;

    public SoundSource? mBGMSource;
    public SoundClip? mBGM;

    private float mLastDamageTime = float.NegativeInfinity;
    private SoundClip? mLastBGMClip;

    public void PlayVictory() => Play(mVictory);

    public void PlayDamage(ERoleType roleType)
    {
        if (Time.RealNow - mLastDamageTime <= DamagePause)
            return;

        mLastDamageTime = Time.RealNow;
        Play(IsMale(roleType) && mDamageMale != null ? mDamageMale : mDamage);
    }

    public void PlayDead(ERoleType roleType) => Play(IsMale(roleType) && mDeadMale != null ? mDeadMale : mDead);

    public void PlaySorrow() => Play(Sorrow);

    public void PlayGameMusic()
    {
        if (mBGM != null)
            PlayBGMusic(mBGM, UsualVolume, UsualFade, UsualFade);
    }

    /// <summary>Changes the music, unless it is the one that was asked for last.</summary>
    public void PlayBGMusic(SoundClip clip, float maxvo, float fadeouttime, float fadeintime)
    {
        if (clip == mLastBGMClip || mBGMSource == null)
            return;

        mLastBGMClip = clip;
        if (mBGMSource.IsPlaying)
            Fade(0, fadeouttime).OnComplete(() => Begin(clip, maxvo, fadeintime));
        else
            Begin(clip, maxvo, fadeintime);
    }

    /// <summary>Makes the music softer; if hardly anything is left of it, it ends.</summary>
    public void StopBGM(float _fadeTime, float targetvolume)
    {
        mLastBGMClip = null;
        if (mBGMSource != null && mBGMSource.IsPlaying)
            Fade(targetvolume, _fadeTime).OnComplete(() => StopIfSoft(targetvolume));
    }

    public void ExitStopBGM()
    {
        if (mBGMSource == null)
            return;

        Tweens.Kill(mBGMSource);
        mBGMSource.Volume = 0;
        mBGMSource.Stop();
    }

    private static bool IsMale(ERoleType type) => type is ERoleType.Male or ERoleType.SwimMale or ERoleType.SuitMale;

    private void Play(SoundClip? clip)
    {
        if (clip != null)
            mOneShotSource.PlayOneShot(clip);
    }

    private void Begin(SoundClip clip, float volume, float seconds)
    {
        (mBGMSource!.Clip, mBGMSource.Loop, mBGMSource.Volume) = (clip, true, 0);
        mBGMSource.Play();
        Fade(volume, seconds);
    }

    private Tween Fade(float volume, float seconds)
    {
        var source = mBGMSource!;
        Tweens.Kill(source);
        return Tweens.To(source, () => source.Volume, value => source.Volume = value, volume, seconds).Ease(Ease.Linear);
    }

    private void StopIfSoft(float volume)
    {
        if (volume <= 0.1f)
            mBGMSource!.Stop();
    }
}
