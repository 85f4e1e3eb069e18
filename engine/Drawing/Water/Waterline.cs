using System.Numerics;

namespace Engine;

/// <summary>A map of the water from above, which tells for each place how far it is to what stands in it.</summary>
internal sealed class Waterline
{
    /// <summary>The pixels from a thing to where it doesn't matter any more, as the shader Spread counts them.</summary>
    private const float Reach = 8;

    private const int Size = 192;
    private const float Depth = 1000;
    private const float Farthest = 60; // from the camera
    private const float Pause = 1 / 15f; // between two maps, which cost more than all the rest where there is no graphics card

    private static readonly Material cut = new() { Shader = "Waterline", Sides = Sides.Both };

    private readonly List<Renderer> standing = [];
    private readonly Material across = new() { Shader = "Spread" };
    private readonly Material up = new() { Shader = "Spread" };
    private SteadyArea steady;
    private int drawn;
    private float drawnAt = float.NegativeInfinity;

    public Waterline()
    {
        across.Values.Set("_Step", new Vector4(1f / Size, 0, 0, 0));
        up.Values.Set("_Step", new Vector4(0, 1f / Size, 0, 0));
    }

    public RenderTexture Map { get; } = new(Size, Size);

    /// <summary>Where the map lies in the world.</summary>

    public Rect Area { get; private set; } = new(0, 0, 1, 1);

    /// <summary>How far it is from a thing to where it doesn't matter any more.</summary>
    public float Length => Math.Max(Area.Width, Area.Height) * Reach / Size;

    /// <param name="water">The box around the surface, which is flat.</param>
    public void Update(WaterSurface surface, in Box water, float foamWidth)
    {
        var eye = Camera.Main;
        if (eye == null)
            return;

        standing.Clear();
        var around = Box.Empty;
        var sum = default(HashCode);
        foreach (var renderer in Picture.Renderers)
        {
            if (!renderer.ThrowsShadow || !renderer.IsRunning || ReferenceEquals(renderer, surface))
                continue;

            var bounds = renderer.Bounds;
            if (!bounds.Meets(water) || Vector3.Distance(Vector3.Clamp(eye.Transform.Position, bounds.Min, bounds.Max), eye.Transform.Position) > Farthest)
                continue;

            standing.Add(renderer);
            around = around.With(bounds);
            sum.Add(renderer.InstanceId);
            sum.Add(bounds);
        }

        if (standing.Count == 0)
            around = Box.Around(water.Center, Vector3.Zero);

        var low = Vector3.Max(around.Min, water.Min) - new Vector3(foamWidth * 3);
        var high = Vector3.Min(around.Max, water.Max) + new Vector3(foamWidth * 3);
        var side = Math.Max(Math.Max(high.X - low.X, high.Z - low.Z), foamWidth * 2.5f * Size / Reach);
        var (x, z) = ((low.X + high.X - side) / 2, (low.Z + high.Z - side) / 2);
        var area = steady.Around(new Rect(x, z, side, side));
        sum.Add(area);
        if (drawn == sum.ToHashCode() || Time.RealNow < drawnAt + Pause)
            return;

        (drawn, drawnAt, Area) = (sum.ToHashCode(), Time.RealNow, area);
        Draw(water.Max.Y);
    }

    private void Draw(float level)
    {
        // From above, x goes to the right and z up; what is above the water is left out.
        var fromAbove = new Matrix4x4(
            2 / Area.Width, 0, 0, 0,
            0, 0, -1 / Depth, 0,
            0, 2 / Area.Height, 0, 0,
            -1 - (2 * Area.X / Area.Width), -1 - (2 * Area.Y / Area.Height), level / Depth, 1);
        var between = RenderTexture.Borrow(Size, Size);
        Picture.DrawNow(standing, cut, fromAbove, Map);
        between.Draw(Map, across);
        Map.Draw(between, up);
        between.Return();
    }
}
