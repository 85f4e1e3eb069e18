using System.Numerics;
using Engine;

namespace RopeBoard;

public enum RopeState
{
    plugged,
    unplugged,
}

/// <summary>
/// A rope that hangs from the hanger and ends in a plug. Each has a depth of its own, so that ropes hang before each other
/// and never cut through one another.
/// </summary>
public sealed class Rope : Component
{
    private const float MoveTime = 0.25f;
    private const float CarrySpeed = 14;
    private const float SmallestWay = 0.2f; // of a finger that drags, and doesn't just tap
    private const float NutGap = 0.2f; // from one rope to the next, above and below
    private const float PlugGap = 0.05f;
    private const float BombPlace = 0.62f; // on the rope, from above
    private const float KeyPlace = 0.42f;

    public ParticleRope body = null!;
    public RopeRenderer ropeRenderer = null!;
    public RopeLengthController lengthController = null!;
    public RopePlugger ropePlugger = null!;
    public RopeChecker ropeChecker = null!;
    public NutController nut = null!;
    public Boomer boomer = null!;

    /// <summary>Hangs on a rope that opens a lock.</summary>
    public SceneObject Key = null!;

    public SceneObject tangleParticleEffectKnut = null!;
    public SceneObject tangleParticleEffectPlugger = null!;

    /// <summary>The length at which reeling ends. One that a hand holds stays there.</summary>
    public float s_endLength = 0.05f;

    private int explosionCountdown = -1;
    private Vector3? carriedTo;

    public event Action<int>? OnChangeCurrentExplosionCountdown;

    /// <summary>Tells that the rope has been reeled up.</summary>
    public event Action? isEnd;

    public int ID { get; private set; }

    public int colorID { get; private set; }

    public PlugPlace? curPlugPlace { get; set; }

    public RopeState curRodState { get; private set; }

    /// <summary>A finger has taken the plug along, away from its place.</summary>
    internal bool IsCarried => carriedTo != null;

    internal PlugPlace PlaceBelow => PlugPlacesManager.instance.Row.MinBy(place => MathF.Abs(place.Transform.Position.X - carriedTo!.Value.X))!;

    /// <summary>The plug is on its way.</summary>
    public bool isPluggerBusy { get; private set; }

    public bool isFree { get; private set; }

    /// <summary>It has been reeled up.</summary>
    public bool IsDone { get; private set; }

    public RopeLock ropeLock { get; private set; } = new();

    public int ExplosionCountdownCurrent
    {
        get => explosionCountdown;
        set
        {
            explosionCountdown = value;
            OnChangeCurrentExplosionCountdown?.Invoke(value);
        }
    }

    public bool IsLocking => ropeLock.isLocking;

    /// <summary>Whether its plug is where it may leave from: in its own place, if there is one.</summary>
    public bool IsSameColor => (curPlugPlace != null && curPlugPlace.colorID == colorID) || !PlugPlacesManager.instance.IsHaveSameColor(colorID);

    private Vector3 PluggedPoint => curPlugPlace!.pluggedPlace.Position - new Vector3(0, 0, PlugGap * ID);

    public void Init(int ID, int colorID, RopeLock ropeLock, int explosionCountdown, PlugPlace place, Vector3 position)
    {
        (this.ID, this.ropeLock, this.explosionCountdown) = (ID, ropeLock, explosionCountdown);
        Object.Name = $"Rope{ID}";
        Transform.LocalPosition = position;
        Hang();
        body.Length = Transform.Position.Y - place.pluggedPlace.Position.Y - 0.2f; // taut, so that it comes to rest at once
        HaveBoomer();
        Key.Active = ropeLock.indexs is { Count: > 0 };
        UpdateMaterialColor(colorID);
        nut.ShowLocked(IsLocking);
        SitAt(place);
        body.Lay();
    }

    /// <summary>Lets the nut hold the rope.</summary>
    internal void Hang()
    {
        nut.Follow(null);
        nut.Transform.LocalPosition = new Vector3(0, 0, -NutGap * ID);
    }

    public bool HaveBoomer()
    {
        boomer.Object.Active = explosionCountdown >= 1;
        if (explosionCountdown >= 1)
            boomer.Init(explosionCountdown);
        return boomer.Object.Active;
    }

    public void UpdateMaterialColor(int colorID)
    {
        this.colorID = colorID;
        var colors = RopeManager.instance;
        var color = colors.materialRopeColors[colorID];
        (ropeRenderer.Color, ropeRenderer.SeamColor) = (color, colors.seamColors[colorID]);
        nut.SetColor(color);
        ropePlugger.Get<MeshRenderer>(In.AllChildren).Values.Set("_Color", color);
    }

    /// <summary>Makes a place the rope's own, and sets the plug there at once.</summary>
    public void SitAt(PlugPlace place)
    {
        if (curPlugPlace != null && curPlugPlace.curRopePlugger == ropePlugger)
            curPlugPlace.curRopePlugger = null;
        curPlugPlace = place;
        place.curRopePlugger = ropePlugger;
        SetPluggedAbs();
    }

    public void SetPluggedAbs()
    {
        StopMoving();
        ropePlugger.Transform.Position = PluggedPoint;
        curRodState = RopeState.plugged;
    }

    public void SetPlugged() => Move(RopeState.plugged, PluggedPoint);

