using System.Numerics;
using Engine;

namespace Diva;

/// <summary>Goes to and fro between two places.</summary>
public sealed class CObjectPingPong : Component
{
    /// <summary>Seconds for one way.</summary>
    public float time = 1;

    /// <summary>When it begins.</summary>
    public float PositionStartTime;

    public Transform startPos = null!;
    public Transform endPos = null!;

    private float waited;

    protected override void OnFixedUpdate()
    {
        waited += Time.Step;
        if (time <= 0 || waited < PositionStartTime)
            return;

        var part = (waited - PositionStartTime) / time % 2;
        Get<Body3D>().MoveTo(Vector3.Lerp(startPos.Position, endPos.Position, part < 1 ? part : 2 - part));
    }
}

/// <summary>Turns all the time.</summary>
public sealed class CObjectRotate : Component
{
    /// <summary>Degrees a second.</summary>
    public float m_fYRotateSpeed;

    protected override void OnFixedUpdate() =>
        Get<Body3D>().TurnTo(Quaternion.CreateFromAxisAngle(Vector3.UnitY, m_fYRotateSpeed * Time.Step * MathF.PI / 180) * Transform.Rotation);
}
