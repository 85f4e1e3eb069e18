using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>The pole on which the rope's end has to hang. Let go near it, the end goes there by itself.</summary>
public sealed class Pole : Component
{
    private const float Near = 0.1f;
    private const float RiseTime = 0.35f;

    /// <summary>Whether it comes up only when all lamps shine.</summary>
    public bool isHasLightProp;

    /// <summary>The rope's end.</summary>
    public Transform m_dragObj = null!;

    public PlayerRope m_playerRope = null!;

    /// <summary>Shows how near the end has to come.</summary>
    public Transform m_circleObj = null!;

    public SceneObject m_attachFx = null!;
    public float m_triggerRadius = 0.8f;
    public float m_moveAttachSpeed = 6;
    public float m_circleMinScale = 0.1f;
    public float m_circleMaxScale = 1;
    public float m_circleScaleTime = 0.3f;

    /// <summary>How deep it sinks.</summary>
    public float Depth = 1.6f;

    private float startY;
    private bool isRise = true;
    private bool m_isInside;
    private bool wasHeld;

    /// <summary>Comes up, or sinks.</summary>
    public void MoveY(bool isUp)
    {
        if (isUp == isRise)
            return;

        isRise = isUp;
        Tweens.Kill(Transform);
        Transform.MoveLocalYTo(isUp ? startY : startY - Depth, RiseTime);
    }

    public void SetAttachComplete()
    {
        Transform.PunchScale(new Vector3(0.2f), 0.5f, 3);
        m_attachFx.Active = true;
        m_circleObj.Object.Active = false;
    }

    protected override void OnStart()
    {
        startY = Transform.LocalPosition.Y;
        m_circleObj.LocalScale = new Vector3(m_circleMinScale);
        if (isHasLightProp)
            MoveY(isUp: false);
    }

    /// <summary>Nobody has let go of the rope here: it goes back.</summary>
    protected override void OnTouchCancel() => wasHeld = false;

    protected override void OnFixedUpdate()
    {
        var game = GameMgr.Instance;
        if (!game.IsCanDrag || game.IsAttach)
            return;

        var way = (Transform.Position - m_dragObj.Position) with { Z = 0 };
        SetInside(isRise && way.Length() < m_triggerRadius);
        m_playerRope.IsInside = m_isInside && !m_playerRope.IsClickDown && (wasHeld || m_playerRope.IsInside);
        wasHeld = m_playerRope.IsClickDown;
        if (!m_playerRope.IsInside)
            return;

        var step = m_moveAttachSpeed * Time.Step;
        m_dragObj.Position += way.Length() > step ? Vector3.Normalize(way) * step : way;
        game.IsAttach = way.Length() < Near;
    }

    private void SetInside(bool isInside)
    {
        if (m_isInside == isInside)
            return;

        m_isInside = isInside;
        CircleScaling(isBigger: isInside);
    }

    private void CircleScaling(bool isBigger)
    {
        Tweens.Kill(m_circleObj);
        m_circleObj.ScaleTo(isBigger ? m_circleMaxScale : m_circleMinScale, m_circleScaleTime);
    }
}
