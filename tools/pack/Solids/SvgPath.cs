using System.Globalization;
using System.Numerics;
using System.Text.RegularExpressions;

namespace Pack.Solids;

/// <summary>Reads the text of an SVG path into lines of points. A closed line ends where it began.</summary>
internal sealed partial class SvgPath
{
    private const int CurveSteps = 10;

    private readonly List<List<Vector2>> lines = [];
    private readonly Queue<string> words;
    private Vector2 pen, handle;
    private char last;

    private SvgPath(string text) => words = new Queue<string>(Word().Matches(text).Select(match => match.Value));

    public static List<List<Vector2>> Read(string text)
    {
        var path = new SvgPath(text);
        var command = 'M';
        while (path.words.Count > 0)
        {
            if (char.IsLetter(path.words.Peek()[0]))
                command = path.words.Dequeue()[0];
            path.Draw(command);
            path.last = char.ToUpperInvariant(command);
            // Further numbers after a move are lines.
            command = command switch { 'M' => 'L', 'm' => 'l', _ => command };
        }

        return path.lines;
    }

    private void Draw(char command)
    {
        var origin = char.IsLower(command) ? pen : Vector2.Zero;
        switch (char.ToUpperInvariant(command))
        {
            case 'M': pen = Point(origin); lines.Add([pen]); break;
            case 'L': LineTo(Point(origin)); break;
            case 'H': LineTo(new Vector2(origin.X + Number(), pen.Y)); break;
            case 'V': LineTo(new Vector2(pen.X, origin.Y + Number())); break;
            case 'C': CurveTo(Point(origin), Point(origin), Point(origin)); break;
            case 'S': CurveTo(Mirrored('C', 'S'), Point(origin), Point(origin)); break;
            case 'Q': QuadraticTo(Point(origin), Point(origin)); break;
            case 'T': QuadraticTo(Mirrored('Q', 'T'), Point(origin)); break;
            case 'A': ArcTo(new Vector2(Number(), Number()), Number(), Number() != 0, Number() != 0, Point(origin)); break;
            case 'Z': LineTo(lines[^1][0]); break;
            default: throw new FormatException($"'{command}' is no path command.");
        }
    }

    private void LineTo(Vector2 end)
    {
        if (last == 'Z')
            GoOnFromStart();
        if (end != pen)
            lines[^1].Add(end);
        pen = end;
    }

    private void GoOnFromStart()
    {
        lines.Add([pen]);
        last = ' ';
    }

    private void CurveTo(Vector2 first, Vector2 second, Vector2 end)
    {
        var start = pen;
        for (var i = 1; i <= CurveSteps; i++)
        {
            float t = (float)i / CurveSteps, s = 1 - t;
            LineTo((s * s * s * start) + (3 * s * s * t * first) + (3 * s * t * t * second) + (t * t * t * end));
        }

        handle = second;
    }

    private void QuadraticTo(Vector2 control, Vector2 end)
    {
        CurveTo(Vector2.Lerp(pen, control, 2 / 3f), Vector2.Lerp(end, control, 2 / 3f), end);
        handle = control;
    }

    // The centre is found as in the appendix of the SVG standard.
    private void ArcTo(Vector2 radii, float degrees, bool large, bool sweep, Vector2 end)
    {
        var turn = Matrix3x2.CreateRotation(degrees * MathF.PI / 180);
        Matrix3x2.Invert(turn, out var back);
        Vector2 ToCircle(Vector2 point) => Vector2.Transform(point, back) / radii;

        Vector2 from = ToCircle(pen), to = ToCircle(end), half = (to - from) / 2;
        var grow = MathF.Max(1, half.Length());
        var reach = MathF.Sqrt(MathF.Max(0, (grow * grow / half.LengthSquared()) - 1));
        var centre = ((from + to) / 2) + (new Vector2(-half.Y, half.X) * (large == sweep ? -reach : reach));

        float start = Angle(from - centre), angle = Angle(to - centre) - start;
        if (sweep && angle < 0) angle += MathF.Tau;
        if (!sweep && angle > 0) angle -= MathF.Tau;
        var steps = (int)MathF.Ceiling(MathF.Abs(angle) / MathF.PI * 2 * CurveSteps);
        for (var i = 1; i < steps; i++)
        {
            var (sine, cosine) = MathF.SinCos(start + (angle * i / steps));
            LineTo(Vector2.Transform((centre + (grow * new Vector2(cosine, sine))) * radii, turn));
        }

        LineTo(end);
    }

    private Vector2 Mirrored(params ReadOnlySpan<char> curves) => curves.Contains(last) ? (2 * pen) - handle : pen;

    private static float Angle(Vector2 direction) => MathF.Atan2(direction.Y, direction.X);

    private Vector2 Point(Vector2 origin) => origin + new Vector2(Number(), Number());

    private float Number() => float.Parse(words.Dequeue(), CultureInfo.InvariantCulture);

    [GeneratedRegex(@"[A-Za-z]|[-+]?(\d+\.?\d*|\.\d+)([eE][-+]?\d+)?")]
    private static partial Regex Word();
}
