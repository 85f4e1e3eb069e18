using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>
/// Towers are carried by finger: to a free place, or onto one of the same level, and the two become one of the next. Tapping
/// one and then the other does the same.
/// </summary>
public sealed class Tower_Input : Component
{
    private const float PickHigh = 0.5f;
    private const float Reach = 0.5f;
    private const float DragStart = 8; // pixels; less is a tap

    private static readonly Vector3 onCell = new(0, 0.3f, 0);

    private readonly List<GridData> partners = [];
    private readonly List<Hit3D> hits = [];
    private LayerSet ground;
    private Tower_BaseTower? picked; // the one in hand
    private Vector3 pickedAt;
    private Tower_BaseTower? under;
    private Vector2 touchedAt;
    private bool isTouching;
    private bool isDragging;

    public bool Enable { get; set; } = true;

    private static Tower_BattleManager Battle => Tower_BattleManager.Instance;

    /// <summary>Whether two towers can become one.</summary>
    public static bool CanMerge(Tower_BaseTower a, Tower_BaseTower b) => a != b && a.Data.Level == b.Data.Level && a.Data.Level < Tower_Setting.Instance.TowerMaxLv;

    protected override void OnStart() => ground = LayerSet.Of("L15");

    protected override void OnUpdate()
    {
        if (!Enable)
        {
            PutBack();
            return;
        }

        if (Input.WasPressed(Key.MouseLeft) && !Pointers.IsOverUi())
        {
            (isTouching, isDragging, touchedAt) = (true, false, Input.Pointer);
            TouchStart();
        }
        else if (isTouching && Input.IsHeld(Key.MouseLeft))
        {
            isDragging |= Vector2.Distance(Input.Pointer, touchedAt) > DragStart;
            if (isDragging)
                Drag();
        }

        if (!isTouching || Input.IsHeld(Key.MouseLeft))
            return;

        if (isDragging)
            TouchUp();
        isTouching = isDragging = false;
    }

    protected override void OnTouchCancel()
    {
        if (isDragging)
            PutBack();
        isTouching = isDragging = false;
    }

    private void TouchStart()
    {
        FindTouched(out var tower, out var cell);
        if (picked == null || picked.IsDespawn)
        {
            Pick(tower);
            return;
        }

        if (cell != null && cell.IsFree)
        {
            MoveTo(picked, cell);
            Drop();
            return;
        }

        var partner = partners.Find(place => place.Tower == tower && tower != null);
        if (partner != null && CanMerge(picked, tower!))
        {
            Merge(picked, tower!, partner.Index);
            return;
        }

        if (tower == picked && partners.Count > 0 && CanMerge(picked, partners[0].Tower!))
        {
            Merge(picked, partners[0].Tower!, picked.PosIndex);
            return;
        }

        var isOther = tower != picked;
        Drop();
        if (isOther)
            Pick(tower); // so that it can be carried at once
    }

    private void Drag()
    {
        if (picked == null || PointOnGround() is not { } point)
            return;

        point = new Vector3(Math.Clamp(point.X, -2, 2), pickedAt.Y, Math.Clamp(point.Z, 2, 4));
        picked.Transform.Position = point + new Vector3(0, PickHigh, 0);
        under = null;
        foreach (var tower in Battle.TowerList)
            if (tower != picked && Vector3.Distance(tower.Transform.Position, point) <= Reach)
            {
                under = tower;
                return;
            }
    }

    private void TouchUp()
    {
        if (picked == null)
            return;

        var (tower, other) = (picked, under);
        if (other != null && !other.IsDespawn)
        {
            if (CanMerge(tower, other))
            {
                Merge(tower, other, other.PosIndex);
                return;
            }

            PutBack();
            Vesk.MiniGameBase.Refusal.Show(other.Object);
            return;
        }

        if (tower.Transform.Position == pickedAt)
            return;

        foreach (var cell in Tower_GridManager.Instance.GridList)
        {
            if (!cell.IsFree || !tower.IsNear(cell.Pos, Reach))
                continue;

            MoveTo(tower, cell);
            Drop();
            return;
        }

        PutBack();
    }

    private void Pick(Tower_BaseTower? tower)
    {
        if (tower == null)
            return;

        Tweens.Kill(tower.Transform, complete: true); // it may still be swinging back
        (picked, pickedAt, under) = (tower, Tower_GridManager.Instance.GridList[tower.PosIndex].Pos + onCell, null);
        Tower_AudioManager.Instance.Play("Pick_tower");
        foreach (var cell in Tower_GridManager.Instance.GridList)
        {
            if (cell.IsFree || !CanMerge(tower, cell.Tower!) || cell.Tower!.Data.Type != tower.Data.Type || cell.Tower.Data.SubType != tower.Data.SubType)
                continue;

            cell.Mesh.Active = true;
            partners.Add(cell);
        }
    }

    private void PutBack()
    {
        if (picked != null && !picked.IsDespawn && picked.Transform.Position != pickedAt)
            picked.Transform.MoveTo(pickedAt, 0.15f);
        Drop();
    }

    private void Drop()
    {
        foreach (var cell in partners)
            cell.Mesh.Active = false;
        partners.Clear();
        (picked, under) = (null, null);
    }

    private static void MoveTo(Tower_BaseTower tower, GridData cell)
    {
        Tower_GridManager.Instance.RemoveTower(tower);
        cell.Tower = tower;
        tower.PosIndex = cell.Index;
        tower.Transform.Position = cell.Pos + onCell;
        Tower_AudioManager.Instance.Play("Place_tower");
    }

    private void Merge(Tower_BaseTower a, Tower_BaseTower b, int place)
    {
        Drop();
        var level = a.Data.Level;
        Battle.RemoveTower(a);
        Battle.RemoveTower(b);
        Battle.AddTower(level % Battle.TowerResList.Count, level + 1, place);
        Tower_AudioManager.Instance.Play("Merge_tower");
    }

    private void FindTouched(out Tower_BaseTower? tower, out GridData? cell)
    {
        (tower, cell) = (null, null);
        var ray = Battle.WorldCamera.RayThrough(Input.Pointer);
        Physics3D.CastRay(ray.Origin, ray.Direction, hits);
        foreach (var hit in hits)
        {
            tower = hit.Collider.Find<Tower_BaseTower>(In.Parents);
            if (tower != null)
                return;

            cell = Tower_GridManager.Instance.GridList.Find(place => place.Cell == hit.Collider.Object);
            if (cell == null)
                continue;

            tower = cell.IsFree ? null : cell.Tower;
            return;
        }
    }

    private Vector3? PointOnGround()
    {
        var ray = Battle.WorldCamera.RayThrough(Input.Pointer);
        return Physics3D.CastRay(ray.Origin, ray.Direction, layers: ground)?.Point;
    }
}
