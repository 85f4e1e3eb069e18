using System.Numerics;

public static class ConfigUti
{
    /// <summary>Makes the folder in which a file shall lie.</summary>
    public static void CheckDir(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
    }
}

/// <summary>A point, and whether a ray reaches it.</summary>
public class RayCheckModel
{
    public Vector3 Target;
    public bool CheckResult;
}

/// <summary>What a member is called where people edit it.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class EnumLabelAttribute(string label, params int[] order) : Attribute
{
    public string label = label;
    public int[] order = order;
}
