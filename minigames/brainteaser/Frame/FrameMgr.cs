using Engine;

namespace VeskBrainTeaser.SampleFrame02;

/// <summary>Lends frames and routines to classes that aren't components.</summary>
public sealed class FrameMgr : BaseManager<FrameMgr>
{
    private readonly FrameController controller;

    public FrameMgr()
    {
        var owner = Scene.Create("FrameManager");
        Scene.Keep(owner);
        controller = owner.Add<FrameController>();
    }

    /// <summary>Calls an action in each frame, once; who is there already becomes the last.</summary>
    public void AddUpdate(Action action)
    {
        RemoveUpdate(action);
        controller.UpdateAction += action;
    }

    public void RemoveUpdate(Action action) => controller.UpdateAction -= action;

    public Routine StartRoutine(IEnumerator<Wait> routine) => controller.StartRoutine(routine);

    public void OnDestroy()
    {
        if (controller != null)
            controller.Object.DestroyNow();
        Instance = null;
    }
}

public sealed class FrameController : Component
{
    public Action? UpdateAction { get; set; }

    protected override void OnUpdate() => UpdateAction?.Invoke();
}
