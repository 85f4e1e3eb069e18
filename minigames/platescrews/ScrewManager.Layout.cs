using System.Numerics;
using Engine;

namespace PlateScrews;

// Makes a board of a layout, and a layout of the board.
public sealed partial class ScrewManager
{
    /// <summary>The level that <see cref="DoAllLoad"/> and <see cref="DoAllSave"/> read and write.</summary>
    public int editLevel = 1;

    /// <summary>What the next plate or hole is to be.</summary>
    public Plate.Layer plateLayer;

    /// <inheritdoc cref="plateLayer"/>
    public Plate.Shape plateShape;

    /// <inheritdoc cref="plateLayer"/>
    public Slot.SlotState slotState;

    public SceneObject keyTemplate = null!;
    public SceneObject slotTemplate = null!;

    /// <summary>The low plates, in the order of their shapes; the others are the high ones.</summary>
    public List<SceneObject> plateATemplates = [];
    public List<SceneObject> plateBTemplates = [];

    private int gameIndex; // counts the copies

    /// <summary>Sets up a board that can be played.</summary>
    public void Build(LayoutData layout)
    {
        layoutData = layout;
        DoAllClean();
        DoAllRebuild();
        DoAllSlotUpdate();
        DoAllSlotting();
    }

    public void DoAllClean()
    {
        foreach (var root in (ReadOnlySpan<Transform>)[deskRoot, plateRoot, screwRoot, lockRoot, keyRoot])
            DoClean(root);
        Init();
        UpdateSlotPos();
    }

    public void DoClean(Transform root)
    {
        for (var i = root.Object.Children.Count - 1; i >= 0; i--)
            root.Object.Children[i].DestroyNow();
    }

    public void DoAllSlotUpdate()
    {
        Init();
        foreach (var slot in slots)
            slot.DoSlotUpdate();
    }

    /// <summary>Makes a board that was laid out one that can be played.</summary>
    public void DoAllSlotting()
    {
        Init();
        foreach (var slot in slots)
            slot.DoSlotting();
    }

    /// <summary>Puts a hole that lies on a plate into the desk, with holes in the plates over it, which its screw then holds.</summary>
    public bool Slotting(Slot slot)
    {
        FindLayers();
        var screw = slot.ScrewObj!;
        var parent = slot.Object.Parent!;
        var plate = parent != deskRoot.Object ? parent.Find<Plate>() : null;
        if (plate != null)
        {
            var plate2 = plate.LayerType == Plate.Layer.Hight ? FindBelow(plate, screw) : null;
            if (plate.LayerType == Plate.Layer.Hight)
                slot.SlotImgHight = Drill(plate, slot);
            else
                slot.SlotImgLow = Drill(plate, slot);
            if (plate2 != null)
                slot.SlotImgLow = Drill(plate2, slot);

            screw.SetLayer(plate2 != null ? screwCrossLayer : plate.LayerType == Plate.Layer.Hight ? screwHightLayer : screwLowLayer);
            if (slot.InitState is Slot.SlotState.HaveScrew or Slot.SlotState.HaveScrewAndLock)
            {
                Screw.Hold(screw.HingeJointA, plate);
                Screw.Hold(screw.HingeJointB, plate2);
            }
        }

        Settle(slot.Object, deskRoot);
        Settle(slot.Glow.Object, screwRoot);
        Settle(screw.Object, screwRoot);
        Settle(slot.LockObj!.Object, lockRoot);
        UpdateSlotPos();
        return true;
    }

    /// <summary>Writes the board as the file of the level.</summary>
    public void DoAllSave()
    {
        Init();
        layoutData.Clear();
        var guided = layoutData.layoutGuides.ConvertAll(step => slots.Find(slot => slot.ID == step.SlotID)); // before all get new numbers
        gameIndex = 0;
        foreach (var plate in plates)
        {
            var (turn, place, scale) = (plate.Transform.Rotation, plate.Transform.LocalPosition, plate.Transform.LocalScale);
            plate.ID = gameIndex++;
            layoutData.layoutPlates.Add(new LayoutPlate
            {
                ID = plate.ID,
                Layer = (int)plate.LayerType,
                Shape = (int)plate.ShapeType,
                Velocity = plate.Velocity,
                Rotation = new LayoutTurn { x = turn.X, y = turn.Y, z = turn.Z, w = turn.W },
                Position = new LayoutPoint { x = place.X, y = place.Y },
                Scale = new LayoutPoint { x = scale.X, y = scale.Y },
            });
        }

        foreach (var slot in slots)
        {
            var (on, place) = (slot.Find<Plate>(In.Parents), slot.Transform.LocalPosition);
            slot.ID = gameIndex++;
            layoutData.layoutSlots.Add(new LayoutSlot
            {
                ID = slot.ID,
                PlateIndex = on != null ? on.ID : -1,
                InitState = (int)slot.InitState,
                Position = new LayoutPoint { x = place.X, y = place.Y },
            });
        }

        foreach (var (step, slot) in layoutData.layoutGuides.Zip(guided))
            step.SlotID = slot != null ? slot.ID : -1;

        foreach (var key in keys)
        {
            var place = key.Transform.LocalPosition;
            key.ID = gameIndex++;
            layoutData.layoutKeys.Add(new LayoutKey { ID = key.ID, Position = new LayoutPoint { x = place.X, y = place.Y } });
        }

        layoutData.Save(editLevel, levelTime);
    }

