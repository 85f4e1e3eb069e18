using System.Numerics;
using Engine;
using War.Common;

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
        moving = LastingRoutine.Start(this, Move(pos, fTime, callBack));
    }

    public IEnumerator<Wait> Move(Vector3 pos, float fTime, Action? callBack) => Glide.To(Transform, pos, fTime, heightCurve, callBack);
}
