using System.Numerics;
using Engine;

namespace Diva;

/// <summary>Goes to and fro between two places, or two sizes, or both.</summary>
public sealed class CObjectPingPong : Component
{
    /// <summary>Seconds for one way.</summary>
    public float time = 1;

    /// <summary>How far it is on its way, from 0 to 1.</summary>
    public float TimeValue;

    /// <summary>Whether it grows and shrinks, and along which of its axes.</summary>
    public bool ScaleOnOff;
    public bool XScaleOnOff;
    public bool YScaleOnOff;
    public bool ZScaleOnOff;

    /// <summary>When that begins.</summary>
    public float ScaleStartTime;

    public bool PositionOnOff;

    /// <summary>When it begins to go.</summary>
    public float PositionStartTime;

    public Transform startPos = null!;
    public Transform endPos = null!;

    private float waited;
    private Vector3 startScale;
    private Body3D? body; // decoration has none

    protected override void OnStart()
    {
        body = Find<Body3D>();
        startScale = Transform.LocalScale;
        if (ScaleOnOff)
            ChangeScale(TimeValue);
        if (time <= 0)
            Log.Error("请输入正确的渐变时间");
    }

    protected override void OnFixedUpdate()
    {
        waited += Time.Step;
        if (time <= 0)
            return;

        if (ScaleOnOff && waited >= ScaleStartTime)
            ChangeScale(TimeValue = PartAt(waited - ScaleStartTime));
        if (PositionOnOff && waited >= PositionStartTime)
            MoveTo(Vector3.Lerp(startPos.Position, endPos.Position, TimeValue = PartAt(waited - PositionStartTime)));
    }

    private void MoveTo(Vector3 place)
    {
        if (body != null)
            body.MoveTo(place);
        else
            Transform.Position = place;
    }

    private float PartAt(float now)
    {
        var part = now / time % 2;
        return part < 1 ? part : 2 - part;
    }

    /// <summary>Its other axes are left to others, such as a wall's flash.</summary>
    private void ChangeScale(float part)
    {
        var now = Transform.LocalScale;
        Transform.LocalScale = new Vector3(XScaleOnOff ? startScale.X * part : now.X, YScaleOnOff ? startScale.Y * part : now.Y, ZScaleOnOff ? startScale.Z * part : now.Z);
    }
}

/// <summary>Turns all the time.</summary>
public sealed class CObjectRotate : Component
{
    // Degrees a second, about its own axes.
    public float m_fXRotateSpeed;
    public float m_fYRotateSpeed;
    public float m_fZRotateSpeed;

    private Body3D? body;

    protected override void OnStart() => body = Find<Body3D>();

    protected override void OnFixedUpdate()
    {
        var rotation = Transform.Rotation * Euler.ToRotation(new Vector3(m_fXRotateSpeed, m_fYRotateSpeed, m_fZRotateSpeed) * Time.Step);
        if (body != null)
            body.TurnTo(rotation);
        else
            Transform.Rotation = rotation;
    }
}
