using System.Numerics;
using Engine;

namespace HookDemolition;

/// <summary>A building, whole and in pieces, and where the truck, the hook and the rope are put.</summary>
public sealed class LevelBehaviour : Component
{
    private const float Begin = -4; // where the player's things slide in from

    public Transform carParent = null!;
    public Transform hookParent = null!;
    public Transform ropeSolverParent = null!;

    /// <summary>Stands until the truck pulls.</summary>
    public SceneObject Build_Full = null!;

    /// <summary>Breaks, piece by piece.</summary>
    public SceneObject Build_Debris = null!;

    /// <summary>Holds the truck and the hook.</summary>
    public Transform player = null!;

    /// <summary>Bobs before the building.</summary>
    public SceneObject arrow = null!;

    /// <summary>How far a finger has to go aside and up, in units of the canvas, to steer the hook to where the building is weak.</summary>
    public Vector2 Steer;

    public CarController _carController { get; private set; } = null!;

    public HookController _hookController { get; private set; } = null!;

    internal BuilderBroken Building { get; private set; } = null!;

    internal void Init(Templates templates, float ropeLength, LvellBuilderData row)
    {
        foreach (var look in Build_Full.FindAll<MeshRenderer>(In.AllChildren))
            AddBox(look);

        Camera.Main!.Background = SceneSettings.Current.FogColor; // each place has its own
        Building = Build_Debris.Get<BuilderBroken>();
        Building.destroyForceRope = row.destroyForceRope;
        Building.destroyForceGround = row.destroyForceGround;
        Building.destroyForceDebris = row.destroyForceDebris;

        player.LocalPosition = new Vector3(0, 0, Begin);
        _carController = Scene.Create(templates.templateList[0], carParent.Object).Get<CarController>();
        _hookController = Scene.Create(templates.templateList[1], hookParent.Object).Get<HookController>();
        var rope = Scene.Create(templates.templateList[2], ropeSolverParent.Object).Get<RopeSolverController>();
        rope.Tie(_carController.carReel, _hookController.Transform);
        _hookController.rope = rope.Rope;
        _hookController.overLength = _hookController.ropeLength = ropeLength;
        player.MoveLocalZTo(0, 0.5f);
        arrow.Transform.MoveLocalYTo(arrow.Transform.LocalPosition.Y + 0.5f, 1).Loops(-1, Loop.BackAndForth);
    }

    internal void BecomeBreakable()
    {
        Build_Full.Active = false;
        Build_Debris.Active = true;
        _hookController.Grip(Building);
    }

    internal static void AddBox(MeshRenderer look)
    {
        if (look.Mesh == null || look.Find<Collider3D>() != null)
            return;

        var box = look.Add<BoxCollider3D>();
        (box.Offset, box.Size) = (look.Mesh.Bounds.Center, look.Mesh.Bounds.Size);
    }
}

/// <summary>The rope and what moves it.</summary>
public sealed class RopeSolverController : Component
{
    public ParticleRope Rope = null!;

    /// <summary>Its first attachment belongs to the truck, the other one to the hook.</summary>
    internal void Tie(Transform car, Transform hook)
    {
        var ends = Rope.FindAll<RopeAttachment>();
        (ends[0].Target, ends[1].Target) = (car, hook);
    }
}
