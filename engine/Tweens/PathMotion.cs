using System.Numerics;

namespace Engine;

public enum PathKind
{
    Straight,

    /// <summary>A smooth line through all points.</summary>
    CatmullRom,
}

/// <summary>Moves along points at an even pace, from where the object is.</summary>
internal sealed class PathMotion : Tween
{
    private const int PiecesPerCurve = 16;

    private readonly Transform mover;
    private readonly Vector3[] given;
    private readonly PathKind kind;
    private readonly bool isLocal;
    private readonly float lookAhead;
    private readonly Vector3[] points; // the start, then those given
    private readonly float[] lengths; // of the way up to the end of each piece
    private int reached;

    /// <param name="lookAhead">The part of the way by which the object looks ahead; 0 leaves its rotation alone.</param>
    public PathMotion(Transform mover, IReadOnlyList<Vector3> points, float duration, PathKind kind, bool isLocal, float lookAhead)
        : base(mover, points.Count > 0 ? duration : throw new ArgumentException("A path needs at least one point.")) // before it is listed
    {
        (this.mover, this.kind, this.isLocal, this.lookAhead) = (mover, kind, isLocal, lookAhead);
        given = [.. points];
        this.points = new Vector3[given.Length + 1];
        lengths = new float[(given.Length * PiecesPerCurve) + 1];
    }

    private Vector3 Position
    {
        get => isLocal ? mover.LocalPosition : mover.Position;
        set
        {
            if (isLocal)
                mover.LocalPosition = value;
            else
                mover.Position = value;
        }
    }

    private protected override void Begin()
    {
        points[0] = Position;
        for (var i = 0; i < given.Length; i++)
            points[i + 1] = IsRelative ? points[0] + given[i] : given[i];

        for (var i = 1; i < lengths.Length; i++)
            lengths[i] = lengths[i - 1] + Vector3.Distance(OnCurve(i - 1), OnCurve(i));
        if (IsBySpeed)
            Duration = TimeFor(lengths[^1]);
    }

    private protected override void Place(float part, int added)
    {
        var place = PieceAt(part);
        Position = OnCurve(place) + ((points[^1] - points[0]) * added);
        if (lookAhead > 0)
            Look(part);

        for (; reached < given.Length && place >= ((reached + 1) * PiecesPerCurve) - 0.01f; reached++)
            Reached?.Invoke(reached);
    }

    private protected override void Rewind() => reached = 0;

    private void Look(float part)
    {
        var from = Math.Min(part, 1 - lookAhead); // at the end it keeps its direction
        var direction = OnCurve(PieceAt(from + lookAhead)) - OnCurve(PieceAt(from));
        if (direction.LengthSquared() < 1e-8f)
            return;

        var rotation = Euler.Look(direction, Vector3.UnitY);
        if (isLocal)
            mover.LocalRotation = rotation;
        else
            mover.Rotation = rotation;
    }

    /// <summary>The piece, and the part of it, where a part of the whole length ends.</summary>
    private float PieceAt(float part)
    {
        var length = part * lengths[^1];
        var next = Array.BinarySearch(lengths, length);
        if (next < 0)
            next = ~next;
        next = Math.Clamp(next, 1, lengths.Length - 1);
        var size = lengths[next] - lengths[next - 1];
        return size > 0 ? next - 1 + ((length - lengths[next - 1]) / size) : next;
    }

    private Vector3 OnCurve(float piece)
    {
        var at = piece / PiecesPerCurve;
        var from = Math.Clamp((int)at, 0, given.Length - 1);
        var t = at - from;
        var (b, c) = (points[from], points[from + 1]);
        if (kind == PathKind.Straight)
            return Vector3.Lerp(b, c, t);

        // At the ends, the line goes on as it came.
        var a = from > 0 ? points[from - 1] : b + b - c;
        var d = from + 2 < points.Length ? points[from + 2] : c + c - b;
        return SmoothLine.Between(a, b, c, d, t);
    }
}
