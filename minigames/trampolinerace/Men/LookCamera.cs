using Engine;

namespace TrampolineRace;

/// <summary>Keeps a text turned as the camera is, whatever its man does.</summary>
[Order(10)] // when the camera has moved
public sealed class LookCamera : Component
{
    public Transform target = null!;

    protected override void OnLateUpdate() => Transform.Rotation = target.Rotation;
}
