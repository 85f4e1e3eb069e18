using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Arrows at the rim of the picture, towards enemies that can't be seen.</summary>
public sealed class DirProxy : Component
{
    private const float Margin = 70;
    private const float Top = 170; // below the header

    public List<UiRect> Arrows = [];

    protected override void OnLateUpdate()
    {
        var used = 0;
        var rect = ((UiRect)Transform).Rect;
        if (BattleMgr.Instance.state == BattleState.Game)
            foreach (var enemy in EnemyMgr.Instance.EnemyItemViewList)
                if (used < Arrows.Count && enemy.IsAlive && Camera.Main!.WorldToCanvas(enemy.Body, (UiRect)Transform) is { } seen && !rect.Contains(seen))
                    Place(Arrows[used++], seen, rect);
        for (; used < Arrows.Count; used++)
            Arrows[used].Object.Active = false;
    }

    private static void Place(UiRect arrow, Vector2 seen, Rect rect)
    {
        var place = new Vector2(
            Math.Clamp(seen.X, rect.Min.X + Margin, rect.Max.X - Margin),
            Math.Clamp(seen.Y, rect.Min.Y + Margin, rect.Max.Y - Top));
        arrow.Object.Active = true;
        arrow.AnchorOffset = place;
        var way = seen - place;
        arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
    }
}
