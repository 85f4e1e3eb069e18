using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Along which axes an effect in flight is stretched, so that it reaches its target.</summary>
public enum StretchMode
{
    /// <summary>As <see cref="Stretch_Y"/>.</summary>
    Stretch_Default = 0,
    Stretch_XYZ = 1,
    Stretch_X = 2,
    Stretch_Y = 3,
    Stretch_Z = 4,
}

[Flags]
public enum EffectTypeFlag
{
    Source = 1,
    SourceRow = 2,
    SourceArea = 4,
    Flying = 8,
    Dest = 16,
    DestRow = 32,
    DestArea = 64,
    Center = 128,
    CenterFliped = 256,
}

/// <summary>The parts of a skill's effect, and where on the stage each belongs.</summary>
public sealed class ParticleConfig : Component
{
    public SceneObject? sourceEffect;
    public SceneObject? sourceRowEffect;
    public SceneObject? sourceAreaEffect;
    public SceneObject? flyingEffect;
    public bool flipFlying;
    public SceneObject? destEffect;
    public SceneObject? destRowEffect;
    public SceneObject? destAreaEffect;
    public SceneObject? centerEffect;
    public SceneObject? centerFlipedEffect;

    /// <summary>The parts that the copies for further targets show, too.</summary>
    public EffectTypeFlag cloneFlag = EffectTypeFlag.Flying | EffectTypeFlag.Dest;

    /// <summary>From where to where the flying part reaches as it is.</summary>
    public Vector3 sourcePoint;
    public Vector3 destPoint;
    public StretchMode stretch;

    /// <summary>Whether it starts and ends at the actor's place, whatever the card says.</summary>
    public bool overrideSourcePoint;
    public bool overrideDestPoint;

    private readonly Dictionary<EffectTypeFlag, TransformSnapshot> made = []; // how each part stands in the template
    private EffectTypeFlag visibleFlag;

    /// <summary>The flying part's own size.</summary>
    public Vector3 oriScale => Flying.scale;

    private TransformSnapshot Flying => made.GetValueOrDefault(EffectTypeFlag.Flying);

    private IEnumerable<(EffectTypeFlag Flag, SceneObject Effect)> Parts
    {
        get
        {
            SceneObject?[] parts =
            [
                sourceEffect, sourceRowEffect, sourceAreaEffect, flyingEffect, destEffect,
                destRowEffect, destAreaEffect, centerEffect, centerFlipedEffect,
            ];
            for (var i = 0; i < parts.Length; i++)
                if (parts[i] != null)
                    yield return ((EffectTypeFlag)(1 << i), parts[i]!);
        }
    }

    /// <summary>Puts all parts back as they were made.</summary>
    public void Reset()
    {
        foreach (var (flag, effect) in Parts)
        {
            effect.Active = visibleFlag.HasFlag(flag);
            if (!effect.Active)
                continue;

            made[flag].ApplyTo(effect.Transform);
            if (flag is not (EffectTypeFlag.Flying or EffectTypeFlag.CenterFliped))
                effect.Transform.LocalPosition = Vector3.Zero;
        }
    }

    /// <summary>Leaves out what only the first of several alike effects shows.</summary>
    public void Initialize(bool isMain)
    {
        if (isMain)
            return;

        foreach (var (flag, effect) in Parts)
            if (!cloneFlag.HasFlag(flag))
                effect.Active = false;
    }

    /// <summary>Places the parts for a skill of one actor against another.</summary>
    public void Tweak(BattleActorNode? source, BattleActorNode? dest)
    {
        var from = source != null ? GetShifaPosClamped(source) : Vector3.Zero;
        var to = dest != null ? dest.Transform.Position : Vector3.Zero;
        if (source != null)
        {
            Place(sourceEffect, from);
            Place(sourceRowEffect, GetRowPosClamped(source));
            Place(sourceAreaEffect, GetAreaPosClamped(source));
        }

        PlaceAtTarget(destEffect, to, from);
        if (dest != null)
        {
            PlaceAtTarget(destRowEffect, GetRowPosClamped(dest), from);
            PlaceAtTarget(destAreaEffect, GetAreaPosClamped(dest), from);
        }

        if (source != null)
        {
            Place(centerEffect, GetCenterPosClamped(source));
            FlipCenterEffect(source, dest, GetCenterPosClamped(source));
        }

        StretchFlyingEffect(from, to);
    }

