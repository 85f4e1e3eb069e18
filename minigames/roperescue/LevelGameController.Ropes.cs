using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace RopeRescue;

/// <summary>Draws ropes from one post to another. Each costs its length.</summary>
public sealed partial class LevelGameController
{
    private const float Touch = 50; // canvas units around what can be tied
    private const float Half = 0.3f; // of a post's width
    private const float UsualHeight = 1280;

    /// <summary>Where the finger draws, such as the height. Where it is 0, the finger's own place counts.</summary>
    public Vector3 ropeFixedOffset = new(0, 1.1f, 0);

    public SceneObject ropeTemplate = null!;

    // Heard while a rope is drawn, and when it is tied.
    public SoundSource towSound = null!;
    public SoundClip towCompletedClip = null!;
    public float towCompletedVolume = 0.45f;

    private readonly List<InteractableObject> posts = [];
    private InteractableObject? startGo;
    private InteractableObject? endGo;
    private bool isDown;
    private Vector2 finger;
    private Vector2 lastMousePos;

    public Rope? currentRope { get; private set; }

    /// <summary>Those that are tied, and whole.</summary>
    public List<Rope> ropeGoList { get; } = [];

    public int ropeCount { get; private set; }

    public int restRopeLength { get; private set; }

    public bool isDraggingRope => currentRope != null;

    internal void Add(InteractableObject post) => posts.Add(post);

    public InteractableObject Get(int stakeID) => posts.Find(post => post.stakeID == stakeID)!;

    /// <summary>Where the finger is, at the height of the ropes.</summary>
    public Vector3 GetMouseWorldPos()
    {
        var ray = cameraManager.mainCamera.RayThrough(finger);
        var distance = ray.Direction.Y < -0.01f ? (ropeFixedOffset.Y - ray.Origin.Y) / ray.Direction.Y : 100;
        return ray.Origin + (ray.Direction * distance);
    }

    /// <summary>A place, but for the axes on which another one isn't 0.</summary>
    public static Vector3 CorrectPos(Vector3 point, Vector3 offset) =>
        new(offset.X != 0 ? offset.X : point.X, offset.Y != 0 ? offset.Y : point.Y, offset.Z != 0 ? offset.Z : point.Z);

    public void StartGenerateRope(InteractableObject start)
    {
        if (restRopeLength <= 0)
        {
            Refuse(start);
            return;
        }

        startGo = start;
        start.PlayConnectEffect();
        start.Swell(true);
        currentRope = Scene.Create(ropeTemplate, aliveSolver.Object).Get<Rope>();
        currentRope.startTrans.Position = start.connectPoint.Position;
        Pull();
    }

    /// <summary>The finger lets go of the rope.</summary>
    public void EndGenerateRope()
    {
        towSound.Pause();
        if (endGo == null || Vector3.Distance(startGo!.connectPoint.Position, endGo.connectPoint.Position) > restRopeLength || startGo.IsTiedTo(endGo))
        {
            if (endGo != null)
                Refuse(endGo);
            DeleteRope();
            return;
        }

        DelayLinkRope();
    }

    public void DeleteRope()
    {
        currentRope!.Object.Destroy();
        Forget();
        UpdateRopeLengthUI(restRopeLength);
    }

    public void UpdateRopeLengthUI(int len) => uiGame.ShowLength(len, currentRope != null ? currentRope.endTrans.Position : null);

    /// <summary>What is left of the budget after so much rope.</summary>
    private int RestAfter(float length)
    {
        var rest = restRopeLength - length;
        return rest < 0.5f ? 0 : (int)MathF.Ceiling(rest - 0.0001f);
    }

    private void DelayLinkRope()
    {
        var (rope, start, end) = (currentRope!, startGo!, endGo!);
        restRopeLength = RestAfter(Vector3.Distance(start.connectPoint.Position, end.connectPoint.Position));
        rope.Tie(start, end, LiftOver(start.connectPoint.Position, end.connectPoint.Position));
        rope.deduceHpInterval = ropeDeduceHpInterval;
        ropeGoList.Add(rope);
        ropeCount++;
        start.connectRopeList.Add(end.stakeID);
        end.connectRopeList.Add(start.stakeID);
        start.PlayConnectEffect();
        end.PlayConnectEffect();
        towSound.PlayOneShot(towCompletedClip, towCompletedVolume);
        Forget();
        UpdateRopeLengthUI(restRopeLength);
        uiGame.startButton.Object.Active = true;
        noviceGuide.EnterNextNoviceGuide(start.stakeID, end.stakeID);
    }

