using System.Numerics;
using Engine;

namespace War.Battle;

public sealed partial class NodeSnapshotManager
{
    /// <summary>A picture of a node and, if it was asked for, the plane that shows it. Scripts may change how it flies.</summary>
    public sealed class SnapshotInfo(SceneObject node, RenderTexture texture)
    {
        private static readonly Vector2[] corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];

        public SceneObject srcSceneObject = node;
        public RenderTexture? renderTexture = texture;
        public SceneObject? displaySceneObject;
        public Mesh? mesh;

        /// <summary>How the plane stands and what its mesh is like while nobody uses it.</summary>
        public Vector3 position;
        public Quaternion rotation;
        public Vector3 localScale;

        /// <summary>How the node stood below its parent.</summary>
        public Vector3 localPosition;
        public Quaternion localRotation;

        /// <summary>The box around what the picture shows, in the world.</summary>
        public Vector3 nodeCenter;
        public Vector3 boundSize;

        /// <summary>The box around the mesh, in its own space.</summary>
        public Vector3 meshCenter;
        public Vector3 meshBoundSize;
        public Vector3[] vertices = [];

        /// <summary>Where each vertex lies in the picture, from 0 to 1.</summary>
        public Vector2[] normalizedPos = [];

        /// <summary>The corners of the mesh: top and bottom, left and right.</summary>
        public Vector3 tlPos;
        public Vector3 trPos;
        public Vector3 blPos;
        public Vector3 brPos;

        internal void SetPlane(SceneObject plane, Mesh ownMesh, Box frame, Transform node)
        {
            (localPosition, localRotation, nodeCenter, boundSize) = (node.LocalPosition, node.LocalRotation, frame.Center, frame.Size);
            (displaySceneObject, mesh) = (plane, ownMesh);
            (position, rotation, localScale) = (plane.Transform.Position, plane.Transform.Rotation, plane.Transform.LocalScale);
            vertices = [.. ownMesh.Vertices];

            normalizedPos = [.. vertices.Select(vertex => PartOf(frame, plane.Transform.PointToWorld(vertex)))];
            ownMesh.Uv.Clear();
            ownMesh.Uv.AddRange(normalizedPos);
            if (vertices.Length == corners.Length)
                SetCorners(ownMesh);
            ownMesh.Apply();

            (meshCenter, meshBoundSize) = (ownMesh.Bounds.Center, ownMesh.Bounds.Size);
            var (low, high) = (ownMesh.Bounds.Min, ownMesh.Bounds.Max);
            var depth = ownMesh.Bounds.Center.Z;
            (tlPos, trPos) = (new Vector3(low.X, high.Y, depth), new Vector3(high.X, high.Y, depth));
            (blPos, brPos) = (new Vector3(low.X, low.Y, depth), new Vector3(high.X, low.Y, depth));
        }

        /// <summary>Puts the plane away, as it was.</summary>
        internal void Restore()
        {
            if (displaySceneObject == null || mesh == null) // or others have the plane by now
                return;

            displaySceneObject.Active = false;
            displaySceneObject.Transform.LocalScale = localScale;
            displaySceneObject.Transform.Rotation = rotation;
            displaySceneObject.Transform.Position = position;
            mesh.Vertices.Clear();
            mesh.Vertices.AddRange(vertices);
            mesh.Apply();
        }

        internal void Clear()
        {
            if (renderTexture != null)
                renderTexture.Return();
            if (mesh != null)
                mesh.Clear();
            if (displaySceneObject != null)
                displaySceneObject.Active = false;
            (renderTexture, mesh) = (null, null);
        }

        private static Vector2 PartOf(in Box frame, Vector3 point)
        {
            var part = (point - frame.Min) / frame.Size;
            return Vector2.Clamp(new Vector2(part.X, part.Y), Vector2.Zero, Vector2.One);
        }

        /// <summary>Tells the shader which corner each vertex of a quad is, along the outline.</summary>
        private static void SetCorners(Mesh mesh)
        {
            var outline = Outline(mesh.Triangles);
            if (outline.Count < corners.Length)
                outline = [0, 1, 2, 3];

            mesh.SecondUv.Clear();
            for (var i = 0; i < corners.Length; i++)
                mesh.SecondUv.Add(corners[outline.IndexOf(i)]);
        }

        private static List<int> Outline(List<int> triangles)
        {
            var edges = new Dictionary<int, EdgeLinkInfo>();
            for (var i = 0; i + 2 < triangles.Count; i += 3)
            {
                AddEdge(triangles[i], triangles[i + 1], edges);
                AddEdge(triangles[i + 1], triangles[i + 2], edges);
                AddEdge(triangles[i], triangles[i + 2], edges);
            }

            foreach (var links in edges.Values)
                links.CalculateNextEdge();

            var (outline, vertex) = (new List<int> { triangles[0] }, triangles[0]);
            while (outline.Count < corners.Length && edges.TryGetValue(vertex, out var links))
            {
                var (last, count) = (vertex, outline.Count);
                vertex = links.nextEdgeId;
                if (!AddGeometryVertex(vertex, outline))
                    Log.Warning($"{last} 边的相邻顶点计算失败");
                if (outline.Count == count)
                    break;
            }

            return outline;
        }
    }
}
