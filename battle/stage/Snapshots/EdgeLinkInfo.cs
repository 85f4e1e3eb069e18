namespace War.Battle;

// The way along the outline of a mesh: its edges, by the vertices where they begin.
public sealed partial class NodeSnapshotManager
{
    public static void AddEdge(int startId, int endId, Dictionary<int, EdgeLinkInfo> edgeLinkSet)
    {
        if (!edgeLinkSet.TryGetValue(startId, out var links))
            edgeLinkSet[startId] = links = new EdgeLinkInfo();
        var known = links.edgeInfoSet.Find(edge => edge.endVertexId == endId);
        if (known != null)
            known.count++;
        else
            links.edgeInfoSet.Add(new EdgeInfo { endVertexId = endId, count = 1 });
    }

    /// <returns>Whether there is such a vertex; one that is known already isn't added again.</returns>
    public static bool AddGeometryVertex(int vertex, List<int> verticesList)
    {
        if (vertex >= 0 && !verticesList.Contains(vertex))
            verticesList.Add(vertex);
        return vertex >= 0;
    }

    public sealed class EdgeInfo
    {
        public int endVertexId;

        /// <summary>How many triangles have it in that direction.</summary>
        public int count;
    }

    public sealed class EdgeLinkInfo
    {
        public List<EdgeInfo> edgeInfoSet = [];

        /// <summary>Where the outline goes on; -1 if it doesn't.</summary>
        public int nextEdgeId = -1;

        /// <summary>An edge between two triangles is there twice, and no part of the outline.</summary>
        public void CalculateNextEdge() => nextEdgeId = edgeInfoSet.Find(static edge => edge.count == 1)?.endVertexId ?? -1;
    }
}
