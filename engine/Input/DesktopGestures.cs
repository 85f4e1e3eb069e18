using System.Numerics;

namespace Engine;

/// <summary>
/// The second finger of those who have only a mouse: it is there while they hold Control, and moves against the first one
/// round a place beside where they pressed.
/// </summary>
internal sealed class SecondFinger
{
    private const int Number = 1;
    private const float Reach = 0.12f; // from the place to each finger, in widths of the picture

    private Vector2? middle;
    private Vector2 last;

    /// <summary>Follows what happened to the first finger or the key.</summary>
    /// <param name="first">Where the first finger is, if there shall be a second one.</param>
    public void Follow(Vector2? first)
    {
        if (first is not { } place)
        {
            if (middle != null)
                Input.Post(new InputEvent(InputKind.Up, last, Number));
            middle = null;
        }
        else if (middle is { } center)
        {
            last = (2 * center) - place;
            Input.Post(new InputEvent(InputKind.Move, last, Number));
        }
        else if (!Input.IsTouching(Number))
        {
            middle = place + new Vector2(Screen.Width * (place.X < Screen.Width / 2f ? Reach : -Reach), 0);
            last = (2 * middle.Value) - place;
            Input.Post(new InputEvent(InputKind.Down, last, Number));
        }
    }

    public void Forget() => middle = null;
}

/// <summary>Shaking for those who don't hold the screen in their hands: they shake its window, or press a key.</summary>
internal sealed class Shaking
{
    private const float Seconds = 0.5f;
    private const float LeastSwing = 20; // pixels
    private const int Turns = 3;

    private readonly Queue<float> turns = [];
    private Vector2 lastPlace;
    private Vector2 lastTurn;
    private float end;

    /// <summary>Units of gravity. Among the three directions, one always gets a strong push.</summary>
    public Vector3 Push
    {
        get
        {
            if (Time.RealNow >= end)
                return default;

            var turned = Time.RealNow * 40;
            return 4 * new Vector3(MathF.Sin(turned), MathF.Sin(turned + (MathF.PI * 2 / 3)), MathF.Sin(turned - (MathF.PI * 2 / 3)));
        }
    }

    public void Begin() => end = Time.RealNow + Seconds;

    /// <summary>The window is shaken when it goes to and fro fast enough.</summary>
    public void MoveWindow(Vector2 place)
    {
        var swing = lastPlace - lastTurn;
        if (Vector2.Dot(place - lastPlace, swing) < 0)
        {
            lastTurn = lastPlace;
            if (swing.Length() >= LeastSwing)
                turns.Enqueue(Time.RealNow);
            while (turns.Count > 0 && turns.Peek() < Time.RealNow - 1)
                turns.Dequeue();
            if (turns.Count >= Turns)
                Begin();
        }

        lastPlace = place;
    }
}
