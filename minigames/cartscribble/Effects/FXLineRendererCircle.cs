using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Lays a line in a circle round its object, flat on the object's own ground.</summary>
public sealed class FXLineRendererCircle : Component
{
    public int vertexCount = 40;
    public float lineWidth = 0.2f;
    public float radius = 2;
    public LineRenderer lineRenderer = null!;

    public float Radius
    {
        get => radius;
        set
        {
            radius = value;
            Draw();
        }
    }

    protected override void OnEnable() => Draw();

    private void Draw()
    {
        (lineRenderer.Loop, lineRenderer.InWorldSpace, lineRenderer.Width) = (true, false, lineWidth);
        lineRenderer.Points.Clear();
        for (var i = 0; i < vertexCount; i++)
        {
            var (sine, cosine) = MathF.SinCos(MathF.Tau * i / vertexCount);
            lineRenderer.Points.Add(new Vector3(cosine, 0, sine) * radius);
        }
    }
}
