using Engine;

namespace ShapePuncher;

/// <summary>A plate in the ground. Its trap works as long as anything of the boxer is on it.</summary>
public sealed class TrapButton : Component
{
    private const float Depth = 0.14f;

    public ITrap trapProxy = null!;
    public Transform Plate = null!;

    private readonly List<Collider3D> partList = [];

    public bool Stay { get; private set; }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Layer != ShapePuncherEnter.Boxer || partList.Contains(other))
            return;

        partList.Add(other);
        if (Stay)
            return;

        Sink(true);
        trapProxy.TrapStart();
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (!partList.Remove(other) || partList.Count > 0)
            return;

        Sink(false);
        trapProxy.TrapEnd();
    }

    private void Sink(bool isDown)
    {
        Stay = isDown;
        Plate.MoveLocalYTo(isDown ? -Depth : 0, 0.1f).For(this);
        SoundMgr.Instance.Play("press");
    }
}
