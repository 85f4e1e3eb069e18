/*
 * Runs the program of one glyph and draws its contours on a GlyphPath. Draw resets the state; Run
 * then gathers numbers until a step uses them up and the list is cleared. A called part runs
 * through Run again, one level deeper, with the same numbers, point and hint count. Steps are
 * relative to the point reached last, which is kept without the pose; the pose is applied only to
 * what is handed to the path.
 */
using System.Numerics;

namespace Engine;

/// <summary>Runs the little programs of <see cref="CompactOutlines"/>: numbers, then what to draw with them.</summary>
internal sealed class CompactPen(FontBytes bytes)
{
    private const int DeepestCall = 10;
    private const int MostSteps = 100_000; // a damaged font may call itself again and again

    /// <summary>
    /// Read but not yet used. The list outlasts calls, so a part can use its caller's numbers and
    /// leave some behind.
    /// </summary>
    private readonly List<float> numbers = [];
    private GlyphPath path = null!;
    private Matrix3x2 pose;
    private CompactOutlines.Index parts;
    private CompactOutlines.Index sharedParts;
    private Vector2 point;
    /// <summary>
    /// Counted only to know how long the masks are that must be skipped.
    /// </summary>
    private int hints;
    /// <summary>
    /// Shared by all levels, because parts that call others many times could run very long without
    /// ever going too deep.
    /// </summary>
    private int stepsLeft;
    private bool isDrawing;

    public void Draw((long Start, long End) program, CompactOutlines.Index parts, CompactOutlines.Index sharedParts, in Matrix3x2 pose, GlyphPath path)
    {
        (this.parts, this.sharedParts, this.pose, this.path) = (parts, sharedParts, pose, path);
        (point, hints, stepsLeft, isDrawing) = (Vector2.Zero, 0, MostSteps, false);
        numbers.Clear();
        Run(program, 0);
        // No move follows the last contour to end it.
        EndContour();
    }

    /// <returns>Whether the glyph goes on after it.</returns>
    private bool Run((long Start, long End) program, int depth)
    {
        if (depth > DeepestCall)
            throw new InvalidDataException("A glyph of the font calls itself.");

        for (var at = program.Start; at < program.End;)
        {
            if (stepsLeft-- == 0)
                throw new InvalidDataException("A glyph of the font doesn't end.");

            var step = bytes.Byte(at++);
            switch (step)
            {
                case 28:
                    numbers.Add(bytes.Short(at));
                    at += 2;
                    continue;
                case 255:
                    // The lower 16 bits are the fraction: 98,304 is 1.5.
                    numbers.Add((int)bytes.UInt(at) / 65536f);
                    at += 4;
                    continue;
                case >= 32:
                    numbers.Add(CompactOutlines.ReadSmall(bytes, step, ref at));
                    continue;
                case 10 or 29:
                    // False means that the whole glyph ended inside the part, so it is passed up
                    // through every level.
                    if (!Run(Part(step == 10 ? parts : sharedParts), depth + 1))
                        return false;
                    continue;
                case 11:
                    return true;
                case 14:
                    return false;
                case 1 or 3 or 18 or 23:
                    // Two numbers make a hint. If the glyph's width stands in front, the count is
                    // odd and the division drops it.
                    hints += numbers.Count / 2;
                    break;
                case 19 or 20:
                    // Numbers still waiting here are hints without a step of their own, and must
                    // be counted before the mask is measured.
                    hints += numbers.Count / 2;
                    // The mask has one bit for each hint, in whole bytes: nine hints take two.
                    // Left in place, they would be run as steps.
                    at += (hints + 7) / 8;
                    break;
                case 12:
                    Flex(bytes.Byte(at++));
                    break;
                default:
                    DrawStep(step);
                    break;
            }

            // Numbers and calls never get here, as they continue above; what they leave has to
            // last until the next step.
            numbers.Clear();
        }

        return true;
    }

    /// <summary>Small numbers mean the parts used most: they count from the middle of the list.</summary>
    private (long Start, long End) Part(CompactOutlines.Index list)
    {
        // In a list of 200 parts, -107 means the first and 92 the last. Without any number the
        // result is -1, which fails the check below.
        var middle = list.Count < 1240 ? 107 : list.Count < 33900 ? 1131 : 32768;
        var number = numbers.Count > 0 ? (int)numbers[^1] + middle : -1;
        if (number < 0 || number >= list.Count)
            throw new InvalidDataException("A glyph of the font lacks a part.");

        // Takes off just the part's own number; those before it are for the part.
        numbers.RemoveAt(numbers.Count - 1);
        return list[number];
    }

