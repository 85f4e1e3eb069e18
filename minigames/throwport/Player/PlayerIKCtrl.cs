using Engine;

namespace ThrowPort;

/// <summary>Both hands reach for the weapon.</summary>
[Order(-1)] // his solid parts follow what the hands do
public sealed class PlayerIKCtrl : Component
{
    private const string Arm = "all/hips/body/arm-";
    private const float Grip = 3; // a second
    private const float Release = -5;

    private readonly Transform[][] arms = new Transform[2][];
    private Transform? weapon;
    private float weight;
    private float mult;

    public void StartIK(bool active, Transform? weapon = null)
    {
        if (this.weapon == null)
            this.weapon = weapon;
        mult = active ? Grip : Release;
        if (active)
            weight = MathF.Max(weight, 0.5f);
    }

    protected override void OnCreate() => (arms[0], arms[1]) = (FindArm("right"), FindArm("left"));

    protected override void OnLateUpdate()
    {
        weight = Math.Clamp(weight + (Time.Step * mult), 0, 1);
        if (weapon == null || weight == 0)
            return;

        foreach (var arm in arms)
            Reach.For(arm[0], arm[1], arm[2], weapon.Position, weight);
    }

    private Transform[] FindArm(string side) =>
    [
        Object.GetChild($"{Arm}{side}").Transform,
        Object.GetChild($"{Arm}{side}/forearm-{side}").Transform,
        Object.GetChild($"{Arm}{side}/forearm-{side}/hand-{side}").Transform,
    ];
}
