using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Points at the boxer while foes stand between him and the player.</summary>
public sealed class FindingArrow : Component
{
    private const float Width = 1.4f; // of a figure with its head
    private const float FadeTime = 0.2f;
    private const float Hop = 0.15f;

    public PlayerItemView Owner = null!;
    public SpriteRenderer Picture = null!;
    public Vector3 Above = new(0, 3, 0);

    protected override void OnLateUpdate()
    {
        var eye = Camera.Main!.Transform;
        var change = IsHidden(eye.Position) ? Time.Step : -Time.Step;
        Picture.Color = Picture.Color with { A = Math.Clamp(Picture.Color.A + (change / FadeTime), 0, 1) };
        Transform.Position = Owner.Body + Above + new Vector3(0, Hop * MathF.Sin(Time.Now * 6), 0);
        Transform.Rotation = eye.Rotation;
    }

    private bool IsHidden(Vector3 eye)
    {
        if (!Owner.IsAlive || Owner.State == RoleState.Idle)
            return false;

        var sight = Owner.Body - eye;
        foreach (var foe in EnemyMgr.Instance.EnemyItemViewList)
        {
            var part = Vector3.Dot(foe.Body - eye, sight) / sight.LengthSquared();
            if (foe.IsAlive && part < 1 && Vector3.Distance(foe.Body, eye + (sight * part)) < Width)
                return true;
        }

        return false;
    }
}
