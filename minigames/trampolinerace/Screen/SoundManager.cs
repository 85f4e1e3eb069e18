using Engine;
using Vesk.MiniGameBase;

namespace TrampolineRace;

public sealed class SoundManager : OneInLevel<SoundManager>
{
    private const float FarVolume = 0.35f;

    public SoundSource mOneShotSource = null!;
    public SoundClip mFail = null!;
    public SoundClip mWin = null!;
    public SoundClip mBall_rim = null!;
    public SoundClip mBall_post = null!;
    public SoundClip mBall_bouncing = null!;
    public SoundClip mBall_goal = null!;
    public SoundClip mTrampoline = null!;
    public SoundClip mBox_hit = null!;
    public SoundClip mTNT_explode = null!;
    public SoundClip mGlass_crack = null!;
    public SoundClip mGlass_break = null!;
    public SoundClip Thrown = null!;
    public SoundClip Flown = null!;

    public void PlayBall_Rim() => Play(mBall_rim);

    public void PlayBall_Post() => Play(mBall_post);

    public void PlayBall_bouncing() => Play(mBall_bouncing);

    public void PlayBox_hit() => Play(mBox_hit);

    public void PlayBall_goal() => Play(mBall_goal);

    public void PlayTrampoline() => Play(mTrampoline);

    public void PlayTNT_explode() => Play(mTNT_explode);

    public void PlayGlass_crack() => Play(mGlass_crack);

    public void PlayGlass_break() => Play(mGlass_break);

    public void PlayWin() => Play(mWin);

    public void PlayLose() => Play(mFail);

    /// <param name="isFar">It is the rival's.</param>
    public void PlayThrow(bool isFar) => Play(Thrown, isFar ? FarVolume : 1);

    public void PlayFly(bool isFar) => Play(Flown, isFar ? FarVolume : 1);

    private void Play(SoundClip clip, float volume = 1) => mOneShotSource.PlayOneShot(clip, volume);
}
