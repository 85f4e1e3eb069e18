using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RocketAim;

/// <summary>Points his bazooka at the finger and shoots when it is lifted. The higher the finger, the farther.</summary>
public sealed class Player : Fighter
{
    private const float Calm = 0.3f; // the touch that opened the level shoots nothing
    private const float Size = 1.5f;
    private const float Patience = 15; // before the hand comes
    private const float Near = 0.4f;
    private const float Steepest = 90;
    private const float Breath = 0.02f;
    private const float LongestStep = 0.06f; // seconds of flight, when the whole way is looked at
    private static readonly Color own = new(1, 0.78f, 0.17f);
    private static readonly Color danger = new(0.92f, 0.26f, 0.38f);

    public TouchInput touch = null!;
    public PointingHand finger = null!;

    // Where the hand's finger goes down, and where it is lifted.
    public Transform HandFrom = null!;
    public Transform HandTo = null!;
    public Camera gamCamera = null!;

    /// <summary>Raises the bazooka, by one length of <see cref="aniFix"/> a degree.</summary>
    public AnimationClip aim = null!;
    public float aniFix = 1 / 60f;

    /// <summary>Falls out of his hands when he dies.</summary>
    public SceneObject weapon = null!;

    // The rear and the muzzle of the barrel.
    public Transform bulletFrom = null!;
    public Transform bulletTo = null!;
    public SceneObject bulletTemplate = null!;

    /// <summary>Its children are dots along the way that the shell will really take.</summary>
    public SceneObject line1 = null!;

    /// <summary>Along the barrel: the power.</summary>
    public LineRenderer line2 = null!;

    /// <summary>Glows at the barrel's rear.</summary>
    public Transform dragPoint = null!;
    public Transform ground = null!;
    public float maxForce = 2;

    /// <summary>Where the finger is lifted, shot by shot, to win: in pixels of a picture of 720 x 1280. The hand shows it to those who are stuck.</summary>
    public List<Vector2> solution = [];
    public float releaseForce = 4.2f;

    private readonly List<SpriteRenderer> dots = [];
    private readonly Rest rest = new();
    private Vector2 releaseVelocity;
    private Vector2 pointer; // on the screen
    private bool canDrag;
    private bool isDrag;
    private bool isOver;
    private float blend;
    private int followed; // shots of the solution

    /// <summary>Whether he looks to the right.</summary>
    public bool JudueIsRight() => Transform.LocalScale.X < 0;

    public void BegainAim(PointerEvent eventData)
    {
        if (!canDrag || !MayShoot)
            return;

        isDrag = true;
        pointer = eventData.Position;
        Level.PlayAudio(LevelClip.Pull);
    }

    public void Aiming(PointerEvent eventData) => pointer = eventData.Position;

    public void EndAim(PointerEvent eventData)
    {
        if (!isDrag)
            return;

        isDrag = false;
        pointer = eventData.Position;
        if (Input.IsCanceled || !MayShoot)
            return;

        var shot = GetMousetInWord();
        Aim(shot);
        followed += followed < solution.Count && Vector2.Distance(shot, WorldOf(solution[followed])) < Near ? 1 : 0;
        Scene.Create(bulletTemplate, bulletTo.Position with { Z = 0 }, Quaternion.Identity, Level.explosionRoot).Get<Bullet>().Launch(releaseVelocity, Get<Collider2D>());
        ani.Transform.PunchPosition(new Vector3(0.12f, 0, 0), 0.3f, 1).For(this);
        Level.BulletNum--;
        if (!IsLesson || !MayShoot)
            finger.Done();
    }

    public void WinAni() => End("win");

    internal void LoseAni() => End("lose");

    protected override void OnCreate()
    {
        foreach (var dot in line1.Children)
            dots.Add(dot.Get<SpriteRenderer>());
        touch.BeginDragEvt += BegainAim;
        touch.DragEvt += Aiming;
        touch.EndDragEvt += EndAim;
        ShowAim(false);
    }

    protected override void OnEnable() => Tweens.CallLater(Calm, () => canDrag = true).For(this);

    protected override void OnStart()
    {
        if (!IsLesson)
            finger.Done(); // until the player is stuck
    }

    protected override void OnUpdate()
    {
        rest.Count();
        if (!rest.HasJustPassed(Patience) || !MayShoot || finger.Way.Count > 0)
            return;

        if (followed < solution.Count && Level.bullets.Count - Level.BulletNum == followed)
            Help(WorldOf(solution[followed]));
        else
            GameHeader.SwellAgain();
    }

    protected override void OnLateUpdate()
    {
        if (isDie || isOver)
            return;

        var isShown = finger.IsPressing && !isDrag;
        if (isShown)
            Aim(gamCamera.CanvasToWorld(finger.Transform.LocalPosition.Flat(), (UiRect)finger.Object.Parent!.Transform, -gamCamera.Transform.Position.Z).Flat());
        else if (isDrag && MayShoot)
            Aim(GetMousetInWord());
        else
            aim.Sample(ani.Object, blend + (Breath * MathF.Sin(Time.Now * 3)));
        ShowAim(isShown || isDrag);
    }

