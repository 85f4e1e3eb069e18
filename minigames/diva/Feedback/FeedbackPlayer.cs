using Engine;

namespace Diva;

/// <summary>A part of what the player sees and feels when something has happened.</summary>
public abstract class Feedback : Component
{
    /// <summary>Only shakers with this number answer.</summary>
    public int Channel;

    /// <summary>Makes no two times alike: the least and the most of its strength.</summary>
    public float LeastIntensity = 1;
    public float MostIntensity = 1;

    /// <summary>Whether it goes on while the game's time stands still.</summary>
    public bool IsInRealTime;

    /// <summary>In seconds.</summary>
    public abstract float Duration { get; set; }

    public abstract void Play(float intensity, bool isForward);

    public abstract void Stop();

    protected float VaryIntensity(float intensity) => intensity * Chance.Range(LeastIntensity, MostIntensity);
}

/// <summary>Plays all feedbacks on its object together.</summary>
public sealed class FeedbackPlayer : Component
{
    private List<Feedback> feedbacks = [];

    /// <summary>Backwards, they end as they usually begin.</summary>
    public bool IsForward = true;

    public void Play(float intensity = 1)
    {
        foreach (var feedback in feedbacks)
            feedback.Play(intensity, IsForward);
    }

    public void Stop()
    {
        foreach (var feedback in feedbacks)
            feedback.Stop();
    }

    protected override void OnCreate() => feedbacks = FindAll<Feedback>();
}
