using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>What the hole can swallow next leans over to it and sways; where there is steel, one after the other glints. The rest doesn't hide the hole.</summary>
public sealed class NearRim : HolePart
{
    private const float Lean = 0.07f;
    private const float Swing = 0.14f;
    private const float SwaySpeed = 13;
    private const float CalmTime = 0.2f;
    private const float GlintPause = 0.22f;
    private const float GlintNearer = 0.08f; // to the camera, so that it stands before the steel

    /// <summary>Shows one glint at a time.</summary>
    public ParticleSystem? Glint;

    /// <summary>Shows where the hole is, below what doesn't fit into it.</summary>
    public SceneObject CoveredRim = null!;

    private readonly List<Thing> things = [];
    private float nextGlint;
    private int lastGlint = -1;

    protected override void OnStart()
    {
        foreach (var thing in Manager.levelManager.Object.Children[1].Children)
            if (Weapons.KindOf(thing.Tag) is >= 0 and var kind)
                things.Add(new Thing(thing, kind));
    }

    protected override void OnUpdate()
    {
        var (hole, radius, size) = (Manager.blackHole.Transform.Position, Manager.blackHole.Radius, Manager.playerMove.fSizeLevel);
        var (first, next) = (-1, -1);
        var reach = 0.06f + (radius / 2);
        var isCovered = false;
        for (var i = 0; i < things.Count; i++)
        {
            var thing = things[i];
            var way = hole - thing.Place;
            var nearness = 2 - (2 * (way.Length() - radius) / reach);
            var isNear = nearness > 0 && size >= thing.NeededSize && thing.Body.Type == BodyType.Kinematic;
            thing.Sway(way, isNear ? MathF.Min(nearness, 1) : 0, (Time.Now * SwaySpeed) + i);
            isCovered |= nearness > 0 && size < thing.NeededSize && thing.Body.Object.ActiveInScene;
            if (!isNear || !thing.Body.Object.ActiveInScene)
                continue;

            first = first < 0 ? i : first;
            next = next < 0 && i > lastGlint ? i : next;
        }

        CoveredRim.Active = isCovered;
        CoveredRim.Transform.LocalScale = new Vector3(Manager.blackHole.Radius);
        if (Glint != null && first >= 0 && Time.Now >= nextGlint)
            ShowGlint(next < 0 ? first : next);
    }

    private void ShowGlint(int thing)
    {
        (lastGlint, nextGlint) = (thing, Time.Now + GlintPause);
        var place = things[thing].Look.Position;
        Glint!.Transform.Position = place + (Vector3.Normalize(Manager.cameraChange.Transform.Position - place) * GlintNearer);
        Glint.Emit(1);
    }

    /// <summary>Something that lies on the field. Only its look moves.</summary>
    private sealed class Thing(SceneObject thing, int kind)
    {
        public readonly int NeededSize = Weapons.SizeFor(kind);
        public readonly Body3D Body = thing.Get<Body3D>();
        public readonly Transform Look = thing.Children[0].Transform;
        public readonly Vector3 Place = thing.Transform.Position; // until it falls

        private readonly Vector3 lookPlace = thing.Children[0].Transform.LocalPosition;
        private readonly Quaternion lookTurn = thing.Children[0].Transform.LocalRotation;
        private readonly Quaternion turnBack = Quaternion.Conjugate(thing.Transform.Rotation);
        private float unrest;

        public void Sway(Vector3 way, float goal, float phase)
        {
            if (unrest == 0 && goal == 0)
                return;

            var step = Time.Step / CalmTime;
            unrest = Math.Clamp(goal, unrest - step, unrest + step);
            if (way == Vector3.Zero)
                return;

            var axis = Vector3.Transform(Vector3.Normalize(Vector3.Cross(Vector3.UnitY, way)), turnBack);
            var turn = Quaternion.CreateFromAxisAngle(axis, unrest * (Lean + (Swing * MathF.Sin(phase))));
            Look.LocalPosition = Vector3.Transform(lookPlace, turn);
            Look.LocalRotation = turn * lookTurn;
        }
    }
}
