using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>Lets a picture of the caster fly at its target. Off until scripts switch on <see cref="Config.EnableMoveAttackBehaviour"/>.</summary>
public sealed class MoveAttackTrack : HitTrack
{
    public override Type? BindingType => typeof(Transform);

    private protected override void HandOver(ClipBehaviour behaviour, EngineObject? bound, SkillPlay play)
    {
        if (behaviour is not MoveAttackBehaviour attack)
            return;

        attack.source = play.source;
        attack.dest = play.TargetsOf(segment).FirstOrDefault();
        attack.destPosition = attack.dest != null ? attack.dest.Position : -1;
    }
}

public sealed class MoveAttackClip : SkillClip<MoveAttackBehaviour>;

public sealed class MoveAttackBehaviour : ClipBehaviour
{
    /// <summary>For casters that have none of their own.</summary>
    public MoveAttackConfig moveAttackConfig = new();

    private MoveAttackConfig config = null!;
    private NodeSnapshotManager.SnapshotInfo? snapshot;
    private List<Renderer> renderers = [];
    private Vector3 from;
    private Vector3 to;

    public BattleActorNode? source { get; set; }

    public BattleActorNode? dest { get; set; }

    public int destPosition { get; set; } = -1;

    public override void OnGraphStart()
    {
        config = moveAttackConfig;
        if (source == null || dest == null)
            return;

        (from, to) = (source.Transform.Position, dest.Transform.Position);
        config = FindConfig(source);
        snapshot = source.snapshotManager != null ? source.snapshotManager.Snapshot(source, createDisplayPlane: true) : null;
        if (snapshot == null || snapshot.displaySceneObject == null)
            return;

        snapshot.displaySceneObject.Active = true;
        renderers = snapshot.displaySceneObject.FindAll<Renderer>(In.AllChildren);
        foreach (var renderer in renderers)
            renderer.SortingLayer = "Jumpout";
    }

    public override void OnFrame(in ClipFrame frame)
    {
        if (source == null || dest == null || snapshot?.mesh == null || snapshot.displaySceneObject == null || !Config.EnableMoveAttackBehaviour)
            return;

        var part = Duration > 0 ? frame.Time / Duration : 1;
        var plane = snapshot.displaySceneObject.Transform;
        plane.Position = from + ((to - from) * config.moveCurve.At(part));
        plane.LocalScale = snapshot.localScale;
        plane.Rotation = Turn.Between(source.torward, Facing(source.torward, part)) * snapshot.rotation;
        foreach (var renderer in renderers)
        {
            renderer.Values.Set("_LightIntensity", config.lightFrameIntensityCurve.At(part));
            renderer.Values.Set("_BlurFactor", config.blurCurve.At(part));
        }

        if (source.card != null)
            source.card.SetSpriteAlpha(config.innerAlphaCurve.At(part), config.cardAlphaLayer);
        Bend(snapshot, plane, part);
        plane.LocalScale = snapshot.localScale * config.scaleCurve.At(part);
    }

    public override void OnGraphStop()
    {
        if (!Config.EnableMoveAttackBehaviour)
            return;

        snapshot?.Restore();
        if (source != null && source.card != null)
            source.card.SetSpriteAlpha(1, config.cardAlphaLayer);
    }

    private MoveAttackConfig FindConfig(BattleActorNode caster)
    {
        var own = caster.actorMoveAttackCfg;
        var index = own.FindIndex(entry => entry.targetLayoutPos == destPosition);
        if (index < 0)
            index = caster.defaultActorMoveAttackId;
        return index >= 0 && index < own.Count ? own[index].moveAttackConfig : moveAttackConfig;
    }

    private Vector3 Facing(Vector3 torward, float part)
    {
        var way = to == from ? torward : Vector3.Normalize(to - from);
        return Vector3.Lerp(torward, way, Math.Clamp(config.rotateTargetCurve.At(part), 0, 1));
    }

    /// <summary>Makes the plane a trapezoid, whose top is where the caster looks.</summary>
    private void Bend(NodeSnapshotManager.SnapshotInfo info, Transform plane, float part)
    {
        var (topLeft, topRight) = (plane.PointToWorld(info.tlPos), plane.PointToWorld(info.trPos));
        var (bottomLeft, bottomRight) = (plane.PointToWorld(info.blPos), plane.PointToWorld(info.brPos));
        if (topLeft.X > topRight.X)
            (topLeft, topRight, bottomLeft, bottomRight) = (topRight, topLeft, bottomRight, bottomLeft);
        if (topLeft.Y < bottomLeft.Y)
            (topLeft, topRight, bottomLeft, bottomRight) = (bottomLeft, bottomRight, topLeft, topRight);

        var (upper, lower) = (config.topWidthCurve.At(part), config.bottomWidthCurve.At(part));
        if (source!.torward.Y < 0)
            (upper, lower) = (lower, upper);

        var (top, bottom) = ((topLeft + topRight) / 2, (bottomLeft + bottomRight) / 2);
        var center = (top + bottom) / 2;
        var height = config.heightCurve.At(part);
        var (newTop, newBottom) = (center + ((top - center) * height), center + ((bottom - center) * height));
        (topLeft, topRight) = (newTop + ((topLeft - newTop) * upper), newTop + ((topRight - newTop) * upper));
        (bottomLeft, bottomRight) = (newBottom + ((bottomLeft - newBottom) * lower), newBottom + ((bottomRight - newBottom) * lower));

        for (var i = 0; i < info.normalizedPos.Length; i++)
        {
            var place = info.normalizedPos[i];
            var point = Vector3.Lerp(Vector3.Lerp(bottomLeft, bottomRight, place.X), Vector3.Lerp(topLeft, topRight, place.X), place.Y);
            info.mesh!.Vertices[i] = plane.PointToLocal(point);
        }

        info.mesh!.Apply();
    }
}
