using Engine;

namespace War.UI;

/// <summary>Shows a plain background while there is no main camera, from the first change of scene on.</summary>
public class BackGroundCameraChecker : Component
{
    public Camera? m_SolidCamera;

    [NotStored]
    public bool m_SolidCameraAcitve;

    [NotStored]
    public Camera? m_MainCamera;

    /// <summary>Whether the scene has changed.</summary>
    [NotStored]
    public bool m_bStart;

    protected override void OnStart()
    {
        m_SolidCameraAcitve = true;
        Scene.Changed += Begin;
    }

    protected override void OnUpdate()
    {
        if (!m_bStart)
            return;

        if (m_MainCamera == null)
            m_MainCamera = Camera.Main;
        var isNeeded = m_MainCamera == null || !m_MainCamera.Object.ActiveInScene;
        if (isNeeded == m_SolidCameraAcitve)
            return;

        m_SolidCameraAcitve = isNeeded;
        if (m_SolidCamera != null)
            m_SolidCamera.Object.Active = isNeeded;
    }

    protected override void OnDestroy() => Scene.Changed -= Begin;

    private void Begin()
    {
        m_bStart = true;
        Scene.Changed -= Begin;
    }
}

/// <summary>Tells when its object has more active children than a few, and when it hasn't any more.</summary>
public class ChildCountChecker : Component
{
    public HasExtraChild m_OnHasExtraChild = new();

    [NotStored]
    public int m_PreChildCount;

    /// <summary>How many are nothing special.</summary>
    public int m_ChildCheckCount = 1;

    /// <summary>Counts no further than it has to.</summary>
    public int GetActiveChildCount()
    {
        var count = 0;
        foreach (var child in Object.Children)
            if (child.Active && ++count > m_ChildCheckCount)
                break;
        return count;
    }

    protected override void OnStart() => m_PreChildCount = Object.Children.Count;

    protected override void OnLateUpdate()
    {
        var count = GetActiveChildCount();
        var hasExtra = count > m_ChildCheckCount;
        if (hasExtra == m_PreChildCount > m_ChildCheckCount)
            return;

        m_PreChildCount = count;
        m_OnHasExtraChild.Raise(hasExtra);
    }

    public sealed class HasExtraChild : Event<bool>;
}

/// <summary>Switches a camera as a <see cref="ChildCountChecker"/> tells it.</summary>
public class CanvasWithMeshChecker : Component
{
    public SceneObject? m_UICameraSceneObject;

    public void OnHasExtraChild(bool hasChild)
    {
        if (m_UICameraSceneObject != null)
            m_UICameraSceneObject.Active = hasChild;
    }
}
