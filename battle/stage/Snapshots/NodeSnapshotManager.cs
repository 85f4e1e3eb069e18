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

    /// <summary>Gives the pictures back.</summary>
    public void Clear()
    {
        foreach (var info in snapshotCached.Values)
            info.Clear();
        snapshotCached.Clear();
    }

    protected override void OnDestroy() => Clear();

    private RenderTexture Photograph(BattleActorNode node, in Box frame)
    {
        var texture = RenderTexture.Borrow(Pixels(frame.Size.X), Pixels(frame.Size.Y));
        snapshotCamera!.Transform.Position = frame.Center + cameraPosOffset;
        snapshotCamera.OrthographicSize = frame.Size.Y / 2;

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
        var plane = Scene.Create(node.Frame!, Object);
        plane.Transform.LocalScale = node.Transform.LocalScale;
        plane.Transform.LocalRotation = node.Transform.LocalRotation;
        plane.Transform.Position = node.Transform.Position + displayPosOffset;
        plane.Active = false;

        var renderer = plane.Get<MeshRenderer>();
        var mesh = renderer.Mesh = renderer.Mesh!.Copy();
        info.SetPlane(plane, mesh, frame);
        if (displayMaterail == null)
            return;

        renderer.Material = displayMaterail;
        renderer.OwnMaterial.Values.Set("_MainTex", info.renderTexture);
    }
}
