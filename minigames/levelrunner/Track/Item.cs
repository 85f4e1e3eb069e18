using System.Numerics;
using Engine;

namespace LevelRunner;

public enum Items
{
    feiFu,
    daJian,
}

/// <summary>A weapon to pick up: a flying axe, or a big sword.</summary>
public sealed class Item : Thing
{
    private const float Flight = 30;
    private const float FlightTime = 1;
    private const float Spin = 3000;
    private const float Swing = 0.5f; // up and down while it waits

    public Items item;

    /// <summary>What bobs and turns.</summary>
    public Transform Look = null!;

    /// <summary>Shown while it flies.</summary>
    public SceneObject trail = null!;

    public SceneObject fx_FeiFuAttack = null!;

    private readonly List<Enemy> hit = [];
    private float height;
    private float reached; // by the flying axe
    private bool isAttck;

    public bool isTriggerPlayer { get; private set; }

    public override void Meet(PlayerMove player)
    {
        if (isTriggerPlayer)
            return;

        isTriggerPlayer = true;
        player.OnTriggerItems(item, this);
        if (item == Items.daJian)
            Object.Destroy();
    }

    /// <summary>Throws the axe along the track. Whoever stands in its way falls.</summary>
    public void Attack()
    {
        Object.SetParent(Game.Object);
        Transform.Rotation = Quaternion.Identity;
        trail.Active = true;
        isAttck = true;
        reached = Transform.Position.Z;
        Transform.MoveZTo(reached + Flight, FlightTime).OnComplete(() => Object.Destroy());
    }

    protected override void OnStart() => height = Look.LocalPosition.Y;

    protected override void OnUpdate()
    {
        if (isAttck)
            Fly();
        else if (!isTriggerPlayer)
            Look.LocalPosition = Look.LocalPosition with { Y = height + (Swing * MathF.Sin(Time.Now * MathF.PI)) };
    }

    private void Fly()
    {
        Look.LocalRotation *= Euler.ToRotation(new Vector3(Spin * Time.Step, 0, 0));
        var place = Transform.Position;
        Game.Track.FindFoes(reached, place.Z, place.X, hit);
        reached = place.Z;
        foreach (var enemy in hit)
        {
            Scene.Create(fx_FeiFuAttack, enemy.Transform.Position + new Vector3(0, 1.5f, 0), Quaternion.Identity, Game.Object).Destroy(2);
            enemy.Death(false, false, false);
        }
    }
}
