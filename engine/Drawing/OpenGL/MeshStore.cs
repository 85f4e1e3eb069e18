using System.Numerics;
using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The meshes that are on the graphics card, drawn as often as they stand in the world.</summary>
internal sealed unsafe class MeshStore
{
    public const uint NormalAttribute = 3;
    public const uint PlaceAttribute = 5; // and the next three
    private const uint ShadeAttribute = 9;
    private const float SeenInShadows = 0.03f; // less is lost in their soft edges

    private readonly GL gl;
    private readonly uint placeBuffer;
    private readonly CardStore<Mesh, Stored> stored;
    private readonly List<Matrix4x4> places = [];
    private readonly List<Corner> corners = []; // kept, since some meshes change in each frame
    private readonly List<int> indices = [];

    public MeshStore(GL gl)
    {
        this.gl = gl;
        placeBuffer = gl.GenBuffer();
        stored = new CardStore<Mesh, Stored>(Free);
    }

    /// <summary>Draws an item and all of the same mesh and look that follow at once.</summary>
    /// <returns>The number of the first that is left.</returns>
    public int Draw(DrawList list, int first)
    {
        var (look, mesh, subMesh, isMirrored) = (list[first].Look, list[first].Mesh!, list[first].SubMesh, list[first].IsMirrored);
        var next = first;
        while (next < list.Count && list[next] is var item && !item.IsOnlyShadow && ReferenceEquals(item.Mesh, mesh) && item.SubMesh == subMesh && item.IsMirrored == isMirrored && item.Look.IsSame(look))
        {
            places.Add(list.Places[item.Place]);
            next++;
        }

        Draw(mesh, subMesh, withOutlines: true);
        return next;
    }

    /// <summary>Draws only what throws shadows, whatever it looks like.</summary>
    public void DrawCasters(DrawList list)
    {
        var last = default(DrawItem);
        for (var i = 0; i < list.Count; i++)
        {
            var item = list[i];
            if (!item.IsMesh || (item.Look.Shadows & Shadows.Cast) == 0 || !item.Material!.IsSolid)
                continue;

            if (!ReferenceEquals(item.Mesh, last.Mesh) || item.SubMesh != last.SubMesh)
                DrawCaster(last);
            places.Add(list.Places[item.Place]);
            last = item;
        }

        DrawCaster(last);
    }

    /// <summary>A number that changes when anything moves that throws shadows.</summary>
    public static int SumOfCasters(DrawList list)
    {
        var sum = default(HashCode);
        for (var i = 0; i < list.Count; i++)
        {
            var item = list[i];
            if (!item.IsMesh || (item.Look.Shadows & Shadows.Cast) == 0)
                continue;

            sum.Add(item.Mesh!.InstanceId);
            sum.Add(item.Mesh.Version);
            sum.AddBytes(MemoryMarshal.AsBytes(list.Places.Slice(item.Place, 1)));
        }

        return sum.ToHashCode();
    }

    /// <inheritdoc cref="CardStore{TObject, TStored}.FreeUnowned"/>
    public void FreeUnowned() => stored.FreeUnowned();

    private void Free(Stored gone)
    {
        gl.DeleteVertexArray(gone.Layout);
        gl.DeleteBuffer(gone.Corners);
        gl.DeleteBuffer(gone.Indices);
    }

    private void DrawCaster(in DrawItem item)
    {
        if (places.Count > 0)
            Draw(item.Mesh!.For(SeenInShadows), item.SubMesh, withOutlines: false);
    }

