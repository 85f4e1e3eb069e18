using Engine;

namespace War.Script;

/// <summary>Shows its children page by page, in a frame that can hide when there is nothing to choose from.</summary>
public sealed class ChildrenManager : Component
{
    /// <summary>The frame.</summary>
    public Transform? parentTrans;

    /// <summary>Hides the frame of a single child.</summary>
    public bool autoHide;
    public int PageItemCount = 9;

    /// <summary>In the order in which they came.</summary>
    public List<Transform> m_ChildrenList = [];

    public void Add(SceneObject child)
    {
        child.SetParent(Object, keepWorldPose: false);
        m_ChildrenList.Add(child.Transform);
        Show();
    }

    public void Remove(SceneObject child)
    {
        child.SetParent(null);
        m_ChildrenList.Remove(child.Transform);
        Hide();
    }

    /// <summary>Forgets the children, which stay where they are.</summary>
    public void Clear()
    {
        m_ChildrenList.Clear();
        Hide();
    }

    public void Show() => SwitchFrame(on: true);

    public void Hide() => SwitchFrame(on: false);

    /// <param name="page">Counts from 1.</param>
    public void ShowPage(int page)
    {
        for (var i = 0; i < m_ChildrenList.Count; i++)
            if (m_ChildrenList[i] != null)
                m_ChildrenList[i].Object.Active = page == (PageItemCount > 0 ? i / PageItemCount : 0) + 1;
    }

    protected override void OnCreate() => Hide();

    private void SwitchFrame(bool on)
    {
        if (parentTrans != null && autoHide && on == m_ChildrenList.Count > 1)
            parentTrans.Object.Active = on;
    }
}
