using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>A slot of the merge board.</summary>
public sealed class Box : Component
{
    private const int NoPiece = -1;
    private const float FlightTime = 0.2f;
    private const float FlightWidth = 110;
    private const float BurstTime = 0.45f;
    private const float BurstWidth = 120;

    private static readonly Color marked = new(0.8f, 0.8f, 0.8f);

    /// <summary>Holds the piece.</summary>
    public SceneObject airPort = null!;

    public DragOnPic tankeObj = null!;

    /// <summary>Shines when an equal piece is dragged.</summary>
    public SceneObject bg = null!;

    public Image img1 = null!;
    public Image img2 = null!;

    /// <summary>Stars that fly off when two pieces have become one.</summary>
    public SceneObject particle = null!;

    public DragOnPic? Piece => airPort.Find<DragOnPic>(In.Children);

    public bool IsEmpty => Piece == null;

    public void SetId(int id)
    {
        while (airPort.Children.Count > 0)
            airPort.Children[0].DestroyNow();
        if (id is NoPiece or AppData.EmptySlot)
            return;

        var piece = Scene.Create(tankeObj, airPort);
        piece.SetId(id);
        piece.Transform.LocalScale = Vector3.Zero;
        piece.Transform.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
    }

    /// <summary>The level of the piece, -2 without one.</summary>
    public int GetId() => Piece is var piece && piece != null ? piece.id : AppData.EmptySlot;

    /// <summary>Darkens while a piece is held over it.</summary>
    public void Mark(bool isMarked) => Get<Image>().Color = (isMarked ? marked : Color.White) with { A = Get<Image>().Color.A };

    /// <summary>Takes in a piece; two of a level become one of the next.</summary>
    public void Merge(DragOnPic piece)
    {
        Piece!.Object.DestroyNow();
        piece.PutInto(this);
        piece.UpdateId();
        AppData.Instance.curMaxTankLevel = Math.Max(AppData.Instance.curMaxTankLevel, piece.id);
        MainLayer.instance.AddMergeCount();
        ShowMerge(piece);
    }

    private void ShowMerge(DragOnPic piece)
    {
        SoundManager.Instance.Play(SoundId.Merge);
        Fly(img1, piece, FlightWidth);
        Fly(img2, piece, -FlightWidth);
        Tweens.Kill(piece.Transform);
        piece.Transform.LocalScale = Vector3.One;
        Tweens.Sequence()
            .Wait(FlightTime)
            .Call(Burst)
            .Append(piece.Transform.ScaleTo(1.5f, 0.2f))
            .Append(piece.Transform.ScaleTo(1, 0.2f))
            .For(piece.Transform).Id(piece.Transform);
    }

    private void Burst()
    {
        var stars = particle.Children;
        particle.Active = true;
        for (var i = 0; i < stars.Count; i++)
        {
            var (star, angle) = (stars[i].Transform, MathF.Tau * i / stars.Count);
            (star.LocalPosition, star.LocalScale) = (Vector3.Zero, Vector3.One);
            star.MoveLocalTo(BurstWidth * new Vector3(MathF.Sin(angle), MathF.Cos(angle), 0), BurstTime).Ease(Ease.OutCubic);
            star.ScaleTo(0, BurstTime).Ease(Ease.InCubic);
        }
    }

    private static void Fly(Image half, DragOnPic piece, float width)
    {
        half.Sprite = piece.Get<Image>().Sprite;
        half.Object.Active = true;
        half.Transform.LocalPosition = Vector3.Zero;
        half.Transform.MoveLocalAlong([new Vector3(width, 0, 0), Vector3.Zero], FlightTime, PathKind.CatmullRom)
            .Ease(Ease.InQuad)
            .OnComplete(() => half.Object.Active = false);
    }
}

/// <summary>Lays the slots out: three lines, the last one centred.</summary>
public sealed class LayoutBox : Component
{
    private const int Rows = 3;

    public float w = 173;
    public float h = 173;

    public List<Box> boxes { get; } = [];

    public void RefreshLayout()
    {
        var shown = boxes.FindAll(static box => box.Object.Active);
        var columns = (shown.Count + Rows - 1) / Rows;
        for (var i = 0; i < shown.Count; i++)
        {
            var (row, column) = (i / columns, i % columns);
            var inRow = Math.Min(columns, shown.Count - (row * columns));
            shown[i].Transform.LocalPosition = new Vector3((w / 2) + (w * column) - (w / 2 * inRow), -h * row, 0);
        }
    }

    public List<Box> GetNotEmptyBox() => boxes.FindAll(static box => box.Object.Active && !box.IsEmpty);

    /// <summary>Any empty slot; null if all are full.</summary>
    public Box? GetEmptyBox()
    {
        var empty = boxes.FindAll(static box => box.Object.Active && box.IsEmpty);
        return empty.Count > 0 ? empty[Chance.Range(0, empty.Count)] : null;
    }
}

/// <summary>The merge board, which is kept from one play to the next.</summary>
public sealed class AirportManager : Component
{
    public LayoutBox layoutBox = null!;
    public Box boxItem = null!;

    public static AirportManager Instance => Scene.Get<AirportManager>();

    public void LoadAirportInfo()
    {
        var levels = AppData.Instance.airIds;
        for (var i = 0; i < levels.Count; i++)
        {
            if (i == layoutBox.boxes.Count)
            {
                layoutBox.boxes.Add(Scene.Create(boxItem, layoutBox.Object));
                layoutBox.boxes[i].Object.Name = "Box" + i;
            }

            layoutBox.boxes[i].Object.Active = true;
            layoutBox.boxes[i].SetId(levels[i]);
        }

        layoutBox.RefreshLayout();
    }

    /// <summary>Puts a new piece into any empty slot.</summary>
    /// <returns>False if there is none.</returns>
    public bool CreatePlane(int id)
    {
        var box = layoutBox.GetEmptyBox();
        if (box == null)
            return false;

        box.SetId(id);
        SaveAirInfo();
        return true;
    }

    /// <summary>The slots whose pieces another one may be merged with.</summary>
    public List<Box> CanMergePlane() => layoutBox.GetNotEmptyBox();

    public void SaveAirInfo()
    {
        AppData.Instance.airIds = layoutBox.boxes.ConvertAll(static box => box.GetId());
        AppData.Instance.SaveData();
    }

    protected override void OnStart() => LoadAirportInfo();
}