    private void Draw(Mesh mesh, int subMesh, bool withOutlines)
    {
        if (!stored.TryGet(mesh, out var found))
            stored[mesh] = found = Make();
        if (found.Version != mesh.Version || found.SubMeshes.Count <= subMesh)
            Upload(mesh, found);

        gl.BindVertexArray(found.Layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, placeBuffer);
        gl.BufferData<Matrix4x4>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(places), BufferUsageARB.StreamDraw);
        var (start, body, count) = found.SubMeshes[subMesh];
        gl.DrawElementsInstanced(PrimitiveType.Triangles, (uint)(withOutlines ? count : body), DrawElementsType.UnsignedInt, (void*)(start * sizeof(uint)), (uint)places.Count);
        places.Clear();
    }

    private Stored Make()
    {
        var made = new Stored(gl.GenVertexArray(), gl.GenBuffer(), gl.GenBuffer());
        gl.BindVertexArray(made.Layout);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, made.Indices);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, made.Corners);
        var size = (uint)sizeof(Corner);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, null);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, size, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)20);
        gl.VertexAttribPointer(NormalAttribute, 3, VertexAttribPointerType.Float, false, size, (void*)24);
        gl.VertexAttribPointer(4, 2, VertexAttribPointerType.Float, false, size, (void*)36);
        gl.VertexAttribPointer(ShadeAttribute, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)44);

        gl.BindBuffer(BufferTargetARB.ArrayBuffer, placeBuffer);
        for (var row = 0u; row < 4; row++)
        {
            gl.VertexAttribPointer(PlaceAttribute + row, 4, VertexAttribPointerType.Float, false, (uint)sizeof(Matrix4x4), (void*)(row * 16));
            gl.VertexAttribDivisor(PlaceAttribute + row, 1);
        }

        for (var i = 0u; i <= ShadeAttribute; i++)
            gl.EnableVertexAttribArray(i);
        return made;
    }

    private void Upload(Mesh mesh, Stored into)
    {
        corners.Clear();
        var (color, shade) = (Color.White, ShadeOf(Color.White));
        for (var i = 0; i < mesh.Vertices.Count; i++)
        {
            if (i < mesh.Colors.Count && mesh.Colors[i] != color)
                (color, shade) = (mesh.Colors[i], ShadeOf(mesh.Colors[i]));
            corners.Add(new Corner(
                new Vertex(mesh.Vertices[i], At(mesh.Uv, i), color.ToBytes()),
                i < mesh.Normals.Count ? mesh.Normals[i] : default,
                At(mesh.SecondUv, i),
                shade.ToBytes()));
        }

        gl.BindVertexArray(into.Layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, into.Corners);
        gl.BufferData<Corner>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(corners), BufferUsageARB.DynamicDraw);

        indices.Clear();
        into.SubMeshes.Clear();
        foreach (var triangles in mesh.SubMeshes)
        {
            // Outlines, which have no normals, go last, so that shadows can do without them.
            var start = indices.Count;
            AddTriangles(triangles, outlines: false);
            var body = indices.Count - start;
            AddTriangles(triangles, outlines: true);
            into.SubMeshes.Add((start, body, triangles.Count));
        }

        gl.BufferData<int>(BufferTargetARB.ElementArrayBuffer, CollectionsMarshal.AsSpan(indices), BufferUsageARB.DynamicDraw);
        into.Version = mesh.Version;

        void AddTriangles(List<int> triangles, bool outlines)
        {
            for (var i = 0; i + 2 < triangles.Count; i += 3)
                if (outlines == (mesh.Normals.Count > 0 && corners[triangles[i]].Normal == Vector3.Zero))
                    indices.AddRange(CollectionsMarshal.AsSpan(triangles).Slice(i, 3));
        }

        // Textures begin at their top.
        static Vector2 At(List<Vector2> uv, int corner) => corner < uv.Count ? uv[corner] with { Y = 1 - uv[corner].Y } : default;
    }

    /// <summary>Darker, and the hue purer: so the shade is painted in all our pictures.</summary>
    private static Color ShadeOf(Color color)
    {
        var most = Math.Max(Math.Max(color.R, Math.Max(color.G, color.B)), 0.001f);
        var dark = most * (0.46f + (0.45f * most));
        return new Color(dark * MathF.Pow(color.R / most, 1.3f), dark * MathF.Pow(color.G / most, 1.3f), dark * MathF.Pow(color.B / most, 1.3f));
    }

    private readonly record struct Corner(Vertex Vertex, Vector3 Normal, Vector2 SecondUv, uint Shade);

    private sealed record Stored(uint Layout, uint Corners, uint Indices)
    {
        public int Version { get; set; } = -1;

        public List<(int Start, int Body, int Count)> SubMeshes { get; } = [];
    }
}
