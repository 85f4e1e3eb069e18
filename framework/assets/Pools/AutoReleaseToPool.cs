using Engine;

namespace War.Base;

/// <summary>Gives its object back to the <see cref="SceneObjectPool"/> some seconds after it has appeared.</summary>
public class AutoReleaseToPool : Component
{
    public float m_Delay;

    /// <summary>Whether that is still to come.</summary>
    public bool m_isInDelayRelease { get; private set; }

    public void AutoRelease()
    {
        m_isInDelayRelease = false;
        SceneObjectPool.Release(Object);
    }

    protected override void OnEnable()
    {
        CallLater(nameof(AutoRelease), m_Delay);
        m_isInDelayRelease = true;
    }

    // Else the call would take the object from whoever has it by then.
    protected override void OnDisable()
    {
        CancelCalls(nameof(AutoRelease));
        m_isInDelayRelease = false;
    }
}
