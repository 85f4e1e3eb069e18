using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>A segment of the worm. Any of them can be the head, so all have a face.</summary>
public sealed class WormPart : GridNode
{
    private const float RevertTime = 0.1f;
    private const int FaceOnTop = 1; // the layer of faces that it makes now and then

    /// <summary>What is seen of it: it moves after the segment, and turns with the worm.</summary>
    public Transform rotator = null!;

    public SpriteRenderer render = null!;

    /// <summary>Lets the head bump into what is in its way.</summary>
    public Animator hitWallAnim = null!;

    // The face. The object above the first eye holds all that other faces have painted on.
    public Animator anim = null!;
    public Animator mouthAnim = null!;
    public SpriteRenderer eye1 = null!;
    public SpriteRenderer eye2 = null!;
    public SpriteRenderer ear1 = null!;
    public SpriteRenderer ear2 = null!;
    public SpriteRenderer mouth = null!;

    [NotStored]
    public EWormPart eType;

    [NotStored]
    public ENear eNear1;

    [NotStored]
    public ENear eNear2;

    /// <summary>The piece that it shows.</summary>
    [NotStored]
    public WormPartSkin? skin;

    /// <summary>Whether the mouth is open, since there is food nearby.</summary>
    [NotStored]
    public bool hasingFood;

    private VisualMove? visible;

    private VisualMove Visible => visible ??= new VisualMove(this, rotator);

    public void RenderMoveTo(Vector3 point, float delay, float duration) => Visible.Start(point, delay, duration);

    public void RenderMoveTo(Vector3 point, Ease ease, float delay, float duration) => Visible.Start(point, delay, duration, ease);

    public void KillCo() => Visible.Stop();

    /// <summary>Is there at once.</summary>
    internal void StepTo(Vector3 point)
    {
        KillCo();
        Transform.Position = point with { Z = 0 };
        rotator.Position = Transform.Position;
    }

    public void HeadPlayCannotMoveAnim(Cell direction)
    {
        var way = direction.ToWorld();
        var state = IsSame(way, rotator.Right) ? "forward" : IsSame(way, rotator.Up) ? "up" : IsSame(way, -rotator.Up) ? "down" : "idle";
        hitWallAnim.Play($"doge_hitwall_{state}", time: 0);
    }

    public void UpdateState(WormPart? previous, WormPart? next, EWormPart type) => (eType, eNear1, eNear2) = (type, SideOf(previous), SideOf(next));

    public void UpdateRender(WormPartSkin? piece)
    {
        skin = piece;
        if (piece == null)
            return; // it keeps the last one

        render.Sprite = piece.sprite;
        render.Transform.LocalPosition = new Vector3(piece.offset, 0);
        rotator.LocalAngles = new Vector3(0, 0, piece.angle);
        rotator.LocalScale = new Vector3(piece.flip ? -1 : 1, 1, 1);

        // The head turns its neck, but never stands on its ears.
        render.Transform.LocalAngles = new Vector3(0, 0, eType == EWormPart.Head ? -piece.angle : 0);
    }

    public void SetOrder(int order) => Get<SortingGroup>().SortingOrder = order;

    public void UpdateAnims(AnimatorController? face, AnimatorController? mouth)
    {
        ShowFace(eType == EWormPart.Head);
        if (eType == EWormPart.Head)
        {
            anim.Enabled = mouthAnim.Enabled = true;
            anim.Controller = face;
            mouthAnim.Controller = mouth;
        }

        PlayIn(anim, eType == EWormPart.Head ? "doge_face_idle" : "doge_face_not");
        if (eType != EWormPart.Head)
            PlayIn(mouthAnim, "dog_mouth_default");
    }

    public void StopAnim()
    {
        anim.Controller = null;
        PlayIn(mouthAnim, "dog_mouth_default");
        ShowFace(false);
    }

    /// <summary>Opens the mouth when food comes near.</summary>
    public void HeadPlayMouthAnim()
    {
        var isNear = Array.Exists(Cell.Directions, direction => Grid.Find(gridIndex + direction) is Food);
        if (isNear && hasingFood)
            return;

        PlayIn(mouthAnim, isNear ? "dog_mouth_open" : hasingFood ? "dog_mouth_close" : "dog_mouth_default");
        hasingFood = isNear;
    }

    public void HeadPlayYawnAnim()
    {
        anim.Play("yawn", FaceOnTop, time: 0);
        if (!hasingFood)
            mouthAnim.Play("dog_mouth_yawn", time: 0);
    }

    public void HeadStopYawnAnim()
    {
        if (anim.Controller != null)
            anim.Play("awake", FaceOnTop);
        HeadPlayMouthAnim();
    }

    public void ShowEyes(bool shown) => eye1.Object.Parent!.Active = shown;

    protected override void StopMoving() => KillCo();

    protected override void GoBackTo(Cell cell) => RenderMoveTo(cell.ToWorld(), 0, RevertTime);

    protected override void Vanish()
    {
        base.Vanish();
        Get<Worm>(In.Parents).partList.Remove(this);
    }

    private static bool IsSame(Vector3 a, Vector3 b) => Vector3.DistanceSquared(a, b) < 1e-6f;

    private static void PlayIn(Animator animator, string state)
    {
        if (animator.Controller != null)
            animator.Play(state);
    }

    private ENear SideOf(WormPart? other)
    {
        if (other == null)
            return ENear.None;

        var way = other.gridIndex - gridIndex;
        return way == Cell.Up ? ENear.Up
            : way == Cell.Down ? ENear.Down
            : way == Cell.Left ? ENear.Left
            : way == Cell.Right ? ENear.Right
            : ENear.Error;
    }

    private void ShowFace(bool shown) => ear1.Enabled = ear2.Enabled = eye1.Enabled = eye2.Enabled = mouth.Enabled = shown;
}
