using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BubbleShooterEnter;

/// <summary>The running game: the player aims, a bubble flies, and what it does to the board is shown.</summary>
public sealed class BubbleGame : Component
{
    private const float Speed = 16;
    private const float BurstPace = 0.04f;
    private const float FallPace = 0.03f;
    private const float LowestAim = 0.3f; // over the mouth; below it, the finger takes the shot back
    private const int FewShots = 3;
    private const float Patience = 5;
    private const float Between = 5; // degrees from one shot that the puffer considers to the next

    public SceneObject BubbleTemplate = null!;
    public SceneObject PopTemplate = null!;
    public Transform Mouth = null!;
    public Puffer Puffer = null!;
    public SpriteRenderer Crab = null!;
    public Sprite SadCrab = null!;
    public AimLine Line = null!;
    public School School = null!;

    /// <summary>In the puffer's mouth.</summary>
    public Bubble Loaded = null!;

    /// <summary>The one after that, which the crab has ready.</summary>
    public Bubble Held = null!;

    public Text Guests = null!;
    public TextMesh Shots = null!;
    public PointingHand Hand = null!;

    private readonly Bubble?[] seen = new Bubble?[Board.CellCount];
    private readonly Flight flight = new();
    private readonly Outcome outcome = new();
    private readonly Board trial = new();
    private CopyPool bubbles = null!;
    private CopyPool pops = null!;
    private LevelMap map = null!;
    private Bubble? flying;
    private char color;
    private float flown;
    private float waited;
    private int score;
    private bool isDecided;
    private bool isFollowing;

    private static BubbleShooterEnter Entry => BubbleShooterEnter.Instance;

    private static bool IsPlaying => Entry.Events.GameStatus == GameStatus.Playing;

    private Vector2 MouthPlace => new(Mouth.LocalPosition.X, Mouth.LocalPosition.Y);

    /// <summary>The finger is down, there.</summary>
    internal void Aim(Vector2 finger)
    {
        if (!IsPlaying)
            return;

        if (Puffer.Aim == null && AngleTo(finger) != null)
            Sounds.Instance.Play("aim");
        ShowAim(finger);
    }

    /// <summary>The finger leaves the screen, there.</summary>
    internal void Shoot(Vector2 finger)
    {
        StopAiming();
        if (isDecided || !IsPlaying || AngleTo(finger) is not { } angle)
            return;

        if (flying != null)
        {
            Refusal.Show(Held.Object);
            return;
        }

        Hand.Done();
        flight.Aim(map.Board, MouthPlace, angle);
        color = map.Spit();
        flying = Take(color, MouthPlace);
        flown = 0;
        Loaded.Object.Active = false;
        Puffer.Spit();
        Sounds.Instance.Play("shot");
        ShowCounts();
        if (map.Shots <= FewShots)
        {
            Shots.Transform.PunchScale(new Vector3(0.5f), 0.5f, swings: 2);
            Sounds.Instance.Play("few");
        }
    }

    internal void StopAiming()
    {
        Line.Hide();
        Puffer.Aim = null;
    }

    protected override void OnStart()
    {
        map = Entry.LevelData.Map;
        bubbles = new CopyPool(BubbleTemplate, Object);
        pops = new CopyPool(PopTemplate, Object);
        for (var cell = 0; cell < seen.Length; cell++)
            if (map.Board[cell] != Board.Nothing)
                seen[cell] = Take(map.Board[cell], Board.PlaceOf(cell));
        if (Entry.levelId > 1)
            Hand.Done();
        ShowCounts();
        Load();
    }

    protected override void OnUpdate()
    {
        if (!IsPlaying)
            return;

        FollowHand();
        Consider();
        if (flying == null)
            return;

        flown += Speed * Time.Step;
        var left = flown;
        for (var i = 1; i < flight.Corners.Count; i++)
        {
            var (from, to) = (flight.Corners[i - 1], flight.Corners[i]);
            var length = Vector2.Distance(from, to);
            if (left < length)
            {
                flying.Transform.LocalPosition = new Vector3(Vector2.Lerp(from, to, left / length), 0);
                return;
            }

            left -= length;
        }

        Land(flying);
    }

    private float? AngleTo(Vector2 finger)
    {
        var point = Transform.PointToLocal(Camera.Main!.ScreenToWorld(finger, 10));
        var way = new Vector2(point.X, point.Y) - MouthPlace;
        return way.Y < LowestAim ? null : Math.Clamp(MathF.Atan2(way.X, way.Y) * 180 / MathF.PI, -Flight.Widest, Flight.Widest);
    }

    private void ShowAim(Vector2 finger)
    {
        var angle = AngleTo(finger);
        Puffer.Aim = angle;
        if (angle == null || flying != null || isDecided)
        {
            Line.Hide();
            return;
        }

        flight.Aim(map.Board, MouthPlace, angle.Value);
        Line.Show(flight, map.Current);
    }

    /// <summary>The hand that shows how to play really aims.</summary>
    private void FollowHand()
    {
        var isSeen = Hand.Way.Count > 0 && Hand.Get<Image>().Color.A == 1 && Input.AllTouches.Count == 0;
        if (isSeen)
            ShowAim(new Vector2(Hand.Transform.Position.X, Hand.Transform.Position.Y));
        else if (isFollowing)
            StopAiming();
        isFollowing = isSeen;
    }

    /// <summary>While the player thinks for long, the puffer looks to where the next bubble would do most.</summary>
    private void Consider()
    {
        if (flying != null || isDecided || isFollowing || Input.AllTouches.Count > 0)
        {
            waited = 0;
            Puffer.Glance = 0;
        }
        else if (waited < Patience && (waited += Time.Step) >= Patience)
        {
            Puffer.Glance = FindBestAngle();
        }
    }