    /// <summary>Places the centre part that looks the other way for skills from above.</summary>
    public void FlipCenterEffect(BattleActorNode source, BattleActorNode? dest, Vector3 center)
    {
        if (!IsShown(centerFlipedEffect))
            return;

        var isFromAbove = dest != null && source.Transform.Position.Y > dest.Transform.Position.Y;
        centerFlipedEffect!.Transform.Position = center;
        centerFlipedEffect.Transform.LocalAngles = new Vector3(0, 0, isFromAbove ? 180 : 0);
    }

    /// <summary>Lets the flying part reach from where an actor casts to where another is hit.</summary>
    public void StretchFlyingEffect(BattleActorNode source, BattleActorNode? dest) =>
        StretchFlyingEffect(GetShifaPosClamped(source), GetShoujiPosClamped(dest));

    /// <summary>Turns the flying part towards its target, and stretches it up to there.</summary>
    public void StretchFlyingEffect(Vector3 shifaPos, Vector3 shoujiPos)
    {
        if (!IsShown(flyingEffect))
            return;

        var (reach, authored) = (shoujiPos - shifaPos, destPoint - sourcePoint);
        var place = flyingEffect!.Transform;
        place.LocalScale = oriScale * StretchFor(reach.Length());
        place.Rotation = Turn.Between(authored, reach) * (flipFlying ? Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.PI) : Quaternion.Identity) * Flying.rotate;
        place.Position = shifaPos;
    }

    /// <summary>Where skills leave the actor: the point on its card, if it lies within the actor's place.</summary>
    public Vector3 GetShifaPosClamped(BattleActorNode node) =>
        Clamped(node, overrideSourcePoint, static card => card.GetShifaPoint(null));

    /// <summary>Where skills hit the actor.</summary>
    public Vector3 GetShoujiPosClamped(BattleActorNode? node) =>
        node == null || node.card == null ? Vector3.Zero : Clamped(node, overrideDestPoint, static card => card.GetShoujiPoint(null));

    public Vector3 GetRowPosClamped(BattleActorNode node) => (node.row != null ? node.row : node.Transform).Position;

    public Vector3 GetAreaPosClamped(BattleActorNode node) => (node.area != null ? node.area : node.Transform).Position;

    /// <summary>The middle of the stage.</summary>
    public Vector3 GetCenterPosClamped(BattleActorNode node) =>
        (node.manager != null && node.manager.center != null ? node.manager.center : node.Transform).Position;

    protected override void OnCreate()
    {
        foreach (var (flag, effect) in Parts)
        {
            made[flag] = TransformSnapshot.Of(effect.Transform);
            if (effect.Active)
                visibleFlag |= flag;
        }
    }

    private static bool IsShown(SceneObject? effect) => effect != null && effect.ActiveInScene;

    private static void Place(SceneObject? effect, Vector3 point)
    {
        if (IsShown(effect))
            effect!.Transform.Position = point;
    }

    private static void PlaceAtTarget(SceneObject? effect, Vector3 point, Vector3 from)
    {
        if (!IsShown(effect))
            return;

        effect!.Transform.Position = point;
        var mirror = from.Y > point.Y ? effect.Find<DestConfig>() : null;
        if (mirror != null)
            mirror.SetSceneObjectInfo();
    }

    private static Vector3 Clamped(BattleActorNode node, bool isOverridden, Func<Card, Vector3> pointOf)
    {
        if (isOverridden || node.card == null)
            return node.Transform.Position;

        var point = pointOf(node.card.GetAvatarCard());
        return node.GridBounds.Contains(point) ? point : node.Transform.Position;
    }

    private Vector3 StretchFor(float reach)
    {
        var length = Vector3.Distance(sourcePoint, destPoint);
        if (length <= 0)
        {
            Log.Error($"StretchFlyingEffect:{Object.Name},请检查 sourcePoint, destPoint. 未正确初始化");
            return Vector3.One;
        }

        var factor = reach / length;
        return stretch switch
        {
            StretchMode.Stretch_XYZ => new Vector3(factor),
            StretchMode.Stretch_X => new Vector3(factor, 1, 1),
            StretchMode.Stretch_Z => new Vector3(1, 1, factor),
            _ => new Vector3(1, factor, 1),
        };
    }
}
