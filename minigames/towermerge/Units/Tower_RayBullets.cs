using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>The lightning of a ray tower: a line that is broken again and again, at half the distance.</summary>
public sealed class Tower_RayBullets : Tower_BaseBullet
{
    /// <summary>Parts that would stray less than this aren't broken any more.</summary>
    public float detail = 1;

    public float displacement = 15;

    private readonly List<Vector3> points = [];
    private LineRenderer line = null!;
    private Vector3 startPos;
    private Vector3 endPos;

    public void Play(Transform startTF, Transform endTF)
    {
        if (startPos == startTF.Position && endPos == endTF.Position)
            return;

        (startPos, endPos) = (startTF.Position, endTF.Position);
        points.Clear();
        Break(startPos, endPos, displacement);
        points.Add(endPos);
        line.Points = points;
    }

    protected override void OnCreate() => line = Get<LineRenderer>();

    private void Break(Vector3 start, Vector3 end, float stray)
    {
        if (stray < detail)
        {
            points.Add(start);
            return;
        }

        var middle = ((start + end) / 2) + (stray * new Vector3(Chance.Value - 0.5f, Chance.Value - 0.5f, Chance.Value - 0.5f));
        Break(start, middle, stray / 2);
        Break(middle, end, stray / 2);
    }
}
