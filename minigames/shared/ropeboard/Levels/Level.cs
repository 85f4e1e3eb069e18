using System.Numerics;

namespace RopeBoard;

// The file of a level. Its names are those of the fields, in this order.

public sealed class Level
{
    public List<LevelRope> _levelRope = [];

    /// <summary>How many of the list are built; likewise for the places.</summary>
    public int _numberOfRope;
    public int _numberOfPlugPlace;
    public List<LevelPlugPlace> _levelPlugPlace = [];
    public int _numberOfSteps = 5;
    public LevelHanger? _levelHanger;
    public LevelLock? _levelLock;
}

public sealed class LevelRope
{
    public int ID;
    public ActorState actorState = new();
    public int colorID;

    /// <summary>The place that holds its plug.</summary>
    public int pluggerID;
    public RopeLock ropeLock = new();

    /// <summary>How often it may be moved before its bomb goes off; -1 without a bomb.</summary>
    public int explosionCountdown = -1;
    public Vector3 pos;
}

public sealed class LevelPlugPlace
{
    public int colorID;
    public int ID;
    public Vector3 pos;
}

public sealed class LevelHanger
{
    public int ID;
    public Vector3 pos;
}

public sealed class LevelLock
{
    /// <summary>The rope with the key.</summary>
    public int ID;

    /// <summary>At (0, 0, 0) there is no lock.</summary>
    public Vector3 pos;
}

/// <summary>How a rope lies and moves, particle by particle, seen from its solver.</summary>
public sealed class ActorState
{
    public List<Vector3> positions = [];
    public List<Vector3> velocities = [];
    public List<Quaternion> orientations = [];
    public List<Vector3> angularVelocities = [];
}

public sealed class RopeLock
{
    public bool isLocking;

    /// <summary>The ropes that this one's key unlocks.</summary>
    public List<int> indexs = [];
}
