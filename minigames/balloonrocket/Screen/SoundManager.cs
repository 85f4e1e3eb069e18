using Engine;
using Vesk.MiniGameBase;

namespace BalloonRocket;

public sealed class SoundManager : OneInLevel<SoundManager>
{
    public SoundSource Source = null!;
    public SoundClip selectItem = null!;
    public SoundClip bindItem = null!;
    public SoundClip balloonExplode = null!;
    public SoundClip rocketExplode = null!;
    public SoundClip bombExplode = null!;
    public SoundClip levelEnd = null!;
    public SoundClip Missed = null!;
    public SoundClip Bumped = null!;
    public SoundClip Fallen = null!;
    public SoundClip Pressed = null!;
    public SoundClip Door = null!;
    public SoundClip Cheer = null!;

    private readonly Cooldown bumps = new();

    public void PlaySelectItem() => Play(selectItem);

    public void PlayBindEvent() => Play(bindItem);

    public void PlayBalloonExplode() => Play(balloonExplode);

    public void PlayRocketExplode() => Play(rocketExplode);

    public void PlayBombExplode() => Play(bombExplode);

    public void PlayLevelEnd() => Play(levelEnd);

    public void PlayMiss() => Play(Missed);

    public void PlayFall() => Play(Fallen);

    public void PlayPress() => Play(Pressed);

    public void PlayDoor() => Play(Door);

    public void PlayCheer() => Play(Cheer);

    public void PlayBump()
    {
        if (bumps.TryStart(0.25f))
            Play(Bumped);
    }

    private void Play(SoundClip clip) => Source.PlayOneShot(clip);
}
