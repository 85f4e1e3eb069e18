using System.Numerics;

namespace Flights;

public static class LineSmoother
{
    /// <summary>Adds points wherever two are far apart, on a curve through all of them.</summary>
    /// <param name="outPoints">Replaced by a larger one when it is full.</param>
    /// <returns>How many points there are now.</returns>
    public static int SmoothLine(int inputNum, Vector3[] inputPoints, float segmentSize, ref Vector3[] outPoints)
    {
        var count = 0;
        for (var i = 0; i < inputNum; i++)
        {
            Append(inputPoints[i], ref outPoints, ref count);
            if (i == inputNum - 1)
                break;

            var segments = (int)(Vector3.Distance(inputPoints[i], inputPoints[i + 1]) / segmentSize);
            for (var k = 1; k < segments; k++)
                Append(PointBetween(inputPoints, inputNum, i, (float)k / segments), ref outPoints, ref count);
        }

        return count;
    }

    private static void Append(Vector3 point, ref Vector3[] points, ref int count)
    {
        points[count++] = point;
        if (count == points.Length)
            Array.Resize(ref points, count * 2);
    }

    private static Vector3 PointBetween(Vector3[] points, int count, int i, float part)
    {
        var (from, to) = (points[i], points[i + 1]);
        return Engine.SmoothLine.Between(i > 0 ? points[i - 1] : from + from - to, from, to, i + 2 < count ? points[i + 2] : to + to - from, part);
    }
}
