using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Moves and scales an object when it is selected, and back.</summary>
public class ImageSelectAnimation : Component
{
    /// <summary>The seconds that it takes.</summary>
    public float m_FadeDuration = 0.1f;

    /// <summary>What being selected adds to its place, and by what it multiplies its scale.</summary>
    public Vector3 m_PosOffset;
    public Vector3 m_ScaleFactor = Vector3.One;

    [NotStored]
    public Vector3 m_OriginalPos;

    [NotStored]
    public Vector3 m_OriginalScale = Vector3.One;

    [NotStored]
    public Routine? m_Tween;

    /// <summary>What was asked for last.</summary>
    [NotStored]
    public Phase m_Phase;

    public enum Phase
    {
        NONE = 0,
        SELECT = 1,
        UNSELECT = 2,
    }

    private Vector3 SelectedPos => m_OriginalPos + m_PosOffset;

    private Vector3 SelectedScale => m_OriginalScale * m_ScaleFactor;

    public void Select()
    {
        if (m_Phase == Phase.UNSELECT)
            UnSelectImmediately();
        Begin(Phase.SELECT, DoStateTransition(m_OriginalPos, SelectedPos, m_OriginalScale, SelectedScale));
    }

    public void UnSelect()
    {
        if (m_Phase == Phase.SELECT)
            SelectImmediately();
        Begin(Phase.UNSELECT, DoStateTransition(SelectedPos, m_OriginalPos, SelectedScale, m_OriginalScale));
    }

    public void SelectImmediately() => (m_Phase, Transform.LocalPosition, Transform.LocalScale) = (Phase.SELECT, SelectedPos, SelectedScale);

    public void UnSelectImmediately() => (m_Phase, Transform.LocalPosition, Transform.LocalScale) = (Phase.UNSELECT, m_OriginalPos, m_OriginalScale);

    public IEnumerator<Wait> DoStateTransition(Vector3 fromPos, Vector3 toPos, Vector3 fromScale, Vector3 toScale)
    {
        var start = Time.Now;
        for (var left = m_FadeDuration; left > 0; left -= Time.Step)
        {
            var part = Math.Clamp((Time.Now - start) / m_FadeDuration, 0, 1);
            (Transform.LocalPosition, Transform.LocalScale) = (Turn(fromPos, toPos, part), Turn(fromScale, toScale, part));
            yield return Wait.Frame;
        }

        if (m_FadeDuration > 0)
            (Transform.LocalPosition, Transform.LocalScale) = (toPos, toScale);
    }

    protected override void OnStart()
    {
        (Transform.LocalPosition, Transform.LocalScale) = (Vector3.Zero, Vector3.One);
        (m_OriginalPos, m_OriginalScale) = (Vector3.Zero, Vector3.One);
    }

    private void Begin(Phase phase, IEnumerator<Wait> transition)
    {
        m_Phase = phase;
        m_Tween?.Stop();
        m_Tween = StartRoutine(transition);
    }

    /// <summary>Turns one vector into another, while its length changes evenly.</summary>
    private static Vector3 Turn(Vector3 from, Vector3 to, float part)
    {
        var (fromLength, toLength) = (from.Length(), to.Length());
        var angle = fromLength * toLength > 0 ? MathF.Acos(Math.Clamp(Vector3.Dot(from, to) / (fromLength * toLength), -1, 1)) : 0;
        var sin = MathF.Sin(angle);
        if (sin < 0.001f)
            return Vector3.Lerp(from, to, part);

        var direction = (from / fromLength * MathF.Sin((1 - part) * angle)) + (to / toLength * MathF.Sin(part * angle));
        return direction / sin * float.Lerp(fromLength, toLength, part);
    }
}
