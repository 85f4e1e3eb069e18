using Engine;

namespace CartScribble;

/// <summary>An effect of several parts, which is switched on and off as one: by others, or by itself after a while.</summary>
public sealed class FXUtils : Component
{
    private float autoEnableTimer;
    private float autoDestroyTimer;

    /// <summary>Only there while it plays.</summary>
    public List<SceneObject> sceneObjects = [];

    /// <summary>They let no more particles out when it stops.</summary>
    public List<ParticleSystem> particleSystems = [];
    public bool isPlaying = true;
    public bool enableAutoEnable;
    public float autoEnableTime;
    public bool enableAutoDestroy;
    public float autoDestroyTime;

    /// <summary>How long what is in the air still has, when it has stopped by itself.</summary>
    public float autoDestroyDelay;

    public bool IsPlaying
    {
        get => isPlaying;
        set
        {
            if (isPlaying == value)
                return;

            isPlaying = value;
            Apply();
        }
    }

    protected override void OnCreate() => Apply();

    protected override void OnUpdate()
    {
        if (enableAutoEnable && autoEnableTime > 0 && Reaches(ref autoEnableTimer, autoEnableTime))
            IsPlaying = true;
        if (!enableAutoDestroy || autoDestroyTime <= 0 || !Reaches(ref autoDestroyTimer, autoDestroyTime))
            return;

        IsPlaying = false;
        Object.Destroy(autoDestroyDelay);
    }

    private static bool Reaches(ref float timer, float time)
    {
        var before = timer;
        timer += Time.Step;
        return before < time && timer >= time;
    }

    private void Apply()
    {
        foreach (var part in sceneObjects)
            part.Active = isPlaying;
        foreach (var system in particleSystems)
        {
            if (isPlaying)
                system.Play();
            else
                system.Stop();
        }
    }
}
