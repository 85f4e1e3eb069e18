using Engine;
using Vesk.MiniGameBase;

namespace BlobArena;

/// <summary>The short sounds. The client plays the music, and the tunes for a win and a loss.</summary>
public sealed class SoundManager : OneInLevel<SoundManager>
{
    private const float AttractPause = 0.15f;
    private const float SeriesPause = 1;
    private const float Step = 0.06f;
    private const float Highest = 1.8f;

    public SoundClip mAttract = null!;
    public SoundClip mSwallow = null!;
    public SoundClip mCrown = null!;
    public SoundClip mCount = null!;
    public SoundClip mGo = null!;
    public SoundSource mAttractSource = null!;
    public SoundSource mOneShotSource = null!;

    private float lastAttractTime;

    /// <summary>Higher with each one in a row.</summary>
    public void PlayAttract()
    {
        var pause = Time.Now - lastAttractTime;
        if (pause < AttractPause)
            return;

        lastAttractTime = Time.Now;
        mAttractSource.Pitch = pause > SeriesPause ? 1 : Math.Min(mAttractSource.Pitch + Step, Highest);
        mAttractSource.PlayOneShot(mAttract);
    }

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
