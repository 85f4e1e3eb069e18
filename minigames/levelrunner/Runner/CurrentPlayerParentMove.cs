using System.Numerics;
using Engine;

namespace LevelRunner;

/// <summary>Carries the runner along the track.</summary>
public sealed class CurrentPlayerParentMove : Component
{
    /// <summary>Units a second.</summary>
    [NotStored] public float speed;

    protected override void OnUpdate() => Transform.Position += new Vector3(0, 0, speed * Time.Step);
}
