using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

public enum Towre_DropType { Gold, Gem }

public sealed class Tower_DropItemData
{
    public Towre_DropType Type;

    /// <summary>How many are seen: at least, and one more than at most.</summary>
    public Vector2 ShowCount = new(1, 3);

    public bool IsRandomDropPos = true;
    public List<SceneObject> DropGOList = [];
}

/// <summary>Coins and gems pop out of who is beaten, and fly to their counters.</summary>
public sealed class Tower_DropManager : OneInLevel<Tower_DropManager>
{
    private const float PopTime = 0.3f;
    private const float Ground = 1.01f;

    /// <summary>How long they fly.</summary>
    public float FlyTime = 1;

    /// <summary>Null where the screen lies over all cameras.</summary>
    public Camera? UICamera;

    public Camera WorldCamera = null!;
    public SceneObject GoldRes = null!;
    public Transform GoldTF = null!;
    public SceneObject GemRes = null!;
    public Transform GemTF = null!;

    /// <summary>What they fly to lies on this, under the counters.</summary>
    public SceneObject targetObject = null!;

    private readonly List<Hit3D> hits = [];
    private LayerSet groundLayer;

    public List<Tower_DropItemData> CreateDropItem(Tower_DropItemData itemData, Vector3 pos)
    {
        var template = itemData.Type == Towre_DropType.Gem ? GemRes : GoldRes;
        var count = Chance.Range((int)itemData.ShowCount.X, (int)itemData.ShowCount.Y);
        for (var i = 0; i < count; i++)
        {
            if (itemData.IsRandomDropPos)
                pos += new Vector3(Chance.Range(-0.5f, 0.5f), 0, Chance.Range(-0.5f, 0.5f));
            var item = PoolMgr.Instance.Spawn(template.Name, pos);
            if (item == null)
                continue;

            item.Transform.MoveYTo(pos.Y + 0.5f, PopTime).Ease(Ease.OutQuart);
            item.Transform.MoveYTo(Ground, PopTime).Ease(Ease.InQuart).Delay(PopTime);
            itemData.DropGOList.Add(item);
        }

        return [itemData];
    }

    /// <param name="callBack">When all have arrived.</param>
    public void FlyDropItem(List<Tower_DropItemData> dropList, Action? callBack)
    {
        foreach (var record in dropList)
        {
            var goal = FindCounter(record.Type == Towre_DropType.Gem ? GemTF : GoldTF);
            foreach (var item in record.DropGOList)
            {
                Tweens.Kill(item.Transform);
                item.Transform.MoveTo(goal ?? record.DropGOList[0].Transform.Position, FlyTime).Ease(Ease.InQuad).OnComplete(() => PoolMgr.Instance.Despawn(item));
            }
        }

        Tweens.CallLater(FlyTime, () =>
        {
            dropList.Clear();
            callBack?.Invoke();
        }).For(this);
    }

    protected override void OnStart()
    {
        groundLayer = LayerSet.Of("L15");
        PoolMgr.Instance.AddRes(GoldRes, 15, 50);
        PoolMgr.Instance.AddRes(GemRes, 15, 50);
    }

    private Vector3? FindCounter(Transform counter)
    {
        var seen = UICamera != null ? UICamera.WorldToScreen(counter.Position) : counter.Position;
        var ray = WorldCamera.RayThrough(new Vector2(seen.X, seen.Y));
        Physics3D.CastRay(ray.Origin, ray.Direction, hits, layers: groundLayer);
        foreach (var hit in hits)
            if (hit.Collider.Object == targetObject)
                return hit.Point;
        return null;
    }
}