    private void DrawStep(int step)
    {
        var count = numbers.Count;
        switch (step)
        {
            case 4: // up
                // Moves count from the end of the list, so a glyph width in front of their numbers
                // is passed over.
                Move(0, Number(count - 1));
                break;
            case 21:
                Move(Number(count - 2), Number(count - 1));
                break;
            case 22: // across
                Move(Number(count - 1), 0);
                break;
            case 5:
                Lines(0, count);
                break;
            case 6 or 7:
                // One number for each line, level and upright in turn. Step 6 begins with a level
                // one, step 7 with an upright one.
                for (var i = 0; i < count; i++)
                    Line(i % 2 == step - 6 ? new Vector2(numbers[i], 0) : new Vector2(0, numbers[i]));
                break;
            case 8:
                Curves(0, count);
                break;
            case 24: // curves, then a line
                Curves(0, count - 2);
                Lines(count - 2, count);
                break;
            case 25: // lines, then a curve
                Lines(0, count - 6);
                Curves(count - 6, count);
                break;
            case 26 or 27:
                FlatCurves(isUpright: step == 26);
                break;
            case 30 or 31:
                TurningCurves(isUpright: step == 30);
                break;
        }
    }

    /// <summary>
    /// A step with too few numbers gets 0 for the missing ones instead of failing.
    /// </summary>
    private float Number(int index) => index >= 0 && index < numbers.Count ? numbers[index] : 0;

    private Vector2 Pair(int index) => new(Number(index), Number(index + 1));

    private void Move(float x, float y)
    {
        // Only ends the old contour. The next one begins with the first line or curve, so several
        // moves in a row leave no empty contours.
        EndContour();
        point += new Vector2(x, y);
    }

    private void EndContour()
    {
        if (isDrawing)
            path.End();
        isDrawing = false;
    }

    private void BeginContour()
    {
        if (!isDrawing)
            path.Begin(Vector2.Transform(point, pose));
        isDrawing = true;
    }

    private void Line(Vector2 step)
    {
        BeginContour();
        point += step;
        path.LineTo(Vector2.Transform(point, pose));
    }

    private void Curve(Vector2 first, Vector2 second, Vector2 third)
    {
        BeginContour();
        // Each of the three steps starts where the one before it ended, not at the start of the
        // curve.
        var control = point + first;
        var secondControl = control + second;
        point = secondControl + third;
        path.CurveTo(Vector2.Transform(control, pose), Vector2.Transform(secondControl, pose), Vector2.Transform(point, pose));
    }

    private void Lines(int from, int to)
    {
        for (var i = from; i + 1 < to; i += 2)
            Line(Pair(i));
    }

    private void Curves(int from, int to)
    {
        for (var i = from; i + 5 < to; i += 6)
            Curve(Pair(i), Pair(i + 2), Pair(i + 4));
    }

    /// <summary>Curves that begin and end upright, or level. One more number in front bends the first one.</summary>
    private void FlatCurves(bool isUpright)
    {
        // A curve takes four numbers, so a count such as 5 or 9 shows that there is one more in
        // front.
        var i = numbers.Count % 4 == 0 ? 0 : 1;
        var aside = i == 0 ? 0 : numbers[0];
        for (; i + 3 < numbers.Count; i += 4)
        {
            var (start, end) = (numbers[i], numbers[i + 3]);
            if (isUpright)
                Curve(new Vector2(aside, start), Pair(i + 1), new Vector2(0, end));
            else
                Curve(new Vector2(start, aside), Pair(i + 1), new Vector2(end, 0));
            aside = 0;
        }
    }

    /// <summary>Curves that begin upright and end level, or the other way round, in turn. One more number bends the last end.</summary>
    private void TurningCurves(bool isUpright)
    {
        for (var i = 0; i + 3 < numbers.Count; i += 4)
        {
            // Just the last curve can have five left: of nine numbers, the first curve sees nine
            // and gets 0, the second sees five and takes the ninth.
            var rest = numbers.Count - i == 5 ? numbers[i + 4] : 0;
            if (isUpright)
                Curve(new Vector2(0, numbers[i]), Pair(i + 1), new Vector2(numbers[i + 3], rest));
            else
                Curve(new Vector2(numbers[i], 0), Pair(i + 1), new Vector2(rest, numbers[i + 3]));
            isUpright = !isUpright;
        }
    }

    /// <summary>Two curves that meet in a shallow dent.</summary>
    private void Flex(int kind)
    {
        switch (kind)
        {
            case 34:
                Curve(new Vector2(Number(0), 0), Pair(1), new Vector2(Number(3), 0));
                // Takes back the height that the first curve gained, so the dent ends level with
                // its start.
                Curve(new Vector2(Number(4), 0), new Vector2(Number(5), -Number(2)), new Vector2(Number(6), 0));
                break;
            case 35:
                Curves(0, 12);
                break;
            case 36:
                Curve(Pair(0), Pair(2), new Vector2(Number(4), 0));
                // The last step undoes all upright steps before it, for the same reason.
                Curve(new Vector2(Number(5), 0), Pair(6), new Vector2(Number(8), -Number(1) - Number(3) - Number(7)));
                break;
            case 37:
                var way = Pair(0) + Pair(2) + Pair(4) + Pair(6) + Pair(8);
                Curves(0, 6);
                // The eleventh number goes along the direction in which the dent is longer; the
                // other one returns to where it began. If the five steps add up to (50, 3), the
                // last step is (Number(10), -3).
                Curve(Pair(6), Pair(8), Math.Abs(way.X) > Math.Abs(way.Y) ? new Vector2(Number(10), -way.Y) : new Vector2(-way.X, Number(10)));
                break;
        }
    }
}
