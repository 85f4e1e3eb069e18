using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>The path as a band on the canvas, along which the crowd sets out.</summary>
public sealed class LineByMesh : LineBase
{
    public Color lineColor = Color.White;

    /// <summary>How far the band reaches to each side.</summary>
    public float lineThickness = 5;

    private readonly List<Vector2> points = [];

    public override void InitLine()
    {
        ClearPoint();
        Transform.LocalPosition = Vector3.Zero;
        Transform.LocalRotation = Quaternion.Identity;
        Log.Info("网格画线组件初始化");
    }

    public override void AddPoint(Vector3 point)
    {
        points.Add(Flat(point));
        SetDirty();
    }

    public override void ClearPoint()
    {
        points.Clear();
        SetDirty();
    }

    public override void StartGame()
    {
        Log.Info("开始!!!!!!!!!!!!!!!!!");
        Object.Parent!.Get<PlayerCtrl>(In.Children).PlayerMove(points);
    }

    /// <summary>One strip through both sides of all pieces. The last piece is left out: there the enemies stand.</summary>
    protected override void Fill(Shape shape)
    {
        for (var i = 0; i < points.Count - 2; i++)
        {
            var (from, to) = (points[i], points[i + 1]);
            var side = SideOf(to - from) * lineThickness;
            foreach (var corner in (ReadOnlySpan<Vector2>)[from + side, from - side, to + side, to - side])
                shape.AddCorner(new Vector3(corner, 0), Vector2.Zero, lineColor);
        }

        for (var i = 0; i < shape.Corners.Count - 2; i++)
            shape.AddTriangle(i, i + 1, i + 2);
    }
}
