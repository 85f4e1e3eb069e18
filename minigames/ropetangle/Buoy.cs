using System.Numerics;
using Engine;
using RopeBoard;

namespace RopeTangleMiniGame;

/// <summary>Bears the moves that are left, and bobs at each.</summary>
public sealed class Buoy : Component
{
    protected override void OnStart() => RopeTangleGame.instance.Moved += _ => Transform.PunchRotation(new Vector3(0, 0, 14), 0.8f, 4);
}
