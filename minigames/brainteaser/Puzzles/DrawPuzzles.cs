using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02.Scripts.Activity._2D;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>A picture of white and clear pixels, in the shape of a sprite, that is rubbed away.</summary>
internal sealed class Rubbed
{
    private const float Clear = 0.05f;

    private readonly Texture texture;
    private readonly int whole;
    private int left;

    public Rubbed(Sprite shape)
    {
        var area = shape.Area.Size != Vector2.Zero ? shape.Area : new Rect(0, 0, shape.Texture!.Width, shape.Texture.Height);
        texture = new Texture((int)area.Width, (int)area.Height);
        for (var y = 0; y < texture.Height; y++)
            for (var x = 0; x < texture.Width; x++)
                if (shape.Texture![(int)area.X + x, (int)area.Y + y].A > Clear)
                {
                    texture[x, y] = Color.White;
                    whole++;
                }

        left = whole;
        texture.Apply();
        Sprite = new Sprite { Texture = texture, Pivot = shape.Pivot, PixelsPerUnit = shape.PixelsPerUnit };
    }

    public Sprite Sprite { get; }

    /// <summary>How much is gone, from 0 to 1.</summary>
    public float Part => 1 - ((float)left / Math.Max(1, whole));

    /// <param name="place">The middle of a circle, from the sprite's own.</param>
    /// <param name="radius">In pixels.</param>
    public void Rub(Vector2 place, float radius) => Rub(place, new Vector2(radius), isRound: true);

    /// <param name="half">The half of what is rubbed off at once, in pixels.</param>
    public void Rub(Vector2 place, Vector2 half, bool isRound)
    {
        var middle = (place * Sprite.PixelsPerUnit) + (Sprite.Pivot * new Vector2(texture.Width, texture.Height));
        var (fromX, toX) = (Math.Max(0, (int)(middle.X - half.X)), Math.Min(texture.Width - 1, (int)(middle.X + half.X)));
        var (fromY, toY) = (Math.Max(0, (int)(middle.Y - half.Y)), Math.Min(texture.Height - 1, (int)(middle.Y + half.Y)));
        var before = left;
        for (var y = fromY; y <= toY; y++)
            for (var x = fromX; x <= toX; x++)
            {
                if ((isRound && Vector2.DistanceSquared(middle, new Vector2(x, y)) > half.X * half.X) || texture[x, y].A <= Clear)
                    continue;

                texture[x, y] = default;
                left--;
            }

        if (left != before)
            texture.Apply();
    }

    public void RubAll()
    {
        texture.Fill(default);
        texture.Apply();
        left = 0;
    }
}

/// <summary>A layer that the finger rubs off. It counts when the finger lets go.</summary>
public sealed class DrawMask : Component, IHandled
{
    private const float Enough = 0.95f;

    public SpriteMask mask = null!;

    /// <summary>What is rubbed off.</summary>
    public SpriteRenderer target = null!;

    /// <summary>How far the finger reaches, in pixels of the picture.</summary>
    public float width = 50;

    /// <summary>Whether it has corners, as a sponge. Then the halves of its sides count.</summary>
    public bool isSquare;
    public float SquareWidth = 50;
    public float SquareHeight = 50;

    private Rubbed layer = null!;
    private Vector2? last;

    public Action? WinBack { get; set; }

    /// <summary>The finger has let go, and there is some left.</summary>
    public Action? NotEnough { get; set; }

    protected override void OnCreate()
    {
        layer = new Rubbed(target.Sprite!);
        mask.Sprite = layer.Sprite;
    }

    protected override void OnMouseDown() => last = null;

    protected override void OnMouseDrag()
    {
        if (!Enabled)
            return;

        var place = Touch.Flat(mask.Transform.PointToLocal(new Vector3(Touch.Pointer, 0)));
        var from = last ?? place;
        var half = isSquare ? new Vector2(SquareWidth, SquareHeight) : new Vector2(width);
        var steps = Math.Max(1, (int)(Vector2.Distance(from, place) * layer.Sprite.PixelsPerUnit / MathF.Min(half.X, half.Y) * 2));
        for (var i = 1; i <= steps; i++)
            layer.Rub(Vector2.Lerp(from, place, (float)i / steps), half, isRound: !isSquare);
        last = place;
    }

    protected override void OnMouseUp()
    {
        if (!Enabled || Input.IsCanceled)
            return;

        if (layer.Part >= Enough)
            WinBack?.Invoke();
        else
            NotEnough?.Invoke();
    }
}

/// <summary>Something that rubs off a layer wherever it is moved. The first one of a puzzle doesn't count.</summary>
public sealed class DrawMask2 : Component
{
    public SpriteMask mask = null!;

    /// <summary>How far it reaches, in pixels of the layer.</summary>
    public float radius = 60;

    private Vector2 lastPosition;

    /// <summary>Gets its place whenever it has moved.</summary>
    public Action<Vector2, float>? DrawBack { get; set; }

    protected override void OnStart() => lastPosition = new Vector2(float.NaN);

    protected override void OnUpdate()
    {
        var place = Touch.Flat(mask.Transform.PointToLocal(Transform.Position));
        if (place == lastPosition)
            return;

        lastPosition = place;
        DrawBack?.Invoke(place, radius);
    }
}

/// <summary>A layer has to be rubbed off, by the finger or by what it moves.</summary>
public sealed class DrawLevelBehavior0 : LevelBehavior
{
    public DrawMask? drawMask;
    public List<DrawMask2> drawMask2 = [];

    /// <summary>How much of the layer has to go, if it is rubbed off by things.</summary>
    public float Limit = 0.9f;

    /// <summary>What stands upright again before the puzzle ends. Its child "Bg" may be what the finger turns it by.</summary>
    public Transform? MainItem;

    private const float BackTime = 0.5f;

    private Rubbed layer = null!;

    protected override void OnStart()
    {
        if (drawMask != null)
        {
            drawMask.WinBack = Win;
            drawMask.NotEnough = () => Refuse(CenterOf(drawMask.Object));
        }

        if (drawMask2.Count == 0)
            return;

        var mask = drawMask2[0].mask;
        mask.Sprite = (layer = new Rubbed(mask.Sprite!)).Sprite;
        foreach (var eraser in drawMask2.Skip(1))
            eraser.DrawBack = Rub;
    }

    private void Rub(Vector2 place, float radius)
    {
        layer.Rub(place, radius);
        if (layer.Part < Limit)
            return;

        layer.RubAll();
        Win();
    }

    private void Win()
    {
        if (drawMask != null)
            drawMask.Enabled = false;
        drawMask2.ForEach(static eraser => eraser.DrawBack = null);
        if (MainItem == null)
        {
            Pass();
            return;
        }

        var grip = MainItem.Object.FindChild("Bg");
        if (grip != null && grip.Find<DragToRotation>() is var turning && turning != null)
            turning.speed = 0;
        MainItem.TurnLocalTo(Vector3.Zero, BackTime).OnComplete(Pass);
    }
}
