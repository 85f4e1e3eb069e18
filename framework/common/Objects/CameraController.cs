using System.Numerics;
using Engine;
using War.Common;

namespace Controller;

/// <summary>Places, turns and glides the camera on which it is.</summary>
public sealed class CameraController : Component
{
    public Camera? m_Camera { get; private set; }

    /// <summary>The last glide; stop it to stay where the camera is.</summary>
    public Routine? m_MoveRoutine { get; private set; }

    /// <param name="z">0 keeps the distance.</param>
    public void SetPosition(float x, float y, float z) => Transform.Position = new Vector3(x, y, z == 0 ? Transform.Position.Z : z);

    public Vector2 GetPosition() => new(Transform.Position.X, Transform.Position.Y);

    /// <summary>In degrees.</summary>
    public void SetRotate(float x, float y, float z) => Transform.Angles = new Vector3(x, y, z);

    /// <summary>Ends the glide before, whose callback isn't called.</summary>
    /// <param name="fTime">Real seconds.</param>
    public void MoveTo(float x, float y, float fTime, Action? callBack)
    {
        m_MoveRoutine?.Stop();
        m_MoveRoutine = LastingRoutine.Start(this, Move(new Vector3(x, y, Transform.Position.Z), fTime, callBack));
    }

    public IEnumerator<Wait> Move(Vector3 pos, float fTime, Action? callBack) => Glide.To(Transform, pos, fTime, heights: null, callBack);

    protected override void OnCreate() => m_Camera = Find<Camera>();
}
