using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>Swipes, and what they do.</summary>
public sealed partial class PlayerControl
{
    private const float FarthestStop = 300;
    private const float Near = 1; // whatever stops him there, he stands before it already
    private const float TeleportTime = 0.5f;
    private const float ToPad = 0.75f;
    private const float BounceTime = 0.35f;
    private const float HeightOfContacts = 0.15f;
    private const float Overlap = 0.01f; // of the ways of two frames, for things that begin just where a frame ends

    /// <summary>By number: left, right, forward, back.</summary>
    public static readonly Vector3[] direction = [-Vector3.UnitX, Vector3.UnitX, Vector3.UnitZ, -Vector3.UnitZ];

    private static readonly LayerSet noticed = LayerSet.Of(DatasInfo.TileLayer) | LayerSet.Of(DatasInfo.PassedLayer) | LayerSet.Of(DatasInfo.NoticedStopLayer);

    public float moveSpeed = 18;

    /// <summary>How far a finger must go, in units of the usual canvas.</summary>
    public float sensitivity = 0.5f;

    private readonly List<Hit3D> contacts = [];
    private Vector2 swipe;
    private bool isSwipeUsed;
    private int? keptDirection; // chosen while he still slides
    private bool isSentElsewhere;
    private bool isBouncing;
    private Collider3D? lastMet;
    private CubeCorner? curCubeCorner;
    private CubeDanger? curCubeDanger;
    private CubeWall? curCubeWall;

    public int moveDirection { get; private set; } = 2;

    /// <summary>Whether he slides.</summary>
    public bool moveBoolIng { get; private set; }

    public Vector3 endPoint { get; private set; }

    /// <summary>The last place on solid ground, to which he returns.</summary>
    public Vector3 startPoint { get; private set; }

    public CubeTeleport? curCubeTeleport { get; set; }

    public CubeArrow? curCubeArrow { get; set; }

    public void FreshStartPoint(float x, float z) => startPoint = new Vector3(x, 0, z);

    public void FreshEndPoint(float x, float y, float z)
    {
        endPoint = new Vector3(x, 0, z);
        (isSentElsewhere, isBouncing) = (true, false);
        (curCubeCorner, curCubeDanger, curCubeArrow, curCubeWall) = (null, null, null, null); // he won't get there
    }

    /// <summary>One finger counts, and each press once.</summary>
    private void ReadSwipe()
    {
        var touches = Input.Touches;
        if (touches.Count != 1 || touches[0].Phase is TouchPhase.Ended or TouchPhase.Canceled)
        {
            (swipe, isSwipeUsed) = (default, false);
        }
        else if (!isSwipeUsed)
        {
            swipe += touches[0].Delta * (720 / MathF.Min(Screen.Width, Screen.Height * 0.5625f));
            if (DirectionOf(swipe) is { } chosen)
                (keptDirection, isSwipeUsed) = (chosen, true);
        }

        if (keptDirection is { } kept && !moveBoolIng && !dieBool)
        {
            keptDirection = null;
            moveDirection = kept;
            Slide(isSwipe: true);
        }
    }

    private int? DirectionOf(Vector2 way)
    {
        var (x, y) = (MathF.Abs(way.X), MathF.Abs(way.Y));
        if (MathF.Max(x, y) <= sensitivity || x == y)
            return null;
        return x > y ? (way.X < 0 ? 0 : 1) : (way.Y < 0 ? 3 : 2);
    }

    /// <summary>What would stop him on a way, and where; null if he would stay.</summary>
    internal (SceneObject Object, Vector3 End)? FindStop(Vector3 place, int way)
    {
        if (Look(place, way) is not { } hit)
            return null;

        var stop = hit.Collider.Object;
        float? before = stop.Tag switch
        {
            nameof(Obst.CubeArrow) or nameof(Obst.CubeStop) => -0.5f,
            _ when hit.Distance < Near => null,
            nameof(Obst.Wall) or nameof(Obst.CubeCorner) or nameof(Obst.CubeDanger) => 0.5f,
            nameof(Obst.CubeHoleVictory) => -0.01f,
            nameof(Obst.Reactive) => 1.25f,
            _ => null,
        };
        if (before == null)
            return null;

        var end = place + (direction[way] * (hit.Distance - before.Value));
        return (stop, new Vector3(MathF.Round(end.X, 2), 0, MathF.Round(end.Z, 2))); // rays are a little off
    }

    /// <summary>Lists what he notices on a way, the nearest first.</summary>
    internal void FindMet(Vector3 from, Vector3 to, List<Hit3D> met)
    {
        var height = Vector3.UnitY * HeightOfContacts;
        Physics3D.CastLine(from + height, to + height, met, noticed);
    }

