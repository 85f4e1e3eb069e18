using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Behaviour;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Extension;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;

/// <summary>Gives objects back to the pools of their templates, now or later.</summary>
public sealed class RecycleManager : BaseManager<RecycleManager>
{
    public void Recycle(SceneObject obj) => obj.Recycle();

    public void Recycle(Transform trans) => trans.Object.Recycle();

    /// <summary>Does nothing if it is to happen already.</summary>
    public void RecycleDelay(float nTime, Transform trans) => trans.Object.GetOrAdd<DelayedDestroy>().DelayDestroy(nTime);
}
