using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>
/// A stick to walk with. Further up, beyond its base, the player runs; who stays there until the progress is full can let
/// go and runs on, until the next touch.
/// </summary>
public sealed class Joystick : Component, IPointerDown, IPointerUp, IBeginDrag, IDrag, IEndDrag
{
    private Vector3 m_OriginalPos; // in the world
    private Vector2 m_DrageOffset; // of length 1, or nothing

    /// <summary>The steps of the direction.</summary>
    public float sensitive = 0.15f;

    public BeginMoveEvent m_OnBeginMove = new();

    /// <summary>Tells the movement of the finger in inches.</summary>
    public MoveEvent m_OnMove = new();
    public EndMoveEvent m_OnEndMove = new();

    /// <summary>Each tells the direction, in every frame.</summary>
    public WalkEvent m_OnWalk = new();
    public RunEvent m_OnRun = new();

    /// <summary>For scripts to raise.</summary>
    public FireEvent m_onFire = new();

    /// <summary>The base, in which the player walks.</summary>
    public Image walkImage = null!;
    public Image thumbImage = null!;

    /// <summary>Fills while the player is about to run on.</summary>
    public Image? progressImage;

    /// <summary>The seconds until it is full.</summary>
    public float lockTime = 1;
    public bool lockSupport = true;

    [NotStored]
    public float m_LockedTime;

    /// <summary>How far from straight up one may be for that, in degrees.</summary>
    public float angleToShowLock = 60;

    /// <summary>Where simulated drags begin; the base, if it isn't named.</summary>
    public UiRect? parentTransform;

    /// <summary>A factor for simulated drags.</summary>
    public float speed = 5;

    /// <summary>How far the thumb can go, as parts of the base's width.</summary>
    public float walkRadiusBase = 0.5f;
    public float runRadiusBase = 1;

    [NotStored]
    public float m_WalkRadius = 10;

    [NotStored]
    public float m_RunRadius = 20;

    /// <summary>How far it can go now.</summary>
    [NotStored]
    public float m_Radius;

    [NotStored]
    public UiRect m_WalkTransform = null!;

    [NotStored]
    public UiRect m_ThumbTransform = null!;

    [NotStored]
    public bool m_Lock;

    [NotStored]
    public bool m_IsDrag;

    public BeginMoveEvent onBeginMove { get => m_OnBeginMove; set => m_OnBeginMove = value; }

    public MoveEvent onDrag { get => m_OnMove; set => m_OnMove = value; }

    public EndMoveEvent onEndMove { get => m_OnEndMove; set => m_OnEndMove = value; }

    public WalkEvent onWalk { get => m_OnWalk; set => m_OnWalk = value; }

    public RunEvent onRun { get => m_OnRun; set => m_OnRun = value; }

    public FireEvent onFireEvent { get => m_onFire; set => m_onFire = value; }

    private bool IsThumbInside => IsOverUiRect(m_ThumbTransform.Position, m_WalkTransform);

    public void OnPointerDown(PointerEvent pointer)
    {
    }

    public void OnBeginDrag(PointerEvent pointer) => OnBeginDragEvent();

    public void OnDrag(PointerEvent pointer) =>
        OnDragEvent(pointer.Delta, Fingers.PlaceFor(m_ThumbTransform, pointer.PressPosition), Fingers.PlaceFor(m_ThumbTransform, pointer.Position));

    public void OnEndDrag(PointerEvent pointer) => OnEndDragEvent();

    /// <summary>Ends a run that goes on without a finger.</summary>
    public void OnPointerUp(PointerEvent pointer)
    {
        if (!m_Lock)
            return;

        m_ThumbTransform.LocalPosition = Vector3.Zero;
        m_Lock = false;
        OnEndDragEvent();
    }

    public bool IsOverUiRect(Vector3 pos, UiRect uiRect)
    {
        var local = uiRect.PointToLocal(pos);
        return uiRect.Rect.Contains(new Vector2(local.X, local.Y));
    }

