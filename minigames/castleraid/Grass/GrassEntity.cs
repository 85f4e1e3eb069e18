using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>A rectangle of grass that the finger wipes away. Along what is left, soldiers slide.</summary>
public sealed class GrassEntity : Component
{
    private const float radius = 20; // pixels of the screen for each piece of a curve
    private const float ShortestMove = 2;
    private const int MostPieces = 5;
    private const float FromSoldier = 170; // who begins so near to one digs from him, and leaves no thin hedge before him

    /// <summary>Without one, it does nothing.</summary>
    public Vector2 Size;

    public float EdgeRadius = 3;
    public Transform BigGrass = null!;

    /// <summary>Has the <see cref="CutCollider2D"/> of what is left.</summary>
    public Transform ColliderRoot = null!;

    public SceneObject GrassTemplate = null!;

    /// <summary>Flies where the finger digs.</summary>
    public ParticleSystem? Leaves;

    [NotStored]
    public Camera MainCamera = null!;

    [NotStored]
    public GrassGameController Controller = null!;

    private CutCollider2D ground = null!;
    private GrassRim? rim;

    // The stroke goes through the middles between the places where the finger was seen, and so is round.
    private Vector2 firstDrawPoint;
    private Vector2 secondDrawPoint;
    private bool isTwoPoints;
    private bool isDigging;
    private Vector2? lastCut;

    private bool IsInert => Size.LengthSquared() < 1e-10f;

    /// <summary>Cuts the holes that are there from the beginning, each as wide as its number.</summary>
    public void InitHoleData(IReadOnlyList<Vector3> worldPositions, IReadOnlyList<int> radii)
    {
        for (var i = 0; i < worldPositions.Count && !IsInert; i++)
        {
            var place = new Vector2(worldPositions[i].X, worldPositions[i].Y);
            if (IsNear(place, radii[i] / 2))
                Cut(place, place, radii[i] / 2);
        }
    }

    protected override void OnCreate()
    {
        if (IsInert)
            return;

        GrassObjectPool.Me.InitTemplatePool(GrassTemplate, 0);
        InitShape();
        InitCamareSetting();
    }

    protected override void OnUpdate()
    {
        if (IsInert || Controller == null || CastleRaidEnter.Instance.State() != Vesk.GAME_STATE.PLAYING)
            return;

        isDigging &= !Controller.IsGameOver;
        if (Input.WasPressed(Key.MouseLeft) && !Controller.IsGameOver)
        {
            DrawThenArmyMain.instance!.Dispatch(EventName.wait);
            isDigging = !Pointers.IsOverUi();
            if (isDigging)
            {
                if (!Controller.fristSlide)
                    DrawThenArmyMain.instance!.cameraFollow.Arrive(); // it may still come down from the castle, and the finger would dig all the way
                Controller.fristSlide = true;
                OnDownDraw(Input.Pointer);
            }
        }

        if (isDigging && Input.IsHeld(Key.MouseLeft))
            OnMoveDraw(Input.Pointer);
        else
            (isTwoPoints, lastCut) = (false, null);
        ShowLeaves();
    }

    private void InitShape()
    {
        ground = ColliderRoot.Get<CutCollider2D>();
        ground.Radius = EdgeRadius;
        ground.Points = DrawThenArmyHelp.Outline(Size)[..4];
        rim = ColliderRoot.Find<GrassRim>();
        if (rim != null)
            rim.Begin(ground, GrassTemplate);
    }

    private void InitCamareSetting()
    {
        var look = BigGrass.Get<SpriteRenderer>();
        look.Size = Size / GrassGloabelSetting.GRASS_SCALE;
        ground.Look = look;
    }

    private void OnDownDraw(Vector2 pointer)
    {
        firstDrawPoint = pointer;
        (isTwoPoints, lastCut) = (false, FindSoldierNear(pointer));
        Dig(pointer);
    }

    private Vector2? FindSoldierNear(Vector2 pointer)
    {
        var finger = PlaceOf(pointer);
        var (found, nearest) = ((Vector2?)null, FromSoldier);
        foreach (var soldier in Controller.GetAllSodier())
        {
            var place = new Vector2(soldier.Transform.Position.X, soldier.Transform.Position.Y);
            var distance = Vector2.Distance(place, finger);
            if (distance < nearest)
                (found, nearest) = (place, distance);
        }

        return found;
    }

    private void OnMoveDraw(Vector2 pointer)
    {
        if (!isTwoPoints || Vector2.Distance(pointer, secondDrawPoint) <= ShortestMove)
        {
            (isTwoPoints, secondDrawPoint) = (true, pointer);
            if (lastCut is { } cut && Vector2.Distance(cut, PlaceOf(pointer)) > GrassGloabelSetting.DIG_RADIUS / 4)
                Dig(pointer); // the finger is slow, or rests while the field goes by below it
            return;
        }

        var pieces = Math.Clamp((int)(Vector2.Distance(pointer, firstDrawPoint) / radius), 1, MostPieces);
        var last = secondDrawPoint;
        Dig(secondDrawPoint);
        for (var i = 1; i < pieces; i++)
        {
            var t = (float)i / pieces;
            last = (pointer * t * t) + (secondDrawPoint * (1 - t) * (1 - t)) + (firstDrawPoint * 2 * t * (1 - t));
            Dig(last);
        }

        Dig(pointer);
        (firstDrawPoint, secondDrawPoint) = (last, pointer);
    }

    private Vector2 PlaceOf(Vector2 pointer)
    {
        var seen = MainCamera.ScreenToWorld(pointer, 0);
        return new Vector2(seen.X, seen.Y);
    }

    /// <summary>Digs on from the last place, so that a quick finger leaves no grass in between.</summary>
    private void Dig(Vector2 screenPoint)
    {
        var place = PlaceOf(screenPoint);
        if (IsNear(place, GrassGloabelSetting.DIG_RADIUS))
            Cut(lastCut ?? place, place, GrassGloabelSetting.DIG_RADIUS);
        lastCut = place;
    }

    private void Cut(Vector2 from, Vector2 to, float distance)
    {
        ground.Cut(from, to, distance);
        if (rim != null)
            rim.NoteCut(from, to, distance);
    }

    private bool IsNear(Vector2 place, float distance)
    {
        var middle = new Vector2(Transform.Position.X, Transform.Position.Y);
        var nearest = Vector2.Clamp(place, middle - (Size / 2), middle + (Size / 2));
        return Vector2.Distance(place, nearest) <= distance;
    }

    private void ShowLeaves()
    {
        if (Leaves == null)
            return;

        Leaves.Emits = lastCut != null && IsNear(lastCut.Value, 0) && Input.PointerDelta != Vector2.Zero;
        if (Leaves.Emits)
            DTAAudioManager.GetSingleton().PlayDTAMove();
        if (lastCut is { } place)
            Leaves.Transform.Position = new Vector3(place, 0);
    }
}
