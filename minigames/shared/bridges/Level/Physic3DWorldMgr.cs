using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>What is to happen when something from space hits an object of the flat world.</summary>
public sealed class PhysicObject2D : BraskNode<BraskGame>
{
    public Action? onDestro;
}

/// <summary>Stands in space for an object of the flat world.</summary>
public sealed class PhysicObject3D : BraskNode<BraskGame>
{
    [NotStored]
    public PhysicObject2D? p2d;

    public void Destro()
    {
        if (p2d != null)
            p2d.onDestro?.Invoke();
        Object.Destroy();
    }

    protected override void OnFixedUpdate()
    {
        if (p2d == null || !p2d.Object.ActiveInScene)
            Object.Destroy();
        else
            Follow(p2d.Transform);
    }

    internal void Follow(Transform flat) => (Transform.Position, Transform.Rotation, Transform.LocalScale) = (flat.Position, flat.Rotation, flat.Scale);
}

/// <summary>Gives the flat world a body in space during runs, if something flies through the level.</summary>
public sealed class Physic3DWorldMgr : BraskSceneSingleton<BraskGame, Physic3DWorldMgr>
{
    /// <summary>How thick bars and cars are.</summary>
    private static readonly Vector3 size = new(1, 0.5f, 4);

    public void OnBeginRun()
    {
        var level = BraskGame.Levels.curLevel!;
        if (level.Find<SpanLevel_AirPlaner>(In.AllChildren) == null)
            return;

        foreach (var support in BraskGame.Bridge.connections.Values)
            support.Shadow(this);
        foreach (var car in level.cars)
            AddP3D(car.Object, car.OnP2DDestro);
    }

    /// <param name="onDestro">Called when something hits it.</param>
    /// <param name="middle">How far along the object's length its middle is.</param>
    public void AddP3D(SceneObject flat, Action onDestro, float middle = 0)
    {
        var p2d = flat.GetOrAdd<PhysicObject2D>();
        p2d.onDestro = onDestro;
        var proxy = Scene.Create($"{flat.Name}-P3D", Object).Add<PhysicObject3D>();
        proxy.p2d = p2d;
        proxy.Follow(flat.Transform);
        var box = proxy.Add<BoxCollider3D>();
        (box.Size, box.Offset) = (size, new Vector3(middle, 0, 0));
    }
}
