using System.Numerics;
using Engine;

namespace PlateScrews;

/// <summary>
/// Lays out levels: pieces are added, dragged to their places, turned and removed, then tried and saved. While a board is laid
/// out, time stands still.
/// </summary>
public sealed class LayoutEditor : Component
{
    private const float Step = 12; // pieces stand on a grid, so that the holes of plates meet
    private const float Turn = 15;
    private const float Reach = 30; // to a hole or key

    /// <summary>The game, without a level.</summary>
    public SceneObject Game = null!;

    public Text Level = null!;
    public Text Layer = null!;
    public Text Shape = null!;
    public Text Hole = null!;

    /// <summary>Tells which piece was touched last, and where a level has been saved.</summary>
    public Text Message = null!;

    private int level = 1;
    private ScrewManager board = null!;
    private SceneObject? piece;
    private Vector3 grip; // from the finger to the piece
    private bool isDragged;

    public void NextLevel() => Open(level + 1);

    public void PreviousLevel() => Open(Math.Max(1, level - 1));

    /// <summary>Shows the level as it was saved last, or else as the game has it.</summary>
    public void Load() => Open(level);

    public void Save()
    {
        if (Time.Scale > 0)
            return; // it has been saved, and is being played

        board.DoAllSave();
        Message.Content = LayoutData.PathOf(level);
    }

    /// <summary>Saves the board, and lets the designer try it. "Load" brings it back.</summary>
    public void Play()
    {
        Save();
        board.DoAllSlotting();
        (piece, Time.Scale) = (null, 1);
    }

    public void Clean() => board.DoAllClean();

    public void NextLayer() => ShowChoices(board.plateLayer = Next(board.plateLayer), board.plateShape, board.slotState);

    public void NextShape() => ShowChoices(board.plateLayer, board.plateShape = Next(board.plateShape), board.slotState);

    public void NextHole() => ShowChoices(board.plateLayer, board.plateShape, board.slotState = Next(board.slotState));

    public void AddPlate() => Touch(board.CopyOnePlate().Object);

    public void AddHole() => Touch(board.CopyOneSlot().Object);

    public void AddKey() => Touch(board.CopyOneKey().Object);

    public void TurnPiece()
    {
        if (piece != null && Time.Scale == 0)
            piece.Transform.LocalAngles += new Vector3(0, 0, Turn);
    }

    public void RemovePiece()
    {
        if (piece != null && Time.Scale == 0)
            piece.DestroyNow();
        piece = null;
    }

    protected override void OnStart() => Load();

    protected override void OnDestroy() => Time.Scale = 1;

    protected override void OnUpdate()
    {
        if (Time.Scale > 0)
            return;

        var finger = board.uiCamera.RayThrough(Input.Pointer).Origin with { Z = 0 };
        if (Input.WasPressed(Engine.Key.MouseLeft) && !Pointers.IsOverUi() && FindPiece(finger) is var touched && touched != null)
        {
            Touch(touched);
            (isDragged, grip) = (true, touched.Transform.Position - finger);
        }

        if (!isDragged || piece == null)
            return;

        var place = board.Transform.PointToLocal(finger + grip);
        piece.Transform.Position = board.Transform.PointToWorld(new Vector3(MathF.Round(place.X / Step) * Step, MathF.Round(place.Y / Step) * Step, 0));
        if (Input.IsHeld(Engine.Key.MouseLeft))
            return;

        isDragged = false;
        if (piece.Find<Slot>() != null)
            piece.SetParent(FindPlate(piece.Transform.Position) is var plate && plate != null ? plate.Object : board.deskRoot.Object);
    }

    private static T Next<T>(T choice) where T : struct, Enum
    {
        var all = Enum.GetValues<T>();
        return all[(Array.IndexOf(all, choice) + 1) % all.Length];
    }

    private void Open(int number)
    {
        level = number;
        Level.Content = $"Level {level}";
        Message.Content = "";
        var shipped = Assets.Find<TextAsset>($"casualgame/platescrews/levels/Level{level}.json");
        if (!File.Exists(LayoutData.PathOf(level)) && shipped != null && Json.Read<LayoutData>(shipped.Text) is { } layout)
            layout.Save(level, layout.layoutTime);

        if (board != null)
            board.Object.Parent!.DestroyNow();
        board = Scene.Create(Game).Get<ScrewManager>(In.AllChildren);
        var view = board.uiCamera.Get<KeepInView>();
        view.Margins = view.Margins with { Y = 352 }; // for the tools
        board.editLevel = level;
        board.DoAllLoad();
        (piece, isDragged, Time.Scale) = (null, false, 0);
        ShowChoices(board.plateLayer, board.plateShape, board.slotState = Slot.SlotState.HaveScrew);
    }

    private void ShowChoices(Plate.Layer layer, Plate.Shape shape, Slot.SlotState hole) =>
        (Layer.Content, Shape.Content, Hole.Content) = (layer == Plate.Layer.Low ? "Low" : "High", $"{shape}", hole switch
        {
            Slot.SlotState.HaveScrew => "Screw",
            Slot.SlotState.HaveLock => "Lock",
            Slot.SlotState.HaveScrewAndLock => "Both",
            _ => "Empty",
        });

    private void Touch(SceneObject touched)
    {
        piece = touched;
        Message.Content = touched.Name;
    }

    /// <summary>Holes and keys lie above plates.</summary>
    private SceneObject? FindPiece(Vector3 point)
    {
        foreach (var small in board.FindAll<Component>(In.AllChildren))
            if (small is Slot or Key && Vector3.Distance(board.Transform.PointToLocal(small.Transform.Position), board.Transform.PointToLocal(point)) < Reach)
                return small.Object;
        return FindPlate(point) is var plate && plate != null ? plate.Object : null;
    }

    private Plate? FindPlate(Vector3 point)
    {
        var plates = board.plateRoot.Object.Children;
        for (var i = plates.Count - 1; i >= 0; i--)
            if (plates[i].Get<Plate>() is var plate && plate.Collider.Contains(new Vector2(point.X, point.Y)))
                return plate;
        return null;
    }
}