    private float FindBestAngle()
    {
        var (best, most) = (0f, 0);
        for (var angle = -Flight.Widest; angle <= Flight.Widest; angle += Between)
        {
            trial.CopyFrom(map.Board);
            flight.Aim(trial, MouthPlace, angle);
            trial.Land(flight.Goal, map.Current, outcome);
            if (outcome.Burst.Count + outcome.Fallen.Count > most)
                (best, most) = (angle, outcome.Burst.Count + outcome.Fallen.Count);
        }

        return best;
    }

    private Bubble Take(char piece, Vector2 place)
    {
        var bubble = bubbles.Take(Object).Get<Bubble>();
        bubble.Transform.LocalPosition = new Vector3(place, 0);
        bubble.Show(piece);
        return bubble;
    }

    /// <summary>The crab hands over the next bubble.</summary>
    private void Load()
    {
        Loaded.Object.Active = map.Shots > 0;
        Loaded.Show(map.Current);
        Held.Object.Active = map.Shots > 1;
        Held.Show(map.Next);
        foreach (var ready in (ReadOnlySpan<Bubble>)[Loaded, Held])
        {
            ready.Transform.LocalScale = Vector3.Zero;
            ready.Transform.ScaleTo(1, 0.2f).Ease(Ease.OutBack);
        }
    }

    private void ShowCounts()
    {
        Guests.Content = map.Board.Guests.ToString(CultureInfo.InvariantCulture);
        Shots.Content = map.Shots.ToString(CultureInfo.InvariantCulture);
    }

    private void Land(Bubble bubble)
    {
        flying = null;
        var (goal, place) = (flight.Goal, Board.PlaceOf(flight.Goal));
        seen[goal] = bubble;
        bubble.Transform.LocalPosition = new Vector3(place, 0);
        for (var cell = 0; cell < seen.Length; cell++)
            if (cell != goal && seen[cell] != null && Vector2.Distance(Board.PlaceOf(cell), place) < 1)
                seen[cell]!.Wobble(place);
        Sounds.Instance.Play("stick");

        map.Board.Land(goal, color, outcome);
        var length = ShowOutcome();
        ShowCounts();
        if (map.Board.Guests == 0)
            StartRoutine(Win(length));
        else if (map.Shots == 0)
            StartRoutine(Lose(length));
        else
            Load();
    }

    /// <returns>How long it takes.</returns>
    private float ShowOutcome()
    {
        score += outcome.Burst.Count + (2 * outcome.Fallen.Count);
        var time = 0f;
        for (var i = 0; i < outcome.Burst.Count; i++, time += BurstPace)
        {
            var bubble = Remove(outcome.Burst[i]);
            if (bubble.IsUrchin)
                Later(time, () => Sounds.Instance.Play("urchin"));
            PopLater(time, bubble, i);
        }

        foreach (var cell in outcome.Melted)
        {
            var bubble = seen[cell]!;
            Later(time, () =>
            {
                Sounds.Instance.Play("melt");
                bubble.Ice.Active = false;
            });
        }

        foreach (var cell in outcome.Fallen)
        {
            var bubble = Remove(cell);
            Later(time, () => Drop(bubble));
            time += FallPace;
        }

        return time;
    }

    private Bubble Remove(int cell)
    {
        var bubble = seen[cell]!;
        seen[cell] = null;
        return bubble;
    }

    private void Later(float time, Action call) => Tweens.CallLater(time, call).For(this);

    private void PopLater(float time, Bubble bubble, int number) => Later(time, () =>
    {
        PopTune.Instance.Play(number);
        Pop(bubble);
    });

    private void Pop(Bubble bubble)
    {
        FreeGuest(bubble);
        var pop = pops.Take(bubble.Transform.Position, parent: Object);
        pop.Transform.LocalScale = new Vector3(bubble.IsUrchin ? 2 : 1);
        Later(0.6f, () => pops.Return(pop));
        bubbles.Return(bubble.Object);
    }

    private void Drop(Bubble bubble)
    {
        FreeGuest(bubble);
        bubble.Fall(fallen =>
        {
            Sounds.Instance.Play("drop");
            Pop(fallen);
        });
    }

    private void FreeGuest(Bubble bubble)
    {
        if (!bubble.HasGuest)
            return;

        bubble.Guest.Active = false;
        School.Free(new Vector2(bubble.Transform.LocalPosition.X, bubble.Transform.LocalPosition.Y));
        Sounds.Instance.Play("free");
    }

    private IEnumerator<Wait> Win(float length)
    {
        isDecided = true;
        yield return Wait.Seconds(length + 0.3f);
        School.Dance();
        Puffer.Cheer();
        Sounds.Instance.Play("cheer");
        var left = 0;
        for (var cell = 0; cell < seen.Length; cell++)
            if (seen[cell] != null)
                PopLater(0.02f * left, Remove(cell), left++);
        yield return Wait.Seconds(0.8f);
        Entry.Finish(score, bWin: true);
    }

    private IEnumerator<Wait> Lose(float length)
    {
        isDecided = true;
        yield return Wait.Seconds(length + 0.2f);
        Puffer.Spit();
        Puffer.Weep();
        Crab.Sprite = SadCrab;
        pops.Take(Mouth.Position, parent: Object);
        Sounds.Instance.Play("hiccup");
        foreach (var bubble in seen)
            if (bubble != null && bubble.HasGuest)
                bubble.Guest.Transform.PunchScale(new Vector3(0.35f), 1, swings: 4);
        yield return Wait.Seconds(0.8f);
        Entry.Finish(score, bWin: false);
    }
}
