using System.Numerics;
using Engine;

namespace CrowdRope;

/// <summary>The way down the rope.</summary>
public sealed class PathMgr : Component
{
    /// <summary>Every so many particles of the rope there is a point.</summary>
    public int m_remNumber = 2;

    public ParticleRope m_ropeActor = null!;
    public Transform m_firstPointObj = null!;
    public Transform m_lastPointObj = null!;

    private readonly List<float> distances = []; // from the first point to each

    public List<Vector3> MainPathList { get; } = [];

    /// <summary>Finds it anew, as the rope hangs now.</summary>
    public void CalPath()
    {
        MainPathList.Clear();
        MainPathList.Add(m_firstPointObj.Position);
        for (var i = m_remNumber; i < m_ropeActor.Count - 1; i += m_remNumber)
            MainPathList.Add(m_ropeActor.Positions[i]);
        MainPathList.Add(m_lastPointObj.Position);

        distances.Clear();
        distances.Add(0);
        for (var i = 1; i < MainPathList.Count; i++)
            distances.Add(distances[^1] + Vector3.Distance(MainPathList[i - 1], MainPathList[i]));
    }

    /// <param name="part">0 is the start, 1 the end.</param>
    public Vector3 PointAt(float part)
    {
        var distance = Math.Clamp(part, 0, 1) * distances[^1];
        var next = 1;
        while (next < distances.Count - 1 && distances[next] < distance)
            next++;
        var piece = distances[next] - distances[next - 1];
        return Vector3.Lerp(MainPathList[next - 1], MainPathList[next], piece > 0 ? (distance - distances[next - 1]) / piece : 1);
    }
}
