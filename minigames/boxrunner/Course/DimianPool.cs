using System.Numerics;
using Engine;
using Pirell.Pool;

namespace BoxRunner;

/// <summary>A brick: on the course, in the runner's stack, or in a gap.</summary>
public sealed class DimianItem : Pooled_BehaviorUnit
{
    public const float Height = 0.3f;

    /// <summary>Its colours, five for each look that the player can choose.</summary>
    public List<Mesh> mats = [];

    public MeshRenderer meshRenderer = null!;

    public int index { get; private set; }

    /// <summary>Whether the runner has it.</summary>
    public bool isGetInAvator { get; set; }

    /// <summary>Whether it lies in a gap.</summary>
    public bool isInBridge { get; set; }

    public void Init(int index)
    {
        (isGetInAvator, isInBridge, this.index) = (false, false, index);
        Get<Collider3D>().Enabled = true;
    }

    public void SetMatType(int t) => meshRenderer.Mesh = mats[t];

    /// <summary>The runner has come upon it.</summary>
    public void PickUp()
    {
        if (isGetInAvator)
            return;

        isGetInAvator = true;
        PlayerControl.instance.AddDimian(this);
    }
}

public sealed class DimianPool : ItemPool<DimianItem>
{
    private const int Colors = 5;

    public static DimianPool instance => Scene.Get<DimianPool>();

    public SceneObject CreateItem(int id, SceneObject target, float x, float y, float z)
    {
        var item = Take(id, target, new Vector3(x, y, z));
        item.Init(id);
        Paint(item, itemList0.Count);
        return item.Object;
    }

    /// <summary>The player has chosen another look.</summary>
    public void Repaint()
    {
        for (var i = 0; i < itemList0.Count; i++)
            Paint(itemList0[i], i + 1);
    }

    private static void Paint(DimianItem item, int number) => item.SetMatType((AppData.Instance.nowDimianId * Colors) + (number % Colors));
}
