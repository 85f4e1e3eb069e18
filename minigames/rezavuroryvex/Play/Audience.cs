using Engine;

namespace RezaVuRorYVEX;

/// <summary>Those who watch the play. Everybody knows "idle", "cheer" and "sad".</summary>
public sealed class Audience : Component
{
    public SoundClip Oh = null!;

    public void Watch() => Play("idle");

    public void Cheer() => Play("cheer");

    public void Sigh()
    {
        Play("sad");
        Get<SoundSource>().PlayOneShot(Oh);
    }

    private void Play(string clip)
    {
        foreach (var person in FindAll<Animation>(In.Children))
        {
            person.Play(clip);
            person.Time = Chance.Range(0f, 1f); // nobody is in step
        }
    }
}