    private void Forget()
    {
        if (startGo != null)
            startGo.Swell(false);
        if (endGo != null)
            endGo.Swell(false);
        (currentRope, startGo, endGo) = (null, null, null);
    }

    private static void Refuse(InteractableObject post) => Refusal.Show(post.Look.Object);

    /// <returns>Whether the finger went down in this frame.</returns>
    private bool ReadFinger()
    {
        var wasDown = isDown;
        isDown = Input.IsHeld(Key.MouseLeft);
        if (isDown)
            finger = Input.Pointer;
        return isDown && !wasDown;
    }

    private void Draw(bool isPressed)
    {
        if (isPressed && currentRope == null && FindPost() is var post && post != null)
            StartGenerateRope(post);
        if (currentRope == null)
            return;

        if (isDown)
            Pull();
        else
            EndGenerateRope();
    }

    private void Pull()
    {
        var over = FindPost();
        if (over == startGo)
            over = null;
        if (over != endGo)
        {
            if (endGo != null)
                endGo.Swell(false);
            endGo = over;
            if (over != null)
            {
                over.Swell(true);
                over.PlayConnectEffect();
            }
        }

        // It sticks to what the finger is over, and ends where the budget does.
        var from = startGo!.connectPoint.Position;
        var way = (over != null ? over.connectPoint.Position : CorrectPos(GetMouseWorldPos(), ropeFixedOffset)) - from;
        var length = way.Length();
        if (length > restRopeLength)
            way *= restRopeLength / length;
        from.Y += LiftOver(from, from + way);
        currentRope!.startTrans.Position = from;
        currentRope.endTrans.Position = from + way;
        currentRope.rope.Length = way.Length();
        UpdateRopeLengthUI(RestAfter(way.Length()));

        var isMoving = Vector2.Distance(finger, lastMousePos) > 0.05f;
        lastMousePos = finger;
        if (isMoving && !towSound.IsPlaying)
            towSound.Play();
        else if (!isMoving && towSound.IsPlaying)
            towSound.Pause();
    }

    protected override void OnTouchCancel()
    {
        if (currentRope == null)
            return;

        towSound.Pause();
        DeleteRope();
    }

    /// <summary>How much higher than its posts' places a rope is tied, to lie on those that it crosses.</summary>
    private float LiftOver(Vector3 from, Vector3 to)
    {
        var lift = 0f;
        foreach (var rope in ropeGoList)
            if (rope.IsCrossedBy(from, to))
                lift = MathF.Max(lift, rope.Lift + (rope.rope.Radius * 2));
        return lift;
    }

    /// <summary>What the finger is on, or very near to. Of two posts that it is on, the one before hides the one behind.</summary>
    private InteractableObject? FindPost()
    {
        InteractableObject? nearest = null;
        var reach = Touch * Screen.Height / UsualHeight;
        foreach (var post in posts)
        {
            var head = post.connectPoint.Position + new Vector3(0, 0.4f, 0);
            var (top, foot) = (Seen(head), Seen(post.Transform.Position));
            var way = foot - top;
            var part = Math.Clamp(Vector2.Dot(finger - top, way) / MathF.Max(way.LengthSquared(), 1), 0, 1);
            var distance = MathF.Max(Vector2.Distance(finger, top + (way * part)) - Vector2.Distance(top, Seen(head + new Vector3(Half, 0, 0))), 0);
            if (distance < reach || (distance == reach && nearest != null && post.Transform.Position.Z < nearest.Transform.Position.Z))
                (nearest, reach) = (post, distance);
        }

        return nearest;
    }

    private Vector2 Seen(Vector3 place)
    {
        var seen = cameraManager.mainCamera.WorldToScreen(place);
        return new Vector2(seen.X, seen.Y);
    }
}
