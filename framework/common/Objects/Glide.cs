using System.Numerics;
using Engine;

namespace War.Common;

/// <summary>Takes an object to a point in real time, so that it also arrives while the game stands still.</summary>
internal static class Glide
{
    /// <param name="heights">How high above the start it is after so many seconds. Without one, it goes straight to the goal.</param>
    public static IEnumerator<Wait> To(Transform thing, Vector3 goal, float seconds, Curve? heights, Action? callBack)
    {
        var (startTime, start) = (Time.ExactRealNow, thing.Position);
        while (true)
        {
            var passed = (float)(Time.ExactRealNow - startTime);
            thing.Position = Vector3.Lerp(start, goal, seconds > 0 ? Math.Min(passed / seconds, 1) : 1);
            if (passed >= seconds)
                break;

            if (heights != null)
                goal.Y = start.Y + heights.At(passed);
            yield return Wait.Frame;
        }

        callBack?.Invoke();
    }
}
