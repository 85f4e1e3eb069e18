using System.Numerics;
using Engine;

namespace WexoShadowTrick;

/// <summary>The cat on the table: her eyes follow the shadow, and once that leaves, so does she.</summary>
public sealed class StageCat : Component
{
    private const float Speed = 5;
    private const float Reach = 0.045f; // of her eyes

    public Transform eyes = null!;

    private Vector3 ahead;
    private Transform? toy;
    private float way;

    public void Chase(float side)
    {
        way = side * Speed;
        Transform.LocalScale = Transform.LocalScale with { X = side * MathF.Abs(Transform.LocalScale.X) };
        Get<Animation>().Play("run");
    }

    protected override void OnStart() => ahead = eyes.LocalPosition;

    protected override void OnUpdate() => Transform.LocalPosition += new Vector3(way * Time.Step, 0, 0);

    protected override void OnLateUpdate()
    {
        if (toy == null)
            toy = Scene.Get<PropController>().whiteNode;
        var to = toy.Forward;
        eyes.LocalPosition = ahead + (new Vector3(to.X, 0.6f - to.Y, 0) * Reach);
    }
}
