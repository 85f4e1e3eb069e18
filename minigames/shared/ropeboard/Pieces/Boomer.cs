using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>A bomb on a rope. It counts the moves of that rope that are left.</summary>
public sealed class Boomer : Component
{
    public Rope rope = null!;
    public TextMesh text = null!;
    public SceneObject? boomPartical;
    public SceneObject sparkPartical = null!;
    public Body3D rig = null!;

    /// <summary>Whether it still hangs on its rope.</summary>
    public bool Hangs { get; private set; }

    public void Init(int stepCount)
    {
        Hangs = true;
        rig.Enabled = false;
        sparkPartical.Active = true;
        OnRopeMove(stepCount);
        rope.OnChangeCurrentExplosionCountdown -= OnRopeMove;
        rope.OnChangeCurrentExplosionCountdown += OnRopeMove;
    }

    public void OnRopeMove(int remainStep)
    {
        text.Content = remainStep.ToString();
        if (remainStep <= 1)
            Tweens.Number(0, 1, 0.6f, part => Transform.LocalAngles = new Vector3(0, 0, 12 * MathF.Sin(part * MathF.Tau * 4) * (1 - part))).For(this);
    }

    /// <summary>The rope is free, and the bomb falls away.</summary>
    public void BoomerJump()
    {
        if (!Hangs)
            return;

        Hangs = false;
        sparkPartical.Active = false;
        rig.Enabled = true;
        rig.Velocity = new Vector3(0, 2, 2);
    }

    public void Explosion()
    {
        Hangs = false;
        sparkPartical.Active = false;
        if (boomPartical != null)
            Scene.Create(boomPartical, Transform.Position - Vector3.UnitZ, Quaternion.Identity, RopeTangleGame.instance.Object).Destroy(3);
        else
            Log.Warning("No Particle");

        Log.Info("Boomwent");
        Object.Active = false;
    }

    protected override void OnDestroy() => rope.OnChangeCurrentExplosionCountdown -= OnRopeMove;
}
