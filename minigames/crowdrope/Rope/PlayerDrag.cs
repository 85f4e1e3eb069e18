using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>Lets the finger lead the end of the rope.</summary>
public sealed class PlayerDrag : Component
{
    private const float Lowest = 0.3f;
    private const float Back = -0.5f;

    /// <summary>The rope's end. Its controller keeps it out of the logs.</summary>
    public CharacterController m_targetObj = null!;

    public PlayerRope m_playerRope = null!;

    /// <summary>The seconds before the player can begin.</summary>
    public float m_delayCanDragTime = 0.3f;

    /// <summary>Units a second.</summary>
    public float m_lerpSpeed = 8;

    private float time;
    private bool isClickProp;

    /// <summary>Whether a finger leads the end.</summary>
    public bool isCanMove { get; private set; }

    protected override void OnUpdate()
    {
        time += Time.Step;
        if (!GameMgr.Instance.IsCanDrag || time < m_delayCanDragTime || !GameMgr.IsPlaying)
            return;

        if (Input.WasPressed(Key.MouseLeft))
            Begin();
        if (!Input.IsHeld(Key.MouseLeft))
            End();
    }

    /// <summary>In steps, so that the same pull gives the same rope on every computer.</summary>
    protected override void OnFixedUpdate()
    {
        if (!GameMgr.Instance.IsCanDrag)
            return;

        if (GameMgr.Instance.IsAttach)
        {
            End();
            GameMgr.Instance.SetAttach(m_playerRope.SetAttachComplete());
        }
        else if (isCanMove && !isClickProp)
        {
            DragMove();
        }
    }

    protected override void OnTouchCancel() => End();

    private void Begin()
    {
        var ray = GameMgr.Instance.MainCamera.RayThrough(Input.Pointer);
        var hit = Physics3D.CastRay(ray.Origin, ray.Direction);
        isClickProp = hit?.Collider.Object.Tag == "tag7";
        if (isClickProp)
            hit!.Value.Collider.Get<BeClickFixedObj>().ChangeState();
        else
            m_playerRope.IsClickDown = true;
        isCanMove = true;
        GameMgr.Instance.HideGuides(isIncludeLine: true);
    }

    private void End() => isCanMove = isClickProp = m_playerRope.IsClickDown = false;

    private void DragMove()
    {
        var end = m_targetObj.Transform.Position;
        var way = Finger(end.Z) - end;
        var along = m_playerRope.GetNearestPoint();
        var pull = Vector3.Dot(way, along);
        if (!m_playerRope.CanDrag)
        {
            way = pull < Back ? -along : Vector3.Zero; // the rope is too long: its end can only go back along it
        }
        else if (pull > 0)
        {
            var residue = MathF.Max(m_playerRope.ResidueLength(), 0);
            if (way.Length() > residue)
                way = Vector3.Normalize(way) * residue;
        }

        if (way.Length() > 1)
            way = Vector3.Normalize(way);
        m_targetObj.Move(way * (m_lerpSpeed * Time.Step));
        m_targetObj.Transform.Position = m_targetObj.Transform.Position with { Z = end.Z };
    }

    private static Vector3 Finger(float depth)
    {
        var ray = GameMgr.Instance.MainCamera.RayThrough(Input.Pointer);
        var place = ray.Origin + (ray.Direction * ((depth - ray.Origin.Z) / ray.Direction.Z));
        return place with { Y = MathF.Max(place.Y, Lowest) };
    }
}
