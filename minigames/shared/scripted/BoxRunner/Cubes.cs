using System.Numerics;
using Engine;

// The tiles of the brick runner's road. Its player asks them what to do.

/// <summary>A wall that grows when the player runs into it.</summary>
public sealed class CubeWall : Component
{
    private Animation ani = null!;

    public void Play() => ani.Play("CubeAppear");

    protected override void OnCreate() => ani = Object.Get<Animation>();

    protected override void OnDisable() => ani.Stop();
}

/// <summary>Takes the player elsewhere.</summary>
public sealed class CubeTeleport : Component
{
    /// <summary>Where to, seen from the parent.</summary>
    public Vector3 target;

    public Vector3 GetGlobalPos() => Object.Parent!.Transform.Position + target;
}

/// <summary>A hole, and whether a brick has filled it.</summary>
public sealed class CubeHoleNEW : Component
{
    [NotStored]
    public bool isHave;

    public void Reset() => isHave = false;

    protected override void OnStart()
    {
        if (Object.Children.Count > 0)
            Object.Children[0].Active = false;
    }
}

/// <summary>Sends the player in a direction.</summary>
public sealed class CubeArrow : Component
{
    public int dir;
}

/// <summary>Turns the player.</summary>
public sealed class CubeCorner : Component
{
    public int dir;
}

public sealed class CubeStop : Component
{
    public int dir;
}

/// <summary>Where the player comes back to life.</summary>
public sealed class CubeDanger : Component
{
    public Vector3 revivePos;

    public Vector3 GetRevivePos() => revivePos;
}
