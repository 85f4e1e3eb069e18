using System.Numerics;

namespace Engine;

/// <summary>
/// A flat piece of toy water in space, with waves, and foam round all solid things that stand or swim in it. What falls into
/// it splashes.
/// </summary>
[Order(int.MaxValue)] // when everybody has moved
public sealed class WaterSurface : Renderer
{
    private const int MostRings = 4;
    private const float RingTime = 1.2f;
    private const float LeastFall = 1.5f; // units a second

    private static readonly Material water = new() { Shader = "Water" };
    private static Texture? strokes;

    /// <summary>Along x and z.</summary>
    public Vector2 Size = new(40, 40);

    /// <summary>Near what stands in it.</summary>
    public Color Color = Color.FromBytes(0xf2f7f3bd);

    public Color DeepColor = Color.FromBytes(0xf2e6ec8f);
    public Color FoamColor = Color.White;
    public float FoamWidth = 0.3f;

    /// <summary>After so many units, the pattern of waves repeats itself.</summary>
    public float WaveLength = 6;

    /// <summary>A template that is put where something falls in, for a few seconds.</summary>
    public SceneObject? SplashEffect;

    private readonly Mesh mesh = new();
    private readonly Vector4[] rings = new Vector4[MostRings];
    private readonly float[] ringSizes = new float[MostRings];
    private readonly Dictionary<Renderer, float> above = []; // with their heights
    private Waterline? waterline;
    private Vector2 meshSize;
    private int nextRing;

    public override Box Bounds => Box.Around(Transform.Position, new Vector3(Size.X, 0, Size.Y));

    private protected override Material UsualMaterial => water;

    /// <summary>Something falls in there: a ring runs over the water.</summary>
    /// <param name="size">That of the thing.</param>
    public void Splash(Vector3 place, float size = 1)
    {
        place.Y = Transform.Position.Y;
        foreach (var ring in rings)
            if (ring.W > 0.8f && Vector2.Distance(new Vector2(ring.X, ring.Y), new Vector2(place.X, place.Z)) < size)
                return; // another part of the same thing

        rings[nextRing] = new Vector4(place.X, place.Z, size / 2, 1);
        ringSizes[nextRing] = size;
        nextRing = (nextRing + 1) % MostRings;
        if (SplashEffect != null)
            Scene.Create(SplashEffect, place, Quaternion.Identity).Destroy(after: 2);
    }

    protected internal override void OnLateUpdate()
    {
        FindWhatFallsIn();
        for (var i = 0; i < MostRings; i++)
        {
            rings[i].Z += ringSizes[i] * 1.5f * Time.Step;
            rings[i].W = Math.Max(0, rings[i].W - (Time.Step / RingTime));
        }

        if (Picture.Drawing == null)
            return;

        waterline ??= new Waterline();
        waterline.Update(this, Bounds, FoamWidth);
        Values.Set("_Color", Color);
        Values.Set("_DeepColor", DeepColor);
        Values.Set("_FoamColor", FoamColor);
        Values.Set("_Waves", strokes != null ? strokes : strokes = MakeStrokes());
        Values.Set("_Waterline", waterline.Map);
        var area = waterline.Area;
        Values.Set("_WaterlineArea", new Vector4(area.Min, area.Width, area.Height));
        var (time, sway) = (Time.Now, 0.03f * MathF.Sin(Time.Now * 1.1f));
        Values.Set("_WavesPlace", new Vector4((0.02f * time) + sway, (0.015f * time) - sway, WaveLength, 0));
        Values.Set("_Foam", new Vector4(FoamWidth / waterline.Length, 1.75f + (0.25f * MathF.Sin(time * 1.1f)), time, 0));
        Values.Set("_RingCount", Array.Exists(rings, static ring => ring.W > 0) ? MostRings : 0);
        Values.Set("_Rings", rings);
    }

    protected internal override void Draw(DrawList list)
    {
        if (meshSize != Size)
            Lay();

        // Before all else that light shines through.
        list.Begin(SortingOrder, float.MaxValue, SortingLayerPlace);
        list.Shadows = Shadows.Receive;
        list.Add(mesh, 0, Material != null ? Material : UsualMaterial, Matrix4x4.CreateTranslation(Transform.Position));
        list.Shadows = default;
    }

    private void FindWhatFallsIn()
    {
        var level = Transform.Position.Y;
        var surface = Bounds;
        for (var i = Picture.Renderers.Count - 1; i >= 0; i--) // a splash adds others
        {
            var renderer = Picture.Renderers[i];
            if (!renderer.ThrowsShadow || !renderer.IsRunning)
                continue;

            var bounds = renderer.Bounds;
            if (bounds.Min.Y > level)
                above[renderer] = bounds.Min.Y;
            else if (above.Remove(renderer, out var before) && bounds.Meets(surface) && before - bounds.Min.Y > LeastFall * Time.Step)
                Splash(bounds.Center, Math.Clamp(Math.Max(bounds.Size.X, bounds.Size.Z), FoamWidth, WaveLength));
        }

        foreach (var renderer in above.Keys)
            if (renderer.IsDestroyed)
                above.Remove(renderer);
    }

    private void Lay()
    {
        meshSize = Size;
        mesh.Clear();
        foreach (var corner in (ReadOnlySpan<Vector2>)[new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)])
        {
            mesh.Vertices.Add(new Vector3(corner.X * Size.X, 0, corner.Y * Size.Y) / 2);
            mesh.Normals.Add(Vector3.UnitY);
        }

        mesh.Triangles.AddRange([0, 1, 2, 2, 3, 0]);
        mesh.Apply();
    }

    /// <summary>A few curved white strokes, which fit together when repeated.</summary>
    private static Texture MakeStrokes()
    {
        const int size = 256;
        const float length = 54;
        const float thickness = 3;
        ReadOnlySpan<Vector2> places = [new(60, 40), new(190, 96), new(88, 160), new(214, 216)];
        var made = new Texture(size, size) { Wrap = TextureWrap.Repeat };
        for (var y = 0; y < size; y++)
        {
            for (var x = 0; x < size; x++)
            {
                var nearest = float.MaxValue;
                foreach (var place in places)
                {
                    var (right, up) = (MathF.IEEERemainder(x - place.X, size), MathF.IEEERemainder(y - place.Y, size));
                    var along = Math.Clamp(right, -length / 2, length / 2);
                    nearest = Math.Min(nearest, new Vector2(right - along, up - (5 * MathF.Sin(along * 4 * MathF.PI / length))).Length());
                }

                var white = Math.Clamp(thickness + 0.5f - nearest, 0, 1);
                made[x, y] = new Color(white, white, white);
            }
        }

        return made;
    }
}
