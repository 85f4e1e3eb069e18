using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>
/// Takes pictures of actors on their places, and puts them on planes that can fly about. Off until scripts switch on
/// <see cref="Config.EnableMoveAttackBehaviour"/>.
/// </summary>
public sealed partial class NodeSnapshotManager : Component
{
    /// <summary>The layer that only the camera for the pictures sees.</summary>
    public string snapshotLayer = "Snapshot";
    public int MaxTextureSize = 512;
    public float unit2pixelScale = 100;

    /// <summary>Where the camera stands, from the middle of the place, and the plane, from the node.</summary>
    public Vector3 cameraPosOffset = new(0, 0, -10);
    public Vector3 displayPosOffset = new(0, 0, -5);
    public Material? displayMaterail;
    public Camera? snapshotCamera;

    private readonly Dictionary<SceneObject, SnapshotInfo> snapshotCached = [];
    private readonly Dictionary<SceneObject, SceneObject> planes = []; // of each node, for its next picture too

    /// <summary>The picture of a node; the first one serves until <see cref="Clear"/>.</summary>
    public SnapshotInfo? Snapshot(BattleActorNode source, bool createDisplayPlane)
    {
        if (!Config.EnableMoveAttackBehaviour)
            return null;

        if (snapshotCamera == null)
        {
            Log.Error("Snapshot 未正确配置摄像机");
            return null;
        }

        if (GetCachedSnapshot(source.Object) is { } known)
            return known;

        var frame = source.Frame != null ? source.Frame.Find<MeshRenderer>() : null;
        if (frame == null || frame.Bounds.Size.X <= 0 || frame.Bounds.Size.Y <= 0)
            return null;

        var info = new SnapshotInfo(source.Object, Photograph(source, frame.Bounds));
        if (createDisplayPlane)
            MakePlane(info, source, frame.Bounds);
        return snapshotCached[source.Object] = info;
    }

    public SnapshotInfo? GetCachedSnapshot(SceneObject node) => snapshotCached.GetValueOrDefault(node);

    /// <summary>Makes the plane on which a node will fly.</summary>
    internal SceneObject PlaneOf(BattleActorNode node)
    {
        if (planes.TryGetValue(node.Object, out var plane) && plane != null)
            return plane;

        plane = planes[node.Object] = Scene.Create(node.Frame!, Object);
        plane.Active = false;
        return plane;
    }

    /// <summary>Gives the pictures back.</summary>
    public void Clear()
    {
        foreach (var info in snapshotCached.Values)
            info.Clear();
        snapshotCached.Clear();
    }

    public static Mesh CloneMesh(Mesh orgMesh, Vector3 posOffset)
    {
        var copy = orgMesh.Copy();
        copy.SecondUv.Clear();
        if (posOffset == Vector3.Zero)
            return copy;

        for (var i = 0; i < copy.Vertices.Count; i++)
            copy.Vertices[i] += posOffset;
        copy.Apply();
        return copy;
    }

    protected override void OnDestroy() => Clear();

    private RenderTexture Photograph(BattleActorNode node, in Box frame)
    {
        var texture = RenderTexture.Borrow(Pixels(frame.Size.X), Pixels(frame.Size.Y));
        snapshotCamera!.Transform.Position = frame.Center + cameraPosOffset;
        (snapshotCamera.OrthographicSize, snapshotCamera.OwnAspect) = (frame.Size.Y / 2, frame.Size.X / frame.Size.Y);

        var members = node.FindAll<Transform>(In.Children);
        if (node.Mask != null)
            members.AddRange(node.Mask.FindAll<Transform>(In.Children));
        var layers = members.ConvertAll(static member => member.Object.Layer);

        var layer = Layers.Find(snapshotLayer);
        if (layer >= 0)
            members.ForEach(member => member.Object.Layer = layer);
        snapshotCamera.Render(texture);
        for (var i = members.Count - 1; i >= 0; i--) // a mask below the node stands there twice
            members[i].Object.Layer = layers[i];
        return texture;
    }

    private int Pixels(float size) => Math.Min((int)MathF.Ceiling(size * unit2pixelScale), MaxTextureSize);

    private void MakePlane(SnapshotInfo info, BattleActorNode node, in Box frame)
    {
        var plane = PlaneOf(node);
        plane.Transform.LocalScale = node.Transform.LocalScale;
        plane.Transform.LocalRotation = node.Transform.LocalRotation;
        plane.Transform.Position = node.Transform.Position + displayPosOffset;

        var renderer = plane.Get<MeshRenderer>();
        var mesh = renderer.Mesh = CloneMesh(node.Frame!.Get<MeshRenderer>().Mesh!, Vector3.Zero);
        info.SetPlane(plane, mesh, frame, node.Transform);
        if (displayMaterail == null)
            return;

        renderer.Material = displayMaterail;
        renderer.OwnMaterial.Values.Set("_MainTex", info.renderTexture);
    }
}
