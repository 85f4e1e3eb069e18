using System.Numerics;

namespace Engine;

/// <summary>
/// A component that decides where its object, and all below it, can be touched. A graphic is found only where all filters on
/// it and above it accept the point.
/// </summary>
public interface IRaycastFilter
{
    bool Accepts(Vector2 screenPoint);
}
