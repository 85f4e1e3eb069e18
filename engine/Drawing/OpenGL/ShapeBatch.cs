using System.Runtime.InteropServices;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>Draws shapes, as many at once as look alike.</summary>
internal sealed unsafe class ShapeBatch
{
    private const int MostCorners = 65536; // at once, unless one shape has more

    private static readonly uint[] quad = [0, 1, 2, 2, 3, 0];

    private readonly GL gl;
    private readonly uint layout;
    private readonly uint cornerBuffer;
    private readonly List<Vertex> corners = [];
    private readonly List<uint> indices = [];

    public ShapeBatch(GL gl)
    {
        this.gl = gl;
        layout = gl.GenVertexArray();
        cornerBuffer = gl.GenBuffer();
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);
        gl.BindBuffer(BufferTargetARB.ElementArrayBuffer, gl.GenBuffer());

        var size = (uint)sizeof(Vertex);
        gl.VertexAttribPointer(0, 3, VertexAttribPointerType.Float, false, size, null);
        gl.VertexAttribPointer(1, 2, VertexAttribPointerType.Float, false, size, (void*)12);
        gl.VertexAttribPointer(2, 4, VertexAttribPointerType.UnsignedByte, true, size, (void*)20);
        for (var i = 0u; i < 3; i++)
            gl.EnableVertexAttribArray(i);

        // Shapes lie in the world already: to all of them, the matrix of meshes says "stay".
        for (var row = 0u; row < 4; row++)
            gl.VertexAttrib4(MeshStore.PlaceAttribute + row, row == 0 ? 1 : 0, row == 1 ? 1 : 0, row == 2 ? 1 : 0, row == 3 ? 1f : 0);
        gl.VertexAttrib3(MeshStore.NormalAttribute, 0f, 0f, 0f);
    }

    /// <summary>Draws an item and all that look like it and follow at once.</summary>
    /// <returns>The number of the first that is left.</returns>
    public int Draw(DrawList list, int first)
    {
        var look = list[first].Look;
        var next = first;
        while (next < list.Count)
        {
            var item = list[next];
            if (item.IsMesh || !(ReferenceEquals(item.Look, look) || item.Look.IsSame(look)) || (next > first && corners.Count + item.Corners > MostCorners))
                break;

            Add(item, list);
            next++;
        }

        Flush();
        return next;
    }

    private void Add(in DrawItem item, DrawList list)
    {
        var first = (uint)corners.Count;
        corners.AddRange(list.Vertices.Slice(item.Start, item.Corners));
        if (item.IndexCount == 0)
            foreach (var corner in quad)
                indices.Add(first + corner);
        foreach (var corner in list.Indices.Slice(item.FirstIndex, item.IndexCount))
            indices.Add(first + (uint)corner);
    }

    private void Flush()
    {
        gl.BindVertexArray(layout);
        gl.BindBuffer(BufferTargetARB.ArrayBuffer, cornerBuffer);

        // New memory each time, so that the card needn't finish with the old one first.
        gl.BufferData<Vertex>(BufferTargetARB.ArrayBuffer, CollectionsMarshal.AsSpan(corners), BufferUsageARB.StreamDraw);
        gl.BufferData<uint>(BufferTargetARB.ElementArrayBuffer, CollectionsMarshal.AsSpan(indices), BufferUsageARB.StreamDraw);
        gl.DrawElements(PrimitiveType.Triangles, (uint)indices.Count, DrawElementsType.UnsignedInt, null);
        corners.Clear();
        indices.Clear();
    }
}
