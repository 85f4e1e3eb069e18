using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CrowdRope;

/// <summary>The rope that gets longer as it is drawn, and shorter when it is let go. It tells things that it touches them.</summary>
public sealed class PlayerRope : Component
{
    public const string Layer = "L12";

    public RopeSolver m_ropeSolver = null!;

    public Color m_normalColor = Color.White;
    public Color m_LimitColor = Color.White;
    public Color m_maxColor = Color.White;
    public Color m_completeColor = Color.White;
    public Color m_npcMoveColor = Color.White;

    /// <summary>Until it hangs still on the pole.</summary>
    public float m_stopDelayTime = 0.5f;

    /// <summary>How stiff it is there.</summary>
    public int m_stopIterations = 10;

    public float m_StretchThre = 0.05f;
    public float m_ShortenThre;
    public float m_StretchSpeed = 20;
    public float m_ShortenSpeed = 4;

    /// <summary>From here on, it is red.</summary>
    public float m_limitMaxLength = 13;

    /// <summary>It gets no longer than this.</summary>
    public float m_stopMaxLength = 14;

    /// <summary>Heard while it gets longer.</summary>
    public SoundClip Creak = null!;

    private const float Slack = -0.5f;
    private const float OwnWeight = 0.015f; // stretches the rope by less: then it hangs loose

    private readonly Cooldown creaks = new();
    private ParticleRope m_ropeActor = null!;
    private RopeAttachment m_endObj = null!; // holds the end to the place where the finger leads it
    private RopeRenderer look = null!;
    private SoundSource sound = null!;
    private float startLength;
    private float restLength;
    private float currentLength;
    private bool m_isAttachComplete;
    private bool isTooLong;

    /// <summary>Whether a finger holds the end.</summary>
    public bool IsClickDown { get; set; }

    /// <summary>Whether the end pole holds the end.</summary>
    public bool IsInside { get; set; }

    /// <summary>Not while it is too long.</summary>
    public bool CanDrag { get; private set; } = true;

    public float ResidueLength() => m_stopMaxLength - currentLength;

    public bool CheckLimitDistance() => currentLength >= m_limitMaxLength;

    public bool CheckMaxDistance() => currentLength >= m_stopMaxLength;

    /// <returns>The direction in which it ends, of length 1.</returns>
    public Vector3 GetNearestPoint()
    {
        var along = m_ropeActor.Positions[^1] - m_ropeActor.Positions[^2];
        return along.Length() > 0 ? Vector3.Normalize(along) : -Vector3.UnitY;
    }

    /// <summary>It hangs on the pole, and draws tight.</summary>
    /// <returns>The seconds that it needs for that.</returns>
    public float SetAttachComplete()
    {
        m_isAttachComplete = true;
        m_ropeSolver.Iterations = m_stopIterations;
        look.Color = m_completeColor;
        return m_stopDelayTime;
    }

    public void SetColor(bool isHighGreen) => look.Color = isHighGreen ? m_npcMoveColor : m_completeColor;

    protected override void OnCreate()
    {
        m_ropeActor = Get<ParticleRope>();
        m_endObj = FindAll<RopeAttachment>().Find(static held => held.Place == 1)!;
        look = Get<RopeRenderer>();
        sound = Get<SoundSource>();
        startLength = restLength = m_ropeActor.Length;
        m_ropeActor.TouchBegun += static other => Touch(other, isTouched: true);
        m_ropeActor.TouchEnded += static other => Touch(other, isTouched: false);
    }

    protected override void OnFixedUpdate()
    {
        if (m_isAttachComplete)
            return;

        Hold();
        currentLength = m_ropeActor.PresentLength;
        var diff = currentLength - restLength;
        if (diff < OwnWeight || !(IsClickDown || IsInside))
            diff = Slack;
        if (diff > m_StretchThre)
            Stretch(diff);
        else if (diff < m_ShortenThre && restLength > startLength)
            restLength = MathF.Max(restLength + (diff * Time.Step * m_ShortenSpeed), startLength);
        m_ropeActor.Length = restLength;
        ShowLength();
    }

    private void Stretch(float diff)
    {
        restLength += diff * Time.Step * m_StretchSpeed;
        if (creaks.TryStart(0.8f))
            sound.PlayOneShot(Creak, 0.5f);
    }

    private static void Touch(Collider3D other, bool isTouched)
    {
        if (other == null)
            return;

        var touched = other.Find<ITouchedByRope>();
        if (isTouched)
            touched?.RopeEnter();
        else
            touched?.RopeExit();
    }

    /// <summary>Nobody holds a free end: then it goes where the rope goes.</summary>
    private void Hold()
    {
        var isHeld = IsClickDown || IsInside;
        if (!isHeld && m_ropeActor.Count > 0)
            m_endObj.Target!.Position = m_ropeActor.Positions[^1] with { Z = 0 };
        m_endObj.Enabled = isHeld || m_ropeActor.Count == 0;
    }

    private void ShowLength()
    {
        var isStop = CheckMaxDistance();
        CanDrag = !isStop || IsInside;
        look.Color = isStop ? m_maxColor : CheckLimitDistance() ? m_LimitColor : m_normalColor;
        if (isStop && !isTooLong)
            sound.Play();
        isTooLong = CheckLimitDistance() && (isTooLong || isStop);
    }
}

/// <summary>What shows that the rope runs through it.</summary>
public interface ITouchedByRope
{
    void RopeEnter();

    void RopeExit();
}
