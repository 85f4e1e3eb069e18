namespace Engine;

/// <summary>
/// Pictures that follow one another, as the intro of a game: the image on its object shows them, the sound source there plays
/// along, and captions follow its clock. It may also be nothing but that clock.
/// </summary>
public sealed class Film : Component
{
    private bool hasAudience; // those who follow it may wake after it

    public List<Sprite> Pictures = [];
    public float PicturesPerSecond = 12;

    /// <summary>The seconds that it takes; if that is 0, those of its pictures.</summary>
    public float Length;
    public bool Loop;
    public bool PlaysOnEnable = true;

    /// <summary>Whenever it is played from its beginning. Tells the film.</summary>
    public Event<Film> Started = new();

    /// <summary>Tells the film, and why it can't be played.</summary>
    public Event<Film, string> Failed = new();

    public bool IsPlaying { get; private set; }

    /// <summary>The seconds since its beginning.</summary>
    public double Clock { get; private set; }

    private double WholeLength => Length > 0 ? Length : Pictures.Count / Math.Max(PicturesPerSecond, 0.001);

    /// <summary>Begins, or goes on after a pause.</summary>
    public void Play()
    {
        if (WholeLength <= 0)
        {
            Failed.Raise(this, "The film has neither pictures nor a length.");
            return;
        }

        if (Clock >= WholeLength)
            Clock = 0;
        IsPlaying = true;
        TellSound(static sound => sound.Play());
        Show();
        if (Clock == 0)
            Started.Raise(this);
    }

    public void Pause()
    {
        IsPlaying = false;
        TellSound(static sound => sound.Pause());
    }

    /// <summary>Ends it; it begins anew the next time.</summary>
    public void Stop()
    {
        IsPlaying = false;
        Clock = 0;
        TellSound(static sound => sound.Stop());
    }

    protected internal override void OnEnable()
    {
        if (PlaysOnEnable && hasAudience)
            Play();
    }

    protected internal override void OnStart()
    {
        hasAudience = true;
        OnEnable();
    }

    protected internal override void OnDisable() => Stop();

    protected internal override void OnUpdate()
    {
        if (!IsPlaying)
            return;

        Clock += Time.Step;
        if (Clock < WholeLength)
        {
            Show();
        }
        else if (Loop)
        {
            Clock = 0;
            Play();
        }
        else
        {
            IsPlaying = false;
        }
    }

    private void TellSound(Action<SoundSource> call)
    {
        var sound = Find<SoundSource>();
        if (sound != null)
            call(sound);
    }

    private void Show()
    {
        var image = Find<Image>();
        if (image != null && Pictures.Count > 0)
            image.Sprite = Pictures[Math.Min((int)(Clock * PicturesPerSecond), Pictures.Count - 1)];
    }
}