    protected override void OnDie()
    {
        ShowAim(false);
        var dropped = Scene.Create(weapon, bulletFrom.Position, Quaternion.Identity, Level.explosionRoot);
        dropped.Get<Body2D>().Velocity = new Vector2(0, 3);
        Level.Lose();
    }

    /// <summary>Whether the hand shows every shot, as in the first levels; from then on, the player has to find out.</summary>
    private bool IsLesson => solution.Count == 0;

    private bool MayShoot => !isDie && !isOver && Level.CanCon;

    private Vector2 GetMousetInWord() => gamCamera.ScreenToWorld(pointer, -gamCamera.Transform.Position.Z).Flat();

    private Vector2 WorldOf(Vector2 pixel) => gamCamera.Transform.Position.Flat() + ((pixel - new Vector2(360, 640)) * gamCamera.OrthographicSize / 640);

    private void Help(Vector2 goal)
    {
        HandTo.Position = new Vector3(goal, 0);
        HandFrom.Object.Active = HandTo.Object.Active = true;
        finger.Show(HandFrom, HandTo);
    }

    private void End(string clip)
    {
        isOver = true;
        isDrag = false;
        ShowAim(false);
        ani.Play(clip);
    }

    private void Aim(Vector2 at)
    {
        Raise(at - Transform.Position.Flat());
        var (muzzle, rear) = (bulletTo.Position.Flat(), bulletFrom.Position.Flat());
        var barrel = muzzle - rear;
        if (barrel.Length() > maxForce)
            barrel *= maxForce / barrel.Length();
        var power = Math.Clamp(MathF.Abs(at.Y - muzzle.Y) * 0.1f, 0.1f, 1) + 0.25f;
        releaseVelocity = barrel * releaseForce * 3 * power;

        line2.Points.Clear();
        line2.Points.Add(new Vector3(muzzle, 0));
        line2.Points.Add(new Vector3(muzzle - barrel, 0));
        dragPoint.Position = line2.Points[1];
        dragPoint.LocalScale = new Vector3(power);
        ShowWay(new Flight(new Vector3(muzzle, 0), new Vector3(releaseVelocity, 0), new Vector3(Physics2D.Gravity, 0)));
    }

    private void Raise(Vector2 way)
    {
        var angle = MathF.Atan2(way.Y, way.X) * 180 / MathF.PI;
        var isRight = MathF.Abs(angle) <= Steepest;
        Transform.LocalScale = new Vector3(isRight ? -Size : Size, Size, 1);
        var elevation = isRight ? angle : 180 - angle;
        blend = elevation is >= 0 and <= Steepest ? elevation * aniFix : 0;
        aim.Sample(ani.Object, blend);
    }

    private void ShowWay(Flight flight)
    {
        var fall = -Physics2D.Gravity.Y;
        var up = flight.Velocity.Y / fall;
        var height = MathF.Max(flight.From.Y - ground.Position.Y, 0);
        var duration = up + MathF.Sqrt((up * up) + (2 * height / fall));
        var step = duration / (MathF.Max(flight.Velocity.Y, 0) + dots.Count);

        var met = FindEnd(flight, duration);
        var isTaught = finger.Way.Count > 0; // later, the player has to judge himself
        var pulse = isTaught && met is Enemy ? 1.3f + (0.2f * MathF.Sin(Time.Now * 12)) : 1;
        for (var i = 0; i < dots.Count; i++)
        {
            dots[i].Transform.Position = flight.PlaceAfter((i + 0.5f) * step);
            dots[i].Transform.LocalScale = new Vector3((1.2f - (0.05f * i)) * pulse);
            dots[i].Color = met == this ? danger : own;
        }
    }

    /// <returns>Whom the shell would hit first, if anybody.</returns>
    private Fighter? FindEnd(Flight flight, float duration)
    {
        var highest = flight.Velocity.Y / -Physics2D.Gravity.Y; // until then, the shell passes its shooter
        var place = flight.From.Flat();
        for (var time = LongestStep; time < duration + LongestStep; time += LongestStep)
        {
            var next = flight.PlaceAfter(time).Flat();
            if (Physics2D.CastLine(place, next, triggers: false) is { } hit && (time > highest || hit.Collider.Object != Object))
                return hit.Collider.Object.Find<Fighter>();
            place = next;
        }

        return null;
    }

    private void ShowAim(bool isShown) => line1.Active = line2.Object.Active = dragPoint.Object.Active = isShown;
}

internal static class Flatten
{
    public static Vector2 Flat(this Vector3 point) => new(point.X, point.Y);
}
