using System.Numerics;
using Engine;

namespace BalloonRocket;

/// <summary>A tube of air that takes men and tools along.</summary>
public sealed class SuckScript : Component
{
    private const float Strength = 100;

    /// <summary>Where one comes in.</summary>
    public Transform collider = null!;

    /// <summary>Where one comes out.</summary>
    public Transform endcollider = null!;

    private readonly List<Body3D> mList = [];
    private Vector3 mVector3;

    protected override void OnStart() => mVector3 = Vector3.Normalize(endcollider.Position - collider.Position) * Strength;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Body == null || other.Body.Object.Tag is not (GameTag.Player or GameTag.Tool) || mList.Contains(other.Body))
            return;

        other.Body.GravityScale = 0;
        mList.Add(other.Body);
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (other.Body != null && mList.Contains(other.Body) && (other.Body.Object.Tag == GameTag.Player || other.Body.Transform.Position.Y > collider.Position.Y))
            LetGo(other.Body);
    }

    protected override void OnFixedUpdate()
    {
        for (var i = mList.Count - 1; i >= 0; i--)
            if (mList[i] == null)
                mList.RemoveAt(i);
            else
                mList[i].AddForce(mVector3);
    }

    private void LetGo(Body3D body)
    {
        body.GravityScale = 1;
        mList.Remove(body);
    }
}

/// <summary>Blows at all that comes into it.</summary>
public sealed class WindScript : Component
{
    private const float Strength = 25;

    public Transform startPoint = null!;
    public Transform endPoint = null!;

    private readonly List<Body3D> mList = [];
    private Vector3 subVector;

    protected override void OnStart() => subVector = Vector3.Normalize(endPoint.Position - startPoint.Position) * Strength;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Body != null && !mList.Contains(other.Body))
            mList.Add(other.Body);
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (other.Body != null)
            mList.Remove(other.Body);
    }

    protected override void OnFixedUpdate()
    {
        for (var i = mList.Count - 1; i >= 0; i--)
            if (mList[i] == null)
                mList.RemoveAt(i);
            else
                mList[i].AddForce(subVector);
    }
}

/// <summary>Bursts what touches it.</summary>
public sealed class NailScript : Component
{
    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Body == null || other.Body.Object.Tag != GameTag.Tool)
            return;

        var tool = other.Body.Find<ToolScript>();
        if (tool != null)
            tool.PlayDestroyEffect();
        else
            other.Body.Object.Destroy();
    }
}
