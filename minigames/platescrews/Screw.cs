using System.Numerics;
using Engine;

namespace PlateScrews;

/// <summary>A screw. Up to two plates hang from it.</summary>
public sealed class Screw : Component
{
    private const float TurnTime = 0.25f;

    public Image ScrewImg = null!;
    public Image HoldImg = null!;
    public Animator? ScrewAnim;
    public CircleCollider2D Collider = null!;
    public HingeJoint2D HingeJointA = null!;
    public HingeJoint2D HingeJointB = null!;

    private bool isUp;

    public bool IsUp => isUp;

    public void Up(bool isAnim, bool isAudio)
    {
        Show(up: true);
        Object.MoveToFront();
        Turn(HoldImg, new Vector3(0, -14, 0), 0);
    }

    public void Down(bool isAnim, bool isAudio) => Show(up: false);

    public void Init() => Show(up: false);

    public void DriveIn()
    {
        Show(up: false);
        Turn(ScrewImg, Vector3.Zero, 180);
    }

    public void DriveOut()
    {
        Show(up: false);
        Hold(HingeJointA, null);
        Hold(HingeJointB, null);
    }

    public void SetLayer(int layer) => Object.Layer = HingeJointA.Object.Layer = HingeJointB.Object.Layer = layer;

    /// <summary>Lets a plate hang from it as it lies, or lets go.</summary>
    internal static void Hold(HingeJoint2D joint, Plate? plate)
    {
        joint.ConnectedBody = plate != null ? plate.Body : null;
        joint.Enabled = plate != null;
    }

    /// <summary>Turns a picture into its place, from somewhat below or beside it.</summary>
    private static void Turn(Image picture, Vector3 from, float angle)
    {
        Tweens.Kill(picture, complete: true);
        var (mover, place, turn) = (picture.Transform, picture.Transform.LocalPosition, picture.Transform.LocalAngles);
        Tweens.Number(1, 0, TurnTime, left =>
        {
            mover.LocalPosition = place + (from * left);
            mover.LocalAngles = turn + new Vector3(0, 0, angle * left);
        }).Ease(Ease.OutQuad).For(picture).Id(picture);
    }

    private void Show(bool up)
    {
        isUp = up;
        ScrewImg.Object.Active = !up;
        HoldImg.Object.Active = up;
    }
}
