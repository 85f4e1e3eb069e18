namespace Engine;

/// <summary>How much the last frame had to draw, for those who look for what is slow. Nobody counts unless it is switched on.</summary>
public static class DrawCounts
{
    private static int calls;
    private static int materials;
    private static int vertices;

    public static bool IsOn { get; set; }

    /// <summary>Neighbours that look the same take one.</summary>
    public static int Calls { get; private set; }

    public static int MaterialChanges { get; private set; }

    public static int Vertices { get; private set; }

    internal static void BeginPicture()
    {
        (Calls, MaterialChanges, Vertices) = (calls, materials, vertices);
        calls = materials = vertices = 0;
    }

    internal static void Add(DrawList list)
    {
        DrawItem last = default;
        for (var i = 0; IsOn && i < list.Count; i++)
        {
            var item = list[i];
            vertices += item.IsMesh ? item.Mesh!.Vertices.Count : item.Corners;
            if (i == 0 || !ReferenceEquals(item.Material, last.Material))
                materials++;
            if (i == 0 || !item.Look.IsSame(last.Look) || !ReferenceEquals(item.Mesh, last.Mesh) || item.SubMesh != last.SubMesh)
                calls++;
            last = item;
        }
    }

    internal static void Reset()
    {
        IsOn = false;
        BeginPicture();
        BeginPicture();
    }
}
