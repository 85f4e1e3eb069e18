using System.Numerics;
using Engine;

namespace War.Script;

/// <summary>Takes its object to a point, in a hop if it has a curve for the height.</summary>
public sealed class SimpleMove : Component
{
    /// <summary>How high above the start it is after so many seconds.</summary>
    public Curve heightCurve = new();

    private Routine? moving;

    /// <summary>Ends the move before, whose callback isn't called.</summary>
    /// <param name="fTime">Real seconds.</param>
    public void MoveTo(Vector3 pos, float fTime, Action? callBack)
    {
        moving?.Stop();
        moving = StartRoutine(Move(pos, fTime, callBack));
    }

    public IEnumerator<Wait> Move(Vector3 pos, float fTime, Action? callBack)
    {
        var (startTime, start) = (Time.ExactRealNow, Transform.Position);
        while (true)
        {
            var passed = (float)(Time.ExactRealNow - startTime);
            Transform.Position = Vector3.Lerp(start, pos, fTime > 0 ? Math.Min(passed / fTime, 1) : 1);
            if (passed >= fTime)
                break;

            pos.Y = start.Y + heightCurve.At(passed);
            yield return Wait.Frame;
        }

        callBack?.Invoke();
    }
}