    /// <summary>Lays out the board by the file of the level.</summary>
    public void DoAllLoad()
    {
        layoutData.Clear();
        layoutData.Load(editLevel);
        titleTxt.Content = $"第{editLevel}关";
        DoAllClean();
        DoAllRebuild();
        DoAllSlotUpdate();
        gameIndex = layoutData.layoutPlates.Count + layoutData.layoutSlots.Count + layoutData.layoutKeys.Count; // what is added has numbers of its own
    }

    public void DoAllRebuild()
    {
        levelTime = layoutData.layoutTime;
        foreach (var record in layoutData.layoutPlates)
        {
            (plateLayer, plateShape) = ((Plate.Layer)record.Layer, (Plate.Shape)record.Shape);
            var plate = CopyOnePlate();
            plate.Setup(plateLayer, plateShape);
            plate.ID = record.ID;
            if (record.Velocity != 0)
                plate.Velocity = record.Velocity;
            plate.Transform.LocalPosition = new Vector3(record.Position.x, record.Position.y, 0);
            plate.Transform.Rotation = new Quaternion(record.Rotation.x, record.Rotation.y, record.Rotation.z, record.Rotation.w);
            plate.Transform.LocalScale = new Vector3(record.Scale.x, record.Scale.y, 1);
        }

        foreach (var record in layoutData.layoutSlots)
        {
            var slot = CopyOneSlot();
            slot.ID = record.ID;
            slot.InitState = (Slot.SlotState)record.InitState;
            var plate = record.PlateIndex != -1 ? FindPlate(record.PlateIndex) : null;
            if (plate != null)
                slot.Object.SetParent(plate.Object, keepWorldPose: false);
            slot.Transform.LocalPosition = new Vector3(record.Position.x, record.Position.y, 0);
        }

        foreach (var record in layoutData.layoutKeys)
        {
            var key = CopyOneKey();
            key.ID = record.ID;
            key.Transform.LocalPosition = new Vector3(record.Position.x, record.Position.y, 0);
        }
    }

    /// <summary>Low plates go below the high ones.</summary>
    public Plate CopyOnePlate()
    {
        var isHigh = plateLayer == Plate.Layer.Hight;
        var plate = Copy((isHigh ? plateBTemplates : plateATemplates)[(int)plateShape], plateRoot).Get<Plate>();
        plate.ID = gameIndex++;
        if (!isHigh)
            plate.Object.SiblingIndex = plateRoot.Object.Children.Count(static other => other.Get<Plate>().LayerType == Plate.Layer.Low) - 1;
        return plate;
    }

    public Slot CopyOneSlot()
    {
        var slot = Copy(slotTemplate, deskRoot).Get<Slot>();
        foreach (var part in slot.Object.Children)
            part.Name = $"{part.Name}-{gameIndex}";
        slot.ID = gameIndex++;
        slot.InitState = slotState;
        slot.ScrewObj!.Init();
        slot.DoSlotUpdate();
        return slot;
    }

    public Key CopyOneKey()
    {
        var key = Copy(keyTemplate, keyRoot).Get<Key>();
        key.ID = gameIndex++;
        return key;
    }

    private SceneObject Copy(SceneObject template, Transform root)
    {
        var copy = Scene.Create(template, root.Object);
        var rect = (UiRect)copy.Transform;
        rect.Pivot = rect.AnchorMin = rect.AnchorMax = new Vector2(0.5f);
        rect.LocalPosition = Vector3.Zero;
        copy.Name = $"{template.Name}-{gameIndex}";
        copy.Active = true;
        return copy;
    }

    /// <summary>Makes a hole in a plate, over one of the desk.</summary>
    private static Image Drill(Plate plate, Slot slot)
    {
        var hole = Scene.Create(plate.SlotImg, slot.SlotImg.Object);
        hole.Transform.LocalPosition = Vector3.Zero;
        hole.Object.SetParent(plate.Object);
        hole.Object.Active = true;
        hole.Object.Name = $"{plate.SlotImg.Object.Name}-{slot.ID}";
        return hole;
    }

    /// <summary>Moves a piece below another root, where it stays in its place, and upright.</summary>
    private static void Settle(SceneObject piece, Transform root)
    {
        piece.SetParent(root.Object);
        piece.Transform.LocalRotation = Quaternion.Identity;
    }

    private Plate? FindPlate(int id)
    {
        foreach (var child in plateRoot.Object.Children)
            if (child.Get<Plate>() is var plate && plate.ID == id)
                return plate;
        return null;
    }

    /// <summary>The other plate through which a screw goes.</summary>
    private Plate? FindBelow(Plate plate, Screw screw)
    {
        var place = screw.Collider.Transform.Position;
        return plates.Find(other => other != plate && other.Collider.Contains(new Vector2(place.X, place.Y)));
    }
}
