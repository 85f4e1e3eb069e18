using System.Numerics;

/// <summary>A point, and whether a ray reaches it.</summary>
public class RayCheckModel
{
    public Vector3 Target;
    public bool CheckResult;
}
