using System.Numerics;
using Engine;

/// <summary>Follows the boxer, and turns about him with the pointer.</summary>
public sealed class CameraController : Component
{
    private const float LookPerPixel = 0.05f;

    public Transform ragdollRoot = null!;
    public float distance = 10;
    public float smoothness = 0.15f;
    public bool rotateCamera = true;
    public float rotateSpeed = 5;
    public float minAngle = -45;
    public float maxAngle = -10;

    /// <summary>The main camera, if nobody says otherwise before the start.</summary>
    public Camera? cam;

    private float currentX;
    private float currentY;
    private Vector3 offset;

    protected override void OnStart()
    {
        if (cam == null)
            cam = Camera.Main;
        offset = cam!.Transform.Position;
    }

    protected override void OnUpdate()
    {
        currentX += Input.PointerDelta.X * LookPerPixel * rotateSpeed;
        currentY = Math.Clamp(currentY + (Input.PointerDelta.Y * LookPerPixel * rotateSpeed), minAngle, maxAngle);
    }

    protected override void OnFixedUpdate()
    {
        var eye = cam!.Transform;
        var root = ragdollRoot.Position;
        var part = Math.Clamp(smoothness, 0, 1);
        if (rotateCamera)
        {
            var goal = root + Vector3.Transform(new Vector3(0, 0, -distance), Euler.ToRotation(new Vector3(-currentY, currentX, 0)));
            eye.Position = Vector3.Lerp(eye.Position, goal, part);
            eye.LookAt(root);
            return;
        }

        var look = Euler.Look(root - eye.Position, Vector3.UnitY);
        eye.Position = Vector3.Lerp(eye.Position, root + offset, part);
        eye.Rotation = Quaternion.Slerp(eye.Rotation, look, part);
    }
}

public sealed class SlowTimeSwitch : Component
{
    public void Slowmo(bool on) => Time.Scale = on ? 0.25f : 1;
}