    /// <summary>Lifts the plug, which hovers above its place.</summary>
    public void SetUnPlugged() => Move(RopeState.unplugged, curPlugPlace!.unplugPlace.Position);

    /// <summary>The hovering plug follows a finger along the row of places.</summary>
    internal void Carry(Ray finger)
    {
        var hover = curPlugPlace!.unplugPlace.Position;
        var x = finger.Origin.X + (finger.Direction.X * (hover.Z - finger.Origin.Z) / finger.Direction.Z);
        if (!IsCarried && MathF.Abs(x - hover.X) < SmallestWay)
            return;

        var places = PlugPlacesManager.instance.Row;
        if (!IsCarried)
            StopMoving();
        carriedTo = hover with { X = Math.Clamp(x, places.First().unplugPlace.Position.X, places.Last().unplugPlace.Position.X) };
    }

    /// <param name="keys">The ropes that this one unlocks; null if it is locked itself.</param>
    public void SetLocked(List<int>? keys)
    {
        Key.Active = keys != null;
        if (keys != null)
            ropeLock.indexs = keys;
        else
            ropeLock.isLocking = true;
        nut.ShowLocked(IsLocking);
    }

    public void SetUnLocked()
    {
        ropeLock = new RopeLock();
        nut.ShowLocked(false);
    }

    /// <summary>The rope crosses no other any more.</summary>
    public void IsFree() => RopeTangleGame.instance.IsFree(this);

    /// <summary>Lets go: it opens its locks and reels itself up.</summary>
    public void SetFree(Action? onDone)
    {
        foreach (var locked in ropeLock.indexs)
            if (RopeManager.instance.ropes.TryGetValue(locked, out var other))
            {
                other.ropeLock.isLocking = false;
                other.nut.ShowLocked(false);
            }

        isFree = true;
        ropeChecker.isCheckFree = false;
        StartRoutine(SetFreeIE(onDone));
    }

    public void UnLock()
    {
        if (!Key.Active)
            return;

        Key.Active = false;
        LockManager.instance.DestroyLockSceneObject();
    }

    public void ResetRopeLength()
    {
        Object.Active = true;
        lengthController.ResetLength();
    }

    protected override void OnFixedUpdate()
    {
        if (carriedTo is not { } goal)
            return;

        var place = ropePlugger.Transform.Position;
        var way = Vector3.Distance(place, goal);
        ropePlugger.MoveTo(Vector3.Lerp(place, goal, way > 0 ? MathF.Min(1, CarrySpeed * Time.Step / way) : 1));
    }

    protected override void OnLateUpdate()
    {
        if (boomer.Hangs)
            boomer.Transform.Position = PointOn(BombPlace) + new Vector3(0, -0.3f, -0.45f);
        if (Key.Active)
            Key.Transform.Position = PointOn(KeyPlace) + new Vector3(0, 0, -0.2f);
    }

    private Vector3 PointOn(float place)
    {
        var points = body.Positions;
        return points.Length > 0 ? points[(int)(place * (points.Length - 1))] : Transform.Position;
    }

    private void StopMoving()
    {
        Tweens.Kill(ropePlugger);
        (isPluggerBusy, carriedTo) = (false, null);
    }

    private void Move(RopeState state, Vector3 goal)
    {
        StopMoving();
        (isPluggerBusy, curRodState) = (true, state);
        var start = ropePlugger.Transform.Position;
        var falls = goal.Y < start.Y;
        Tweens.Number(0, 1, MoveTime, part =>
        {
            // First across, before the others, and then down into the socket; up, all at once.
            var (across, down) = falls ? (Smooth(part / 0.7f), Smooth((part - 0.45f) / 0.55f)) : (Smooth(part), Smooth(part));
            ropePlugger.MoveTo(new Vector3(float.Lerp(start.X, goal.X, across), float.Lerp(start.Y, goal.Y, down), float.Lerp(start.Z, goal.Z, down)));
        }).InFixedStep().For(ropePlugger).OnComplete(() => isPluggerBusy = false);

        static float Smooth(float part)
        {
            part = Math.Clamp(part, 0, 1);
            return part * part * (3 - (2 * part));
        }
    }

    private IEnumerator<Wait> SetFreeIE(Action? onDone)
    {
        while (isPluggerBusy)
            yield return Wait.EndOfFrame;

        var game = RopeTangleGame.instance;
        Log.Info("弹烟花!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");
        GameController.instance.AddConfetti(nut.Transform.Position);
        FreeEffect();
        while (body.Length > s_endLength)
            yield return Wait.EndOfFrame;

        Log.Info("@LOG SetFreeIE");
        game.Play(game.sound_chainfinish2);
        if (curPlugPlace != null && curPlugPlace.curRopePlugger == ropePlugger)
            curPlugPlace.curRopePlugger = null;
        IsDone = true;
        onDone?.Invoke();
        isEnd?.Invoke();
        if (s_endLength < 1)
            RopeManager.instance.RemoveRope(ID);
    }

    private void FreeEffect()
    {
        ropePlugger.LetGo();
        lengthController.ShortenRope(s_endLength < 1 ? 0 : 1.2f);
        nut.TurnNut();
        tangleParticleEffectKnut.Active = true;
        tangleParticleEffectPlugger.Active = true;
        boomer.BoomerJump();
        UnLock();
    }
}
