using Engine;
using Vesk.MiniGameBase;

namespace BlobArena;

/// <summary>The short sounds. The client plays the music, and the tunes for a win and a loss.</summary>
public sealed class SoundManager : OneInLevel<SoundManager>
{
    public SoundClip mAttract = null!;
    public SoundClip mSwallow = null!;
    public SoundClip mCrown = null!;
    public SoundClip mCount = null!;
    public SoundClip mGo = null!;
    public SoundSource mAttractSource = null!;
    public SoundSource mOneShotSource = null!;

    private readonly RisingTone attractTone = new(step: 0.06f, highest: 1.8f, seriesPause: 1, shortestPause: 0.15f);

    public void PlayAttract() => attractTone.Play(mAttractSource, mAttract);

    /// <param name="isNear">Whether the player has to do with it.</param>
    public void PlaySwallow(bool isNear) => mOneShotSource.PlayOneShot(mSwallow, isNear ? 1 : 0.25f);

    public void PlayCrown() => mOneShotSource.PlayOneShot(mCrown);

    public void PlayCount() => mOneShotSource.PlayOneShot(mCount);

    public void PlayGo() => mOneShotSource.PlayOneShot(mGo);
}

/// <summary>Stands beside the animation of the count-down, which calls it for each number.</summary>
public sealed class CountSounds : Component
{
    public void OnCount() => SoundManager.Instance.PlayCount();
}
