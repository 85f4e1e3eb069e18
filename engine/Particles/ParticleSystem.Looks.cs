using System.Numerics;

namespace Engine;

/// <summary>How particles are drawn.</summary>
public sealed partial class ParticleSystem
{
    private readonly Shape shape = new();

    protected internal override void Draw(DrawList list)
    {
        if (count == 0)
            return;

        shape.Clear();
        var toWorld = InWorld ? Matrix4x4.Identity : Transform.ToWorld;
        var scale = Transform.Scale.X;
        if (Look == ParticleLook.Mesh)
            DrawMeshes(list, toWorld, scale);
        else
            DrawCards(list, toWorld, scale);
    }

    private void DrawCards(DrawList list, in Matrix4x4 toWorld, float scale)
    {
        var forward = -list.DirectionTo(Transform.Position);
        var (right, up) = Look == ParticleLook.Plane ? (Transform.Right, Transform.Up) : Across(forward);
        var texture = Texture;
        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            var life = particle.Age / particle.Lifetime;
            var frame = FindFrame(particle, life);
            if (frame.Texture != texture) // sprites of one atlas are drawn at once
            {
                Flush(list, texture);
                texture = frame.Texture;
            }

            var size = frame.Size * (particle.Size * Size.At(life, particle.Luck) * scale / 2);
            var (across, along) = Look == ParticleLook.Stretched
                ? StretchCard(Vector3.TransformNormal(particle.Velocity, toWorld), forward, size)
                : TurnCard(right, up, particle.Angle, size);
            var color = (particle.Color * Colors.At(life)).ToBytes();
            AddCard(Vector3.Transform(particle.Position, toWorld), across, along, frame.Uv, color);
        }

        Flush(list, texture);
    }

    private static (Vector3 Right, Vector3 Up) Across(Vector3 forward)
    {
        var right = Vector3.Cross(Vector3.UnitY, forward);
        right = right.LengthSquared() < 1e-6f ? Vector3.UnitX : Vector3.Normalize(right);
        return (right, Vector3.Cross(forward, right));
    }

    private static (Vector3 Across, Vector3 Along) TurnCard(Vector3 right, Vector3 up, float angle, Vector2 size)
    {
        var (sin, cos) = MathF.SinCos(angle * MathF.PI / 180);
        return (((right * cos) + (up * sin)) * size.X, ((up * cos) - (right * sin)) * size.Y);
    }

    private (Vector3 Across, Vector3 Along) StretchCard(Vector3 velocity, Vector3 forward, Vector2 size)
    {
        var speed = velocity.Length();
        var way = speed > 1e-4f ? velocity / speed : Across(forward).Right;
        var side = Vector3.Cross(forward, way);
        side = side.LengthSquared() < 1e-6f ? Vector3.Zero : Vector3.Normalize(side); // seen from behind, there is nothing to see
        return (way * (size.X + (speed * Stretch / 2)), side * size.Y);
    }

    private (Texture? Texture, Rect Uv, Vector2 Size) FindFrame(in Particle particle, float life)
    {
        var frames = Sprites.Count > 0 ? Sprites.Count : Columns * Rows;
        var part = Frames switch
        {
            ParticleFrames.FromAny => (life + particle.Luck) % 1,
            ParticleFrames.Any => particle.Luck,
            _ => life,
        };
        var frame = Math.Min((int)(part * frames), frames - 1);
        if (Sprites.Count > 0)
            return Sprites[frame] != null ? (Sprites[frame].Texture, Sprites[frame].Uv, Sprites[frame].Size) : default; // that picture is missing

        var size = new Vector2(1f / Columns, 1f / Rows);
        return (Texture, new Rect(new Vector2(frame % Columns, Rows - 1 - (frame / Columns)) * size, size), Vector2.One);
    }

    private void AddCard(Vector3 center, Vector3 across, Vector3 along, Rect uv, uint color)
    {
        var first = shape.Corners.Count;
        var (bottom, top) = (1 - uv.Y, 1 - uv.Max.Y); // textures begin at their top
        shape.Corners.Add(new Vertex(center - across - along, new Vector2(uv.X, bottom), color));
        shape.Corners.Add(new Vertex(center + across - along, new Vector2(uv.Max.X, bottom), color));
        shape.Corners.Add(new Vertex(center + across + along, new Vector2(uv.Max.X, top), color));
        shape.Corners.Add(new Vertex(center - across + along, new Vector2(uv.X, top), color));
        shape.AddQuad(first);
    }

    private void Flush(DrawList list, Texture? texture)
    {
        list.Add(shape, texture, Material, Matrix4x4.Identity, Color.White);
        shape.Clear();
    }

    private void DrawMeshes(DrawList list, in Matrix4x4 toWorld, float scale)
    {
        if (Mesh == null)
            return;

        for (var i = 0; i < count; i++)
        {
            ref var particle = ref particles[i];
            var life = particle.Age / particle.Lifetime;
            var place = Matrix4x4.CreateScale(particle.Size * Size.At(life, particle.Luck) * scale)
                * Matrix4x4.CreateFromQuaternion(Euler.ToRotation(StartAngles + new Vector3(0, 0, particle.Angle)));
            place *= Matrix4x4.CreateFromQuaternion(InWorld ? Quaternion.Identity : Transform.Rotation);
            place.Translation = Vector3.Transform(particle.Position, toWorld);

            // Solid ones are drawn by the card from the mesh that it has; the others have colours of their own.
            if (Material != null && Material.IsSolid)
                list.Add(Mesh, 0, Material, place);
            else
                AddMesh(Mesh, place, (particle.Color * Colors.At(life)).ToBytes());
        }

        Flush(list, Texture);
    }

    private void AddMesh(Mesh mesh, in Matrix4x4 place, uint color)
    {
        var first = shape.Corners.Count;
        for (var i = 0; i < mesh.Vertices.Count; i++)
        {
            var uv = mesh.Uv.Count > 0 ? mesh.Uv[i] : Vector2.Zero;
            var own = mesh.Colors.Count > 0 ? Color.Multiply(mesh.Colors[i].ToBytes(), color) : color;
            shape.Corners.Add(new Vertex(Vector3.Transform(mesh.Vertices[i], place), uv with { Y = 1 - uv.Y }, own));
        }

        foreach (var corner in mesh.Triangles)
            shape.Triangles.Add(first + corner);
    }
}
