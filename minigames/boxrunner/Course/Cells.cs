using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>Turns the runner who slides into it: 0 sends him left or back, 1 right or back, 2 left or forward, 3 right or forward.</summary>
public sealed class CubeCorner : Component
{
    public int dir;

    public int Turn(int direction) => dir switch
    {
        0 => direction == 2 ? 0 : 3,
        1 => direction == 2 ? 1 : 3,
        2 => direction == 1 ? 2 : 0,
        _ => direction == 0 ? 2 : 1,
    };
}

/// <summary>Sends the runner on in a direction.</summary>
public sealed class CubeArrow : Component
{
    public int dir;
}

/// <summary>Hurts.</summary>
public sealed class CubeDanger : Component;

/// <summary>One of two; who arrives at one comes out of the other.</summary>
public sealed class CubeTeleport : Component
{
    /// <summary>Where the other one is, seen from the section.</summary>
    public Vector3 target;

    public Vector3 GetGlobalPos() => Object.Parent!.Transform.Position + target;
}

/// <summary>A gap that takes one brick.</summary>
public sealed class CubeHoleNEW : Component
{
    public bool isHave;

    public void Reset() => isHave = false;
}

/// <summary>Gives a little when the runner bumps into it.</summary>
public sealed class CubeWall : Component
{
    private const float Time = 0.25f;

    public void Play()
    {
        if (!Tweens.IsRunning(Object))
            Transform.PunchScale(new Vector3(0.08f, -0.14f, 0.08f), Time, swings: 3).Id(Object);
    }
}

/// <summary>Goes gently up and down on the water.</summary>
public sealed class Floats : Component
{
    private const float Height = 0.07f;

    private float level;
    private float late;

    protected override void OnStart()
    {
        level = Transform.LocalPosition.Y;
        late = Transform.Position.X + Transform.Position.Z;
    }

    protected override void OnUpdate()
    {
        var place = Transform.LocalPosition;
        Transform.LocalPosition = place with { Y = level + (Height * MathF.Sin((1.6f * Engine.Time.Now) + late)) };
    }
}