    private Hit3D? Look(Vector3 place, int way) =>
        Physics3D.CastRay(place + rayPoint.LocalPosition, direction[way], FarthestStop, DatasInfo.layerMask);

    /// <summary>Sends him as far as he can slide.</summary>
    private void Slide(bool isSwipe = false)
    {
        UIManager.Instance.HideMoveTips();
        Tweens.Kill(dimianObj, complete: true);
        Tweens.Kill(dimianOnAvator.Object, complete: true); // he may still be shaking his head
        Forget();
        if (FindStop(moveObj.Position, moveDirection) is not { } stop)
        {
            if (isSwipe)
                Refuse();
            return;
        }

        endPoint = stop.End;
        isBouncing = stop.Object.Tag == nameof(Obst.Reactive);
        if (isBouncing)
            Log.Info($"反弹器 方向...{moveDirection},{endPoint}");
        curCubeCorner = stop.Object.Find<CubeCorner>(In.Parents);
        curCubeDanger = stop.Object.Find<CubeDanger>();
        curCubeWall = stop.Object.Find<CubeWall>();
        moveBoolIng = true;
        PlayAnim(showCount > 0 ? AnimName.jump01 : AnimName.walk01);
    }

    /// <summary>He stands before it already.</summary>
    private void Refuse()
    {
        Refusal.Show(dimianOnAvator.Object);
        if (Look(moveObj.Position, moveDirection)?.Collider.Object.Find<CubeWall>() is var wall && wall != null)
            wall.Play();
    }

    private void Move(float way)
    {
        var from = moveObj.Position;
        var rest = endPoint - from;
        var length = rest.Length();
        var step = MathF.Min(way, length);
        if (step > 0)
            Pass(from, rest / length * step);
        if (isSentElsewhere || !moveBoolIng || step < length)
        {
            isSentElsewhere = false;
            return;
        }

        moveObj.Position = endPoint;
        Arrive();
    }

    /// <summary>Meets what lies on the way, one after the other, however far a frame takes him.</summary>
    private void Pass(Vector3 from, Vector3 way)
    {
        var ahead = Vector3.Normalize(way);
        var start = from - (ahead * Overlap);
        FindMet(start, from + way, contacts);
        foreach (var contact in contacts)
        {
            if (contact.Collider == lastMet)
                continue;

            lastMet = contact.Collider;
            moveObj.Position = start + (ahead * contact.Distance);
            trigger.OnTriggerEnter(contact.Collider);
            if (isSentElsewhere || gameOver || !moveBoolIng)
                return;
        }

        moveObj.Position = from + way;
    }

    private void Arrive()
    {
        StartRoutine(PlayAnim1(AnimName.jump03, 0.1f));
        if (curCubeCorner != null)
        {
            moveDirection = curCubeCorner.Turn(moveDirection);
            GoOn();
        }
        else if (curCubeTeleport != null)
        {
            var target = curCubeTeleport.GetGlobalPos();
            curCubeTeleport = null;
            StartRoutine(MoveTele(target));
        }
        else if (curCubeArrow != null)
        {
            moveDirection = curCubeArrow.dir;
            GoOn();
        }
        else
        {
            moveBoolIng = false;
            if (curCubeWall != null)
                curCubeWall.Play();
            if (isBouncing)
                Bounce();
            if (curCubeDanger != null)
                OnResult(isSuccess: false);
        }
    }

    /// <summary>He has touched a pad, and comes back to where he has to stop.</summary>
    private void Bounce()
    {
        SoundManager.Instance.Play(SoundId.MoveUp1);
        dimianObj.PunchPosition(direction[moveDirection] * ToPad, BounceTime, swings: 1, elasticity: 0);
        dimianOnAvator.PunchPosition(direction[moveDirection] * ToPad, BounceTime, swings: 1, elasticity: 0);
    }

    private void GoOn()
    {
        moveBoolIng = false;
        Slide();
    }

    private void Forget()
    {
        lastMet = null;
        (curCubeCorner, curCubeTeleport, curCubeArrow, curCubeDanger, curCubeWall) = (null, null, null, null, null);
    }

    /// <summary>He sinks with all his bricks, and comes up elsewhere.</summary>
    private IEnumerator<Wait> MoveTele(Vector3 target)
    {
        dieBool = true;
        var depth = -(showCount * DimianItem.Height) - 0.9f;
        SoundManager.Instance.Play(SoundId.level_fade_out);
        yield return Wait.For(moveObj.MoveLocalYTo(depth, TeleportTime));
        moveObj.Position = target with { Y = depth };
        SoundManager.Instance.Play(SoundId.level_fade_in);
        yield return Wait.For(moveObj.MoveLocalYTo(0, TeleportTime));
        endPoint = moveObj.Position = target;
        dieBool = false;
    }
}
