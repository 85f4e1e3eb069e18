using System.Numerics;
using Engine;

namespace Showcase.Movement;

/// <summary>A clip that shakes an object of the scene, by the name that the director has for it.</summary>
public sealed class Shake : ClipAsset
{
    public string Target = "";
    public ShakeBehaviour Template = new();

    public override ClipBehaviour CreateBehaviour(Director director)
    {
        var behaviour = (ShakeBehaviour)Template.Copy();
        behaviour.Shaken = director.Resolve(Target) as SceneObject;
        return behaviour;
    }
}

public sealed class ShakeBehaviour : ClipBehaviour
{
    public float Strength = 0.2f;

    [NotStored]
    public SceneObject? Shaken;

    public override void OnStart(in ClipFrame frame)
    {
        if (Shaken != null)
            Shaken.Transform.ShakePosition(new Vector3(Strength, Strength, 0), Duration);
    }
}
