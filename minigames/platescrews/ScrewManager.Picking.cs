using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace PlateScrews;

// What the player does with the screws.
public sealed partial class ScrewManager
{
    private const float Reach = 44; // so near to a hole, a finger means it
    private const float Fit = 5; // so far may the holes of a plate and of the desk be apart

    private readonly List<Collider2D> hits = [];
    private readonly List<Plate> tempPlates = [];

    private bool isDragged; // the lifted screw, by the finger that has lifted it

    /// <summary>Answers a finger that has just come down, or has dragged a screw to another hole.</summary>
    public void UpdatePick()
    {
        if (curSlot != null)
            LightUp();
        var isDropped = isDragged && Input.WasReleased(Engine.Key.MouseLeft);
        if ((!isDropped && !Input.WasPressed(Engine.Key.MouseLeft)) || Time.Scale == 0 || resultPanel.Active)
            return;

        isDragged = false;
        var ray = uiCamera.RayThrough(Input.Pointer);
        var point = new Vector2(ray.Origin.X, ray.Origin.Y);
        foreach (var slot in slots)
            if (Vector2.Distance(InBoard(new Vector3(point, 0)), InBoard(slot.Transform.Position)) is var distance && distance < Reach && !IsNearerToOther(slot, point, distance))
                point = new Vector2(slot.Transform.Position.X, slot.Transform.Position.Y);

        Physics2D.FindAt(point, hits);
        var tempLock = locks.Find(locked => IsHit(locked));
        if (tempLock != null)
        {
            ShowLockTips(tempLock);
            return;
        }

        var tempSlot = slots.Find(slot => IsHit(slot));
        if (tempSlot == null)
            return;

        if (screws.Exists(screw => IsHit(screw)))
        {
            if (isDropped)
                return; // it was only a tap, or another screw is there

            if (curSlot == null)
                ScrewUp(tempSlot);
            else if (curSlot == tempSlot)
                ScrewDown(tempSlot);
            else
                ScrewChange(tempSlot);
        }
        else if (curSlot != null)
        {
            if (IsOpen(tempSlot))
                ScrewDriveIn(tempSlot, tempPlates);
            else
                ShowCoverTips(tempSlot);
        }
    }

    public void ScrewUp(Slot slot)
    {
        if (!MayAct(slot))
            return;

        curSlot = slot;
        slot.DoScrewUp();
        isDragged = true;
        Lifted?.Invoke(slot);
    }

    public void ScrewDown(Slot slot)
    {
        if (!MayAct(slot) || curSlot == null)
            return;

        curSlot.DoScrewDown();
        curSlot = null;
        DimAll();
        Placed?.Invoke(slot);
    }

    /// <summary>Puts the lifted screw back, and lifts another one.</summary>
    public void ScrewChange(Slot slot)
    {
        if (!MayAct(slot))
            return;

        if (curSlot != null)
            curSlot.DoScrewDown();
        curSlot = slot;
        slot.DoScrewUp();
        isDragged = true;
        Lifted?.Invoke(slot);
    }

    /// <summary>Moves the lifted screw into a hole, through the plates that lie over it.</summary>
    public void ScrewDriveIn(Slot slot, List<Plate> plates)
    {
        if (!MayAct(slot) || curSlot == null)
            return;

        moves++;
        var screw = slot.ScrewObj!;
        slot.DoScrewDriveIn();
        screws.Add(screw);
        curSlot.DoScrewDriveOut();
        screws.Remove(curSlot.ScrewObj!);
        curSlot = null;
        DimAll();

        screw.SetLayer(defalutLayer);
        foreach (var plate in plates)
            screw.SetLayer(plates.Count == 2 ? screwCrossLayer : plate.LayerType == Plate.Layer.Hight ? screwHightLayer : screwLowLayer);
        if (plates.Count == 1)
        {
            Screw.Hold(screw.HingeJointA, plates[0]);
        }
        else if (plates.Count == 2)
        {
            var isFirstHigh = plates[0].LayerType == Plate.Layer.Hight;
            Screw.Hold(screw.HingeJointA, plates[isFirstHigh ? 0 : 1]);
            Screw.Hold(screw.HingeJointB, plates[isFirstHigh ? 1 : 0]);
        }

        Placed?.Invoke(slot);
    }

    private bool IsHit(Component piece)
    {
        foreach (var hit in hits)
            if (hit.Object == piece.Object)
                return true;
        return false;
    }

    private bool IsNearerToOther(Slot slot, Vector2 point, float distance)
    {
        foreach (var other in slots)
            if (other != slot && Vector2.Distance(InBoard(new Vector3(point, 0)), InBoard(other.Transform.Position)) < distance)
                return true;
        return false;
    }

    /// <summary>Whether a screw fits into a free hole: nothing covers it, or the plates over it have holes there. Lists these plates.</summary>
    private bool IsOpen(Slot slot)
    {
        tempPlates.Clear();
        var bounds = slot.Collider.Bounds;
        foreach (var plate in plates)
            if (plate.Collider.Contains(bounds.Center))
                tempPlates.Add(plate);
        var isUnderPlate = tempPlates.Count > 0;
        Physics2D.FindIn(Area2D.Circle(bounds.Center, (bounds.Size.X / 2) - (isUnderPlate ? 0.05f : 0.01f)), hits);
        var isCovered = false;
        foreach (var hit in hits)
        {
            if (hit == slot.Collider)
                continue;

            isCovered = true;
            foreach (var plate in plates)
                if (plate.Object == hit.Object && !tempPlates.Contains(plate))
                    tempPlates.Add(plate);
        }

        if (!isCovered)
            return true;
        if (!isUnderPlate)
            return false;

        foreach (var plate in tempPlates)
            if (!HasHoleAt(plate, slot))
                return false;
        return true;
    }

    private bool HasHoleAt(Plate plate, Slot slot)
    {
        var (place, radius) = (InBoard(slot.Collider.Transform.Position), slot.Collider.Radius);
        foreach (var child in plate.Object.Children)
        {
            var hole = child.Active ? child.Find<CircleCollider2D>() : null;
            if (hole != null && Vector2.Distance(InBoard(hole.Transform.Position), place) + MathF.Min(hole.Radius, radius) <= MathF.Max(hole.Radius, radius) + Fit)
                return true;
        }

        return false;
    }

    /// <summary>Asks the tutorial.</summary>
    private bool MayAct(Slot slot)
    {
        if (CheckNextGuide(slot) || !guideForce)
            return true;

        Refusal.Show((slot.ScrewObj != null && slot.ScrewObj.Object.Active ? slot.ScrewObj.Object : slot.Object), 6);
        return false;
    }

    /// <summary>Shows into which holes the lifted screw fits.</summary>
    private void LightUp()
    {
        foreach (var slot in slots)
            slot.Glow.Object.Active = slot.InitState == Slot.SlotState.Empty && IsOpen(slot);
    }

    private void DimAll()
    {
        foreach (var slot in slots)
            slot.Glow.Object.Active = false;
    }
}
