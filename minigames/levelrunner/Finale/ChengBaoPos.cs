using System.Numerics;
using Engine;

namespace LevelRunner;

/// <summary>The castle. Its doors open when the runner charges at the crowd.</summary>
public sealed class ChengBaoPos : Component
{
    private const float BehindCrowd = 7;

    public Transform leftDoor = null!;
    public Transform rightDoor = null!;
    public CameraView cameraViewSuccess = null!;

    /// <summary>Dust below the doors.</summary>
    public SceneObject particleLeft = null!;

    public SceneObject particleRight = null!;

    // For a win over a boss, who had gold.
    public SceneObject particleEndLeft = null!;
    public SceneObject particleEndRight = null!;

    // For any other win.
    public SceneObject particleEndLeftNormal = null!;
    public SceneObject particleEndRightNormal = null!;

    public void Build(float end) => Transform.Position = new Vector3(0, 0, end + BehindCrowd);

    public void CloseDoor() => Tweens.CallLater(0.7f, () =>
    {
        leftDoor.TurnLocalTo(new Vector3(0, -110, 0), 1);
        rightDoor.TurnLocalTo(new Vector3(0, 115, 0), 1);
        particleLeft.Active = particleRight.Active = true;
    }).For(this);

    public void Celebrate()
    {
        if (GameManagerLevelRunner.Instance.HasBoss)
            particleEndLeft.Active = particleEndRight.Active = true;
        else
            particleEndLeftNormal.Active = particleEndRightNormal.Active = true;
    }
}