    public void ForceEnd()
    {
        m_Lock = false;
        Rest();
        m_OnEndMove.Raise();
    }

    /// <summary>Ends only a run that goes on without a finger.</summary>
    public void ForceEndDragEvent()
    {
        if (!m_Lock)
            return;

        m_LockedTime = 0;
        m_OnEndMove.Raise();
        Rest();
        m_Lock = false;
    }

    public void SimulateDragBegin() => OnBeginDragEvent();

    public void SimulateDragEnd() => ForceEndDragEvent();

    /// <summary>Puts the thumb somewhere, as if a finger had done it.</summary>
    public void SimulateDrag(float x, float y, float delta)
    {
        var way = new Vector2(x, y) * delta * speed;
        var start = new Vector2(m_OriginalPos.X, m_OriginalPos.Y);
        OnDragEvent(way, start, start + way);
    }

    protected override void OnStart()
    {
        (m_WalkTransform, m_ThumbTransform) = (walkImage.UiRect, thumbImage.UiRect);
        (m_WalkRadius, m_RunRadius) = (walkRadiusBase * m_WalkTransform.Size.X, runRadiusBase * m_WalkTransform.Size.X);
        m_OriginalPos = (parentTransform != null ? parentTransform : m_WalkTransform).Position;
        m_Radius = m_WalkRadius;
    }

    protected override void OnUpdate()
    {
        var thumb = m_ThumbTransform.LocalPosition;
        var angle = Math.Abs(MathF.Atan2(thumb.X, thumb.Y)) * 180 / MathF.PI;
        var isInLockZone = lockSupport && thumb.Y > 0 && angle < angleToShowLock;
        var isInside = IsThumbInside;

        m_Radius = isInLockZone ? m_RunRadius : m_WalkRadius;
        m_LockedTime = isInLockZone && !isInside ? m_LockedTime + Time.Step : 0;
        if (progressImage != null)
            progressImage.FillAmount = lockTime > 0 ? m_LockedTime / lockTime : m_LockedTime > 0 ? 1 : 0;

        if (m_IsDrag && isInside)
            m_OnWalk.Raise(m_DrageOffset);
        else if (m_IsDrag)
            m_OnRun.Raise(m_DrageOffset);
    }

    private void OnBeginDragEvent()
    {
        m_OnBeginMove.Raise();
        m_IsDrag = true;
    }

    private void OnDragEvent(Vector2 delta, Vector2 startPos, Vector2 nowPos)
    {
        m_OnMove.Raise(delta / Screen.Density);
        var way = nowPos - startPos;
        if (way.Length() > m_Radius)
            way = Vector2.Normalize(way) * m_Radius;
        m_ThumbTransform.LocalPosition = new Vector3(way, 0);

        // Near the middle there is no direction; further out, one of a few.
        var strength = m_WalkRadius > 0 ? Math.Min(way.Length() / m_WalkRadius, 1) : 1;
        var steps = way == Vector2.Zero ? way : Vector2.Normalize(way) * strength / sensitive;
        steps = new Vector2(MathF.Truncate(steps.X), MathF.Truncate(steps.Y));
        m_DrageOffset = steps == Vector2.Zero ? steps : Vector2.Normalize(steps);
    }

    private void OnEndDragEvent()
    {
        if (lockSupport && progressImage != null && progressImage.FillAmount > 0.99f && !IsThumbInside)
        {
            m_Lock = true;
            return;
        }

        Rest();
        m_OnEndMove.Raise();
    }

    private void Rest()
    {
        (m_LockedTime, m_IsDrag, m_DrageOffset) = (0, false, Vector2.Zero);
        m_ThumbTransform.LocalPosition = Vector3.Zero;
    }

    public sealed class BeginMoveEvent : Event;

    public sealed class MoveEvent : Event<Vector2>;

    public sealed class EndMoveEvent : Event;

    public sealed class WalkEvent : Event<Vector2>;

    public sealed class RunEvent : Event<Vector2>;

    public sealed class FireEvent : Event;
}
