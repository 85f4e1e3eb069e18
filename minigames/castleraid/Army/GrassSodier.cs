using System.Numerics;
using Engine;

namespace CastleRaid;

public enum emDieType
{
    None,

    /// <summary>In a fight.</summary>
    eFight,

    /// <summary>At a gate, or by something sharp.</summary>
    eBlock,
}

/// <summary>One of the player's soldiers. Gravity pulls him up through all that is dug, and he runs at whom he sees.</summary>
public sealed class GrassSodier() : Fighter(speed: 1000)
{
    private const float Middle = 100; // so far to the sides a stick pushes harder
    private const float PushInMiddle = 500000;
    private const float Push = 50000;

    // When the castle is taken.
    private const float StormSpeed = 400;
    private const float AtGoal = 20;
    private const float BesideGate = 130;
    private const float Apart = 56;

    private Vector3? goal;
    private bool isInCastle;

    /// <summary>What he has met. Nothing acts on him twice.</summary>
    public List<SceneObject> triggered { get; } = [];

    public bool isDie { get; private set; }

    public emDieType dieType { get; private set; }

    public void Die(emDieType type)
    {
        if (isDie)
            return;

        (isDie, dieType) = (true, type);
        if (type == emDieType.eFight)
            DTAAudioManager.GetSingleton().PlayDTAFight();
        else
            DTAAudioManager.GetSingleton().PlayDTADie();
        Fall(inFight: type == emDieType.eFight);
        Controller.RecreaceSodier(this);
    }

    protected override void OnFixedUpdate()
    {
        if (isDie || Controller == null)
            return;

        if (!Controller.IsGameOver)
            Chase(Controller.FristEnemy);
        else if (!isInCastle)
            Storm(Controller.Gate.Position);
        ShowRun();
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (isDie || DrawThenArmyHelp.GetDTAEntityType(contact.Other.Object) != DTAEntityType.EnemyDogface)
            return;

        var enemy = contact.Other.Get<GrassEnemy>();
        if (enemy.IsDie)
            return;

        // His last soldier may take the last enemy along, and wins.
        enemy.ChangeState(EnumCharacterState.eDie);
        Die(emDieType.eFight);
    }

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (isDie || Controller == null || Controller.IsGameOver || triggered.Contains(other.Object))
            return;

        triggered.Add(other.Object);
        switch (DrawThenArmyHelp.GetDTAEntityType(other.Object))
        {
            case DTAEntityType.ChangeNumMUL:
                var gate = other.Get<DrawThenArmyChangeNum>();
                Controller.CloneSodier(other.Object, gate.num - 1, Transform.LocalPosition);
                DTAAudioManager.GetSingleton().PlayDTAAdd();
                gate.DoTrigger();
                break;
            case DTAEntityType.ChangeNumSUB when other.Get<DrawThenArmyChangeNum>() is var toll && toll.num > 0:
                Die(emDieType.eBlock);
                toll.DoTrigger();
                break;
            case DTAEntityType.BlockNumSUB:
                Die(emDieType.eBlock);
                break;
            case DTAEntityType.NeutralSodier when other.Object.Active:
                other.Object.Active = false; // in a long frame, others would meet him too
                Controller.CloneSodier(other.Object, 1, other.Transform.Position);
                DTAAudioManager.GetSingleton().PlayDTAAdd();
                other.Object.Destroy();
                break;
            case DTAEntityType.RotateStick:
                PushAside(other.Transform.Position.Y);
                break;
        }
    }

    private void Chase(GrassEnemy? target)
    {
        if (target == null)
        {
            Stop();
            return;
        }

        rigid.Type = BodyType.Dynamic;
        var isAbove = target.Transform.Position.Y >= Transform.Position.Y;
        rigid.GravityScale = isAbove ? Pull : 0;
        if (!isAbove || (target.isFighting && Sees(target.Transform.Position)))
            RunAt(target.Transform.Position);
    }

    /// <summary>Every other one runs through the gate, the rest stay beside it and cheer.</summary>
    private void Storm(Vector3 gate)
    {
        (rigid.Type, rigid.GravityScale, chaseSpeed) = (BodyType.Dynamic, Pull, StormSpeed);
        if (goal == null && Transform.Position.Y < gate.Y - AtGoal) // grass may still be beside him
        {
            if (Sees(gate))
                RunAt(gate);
            return;
        }

        goal ??= gate + PlaceBeside(Controller.CountArrival());
        RunAt(goal.Value);
        if (Vector3.Distance(Transform.Position, goal.Value) > AtGoal)
            return;

        isInCastle = true;
        Stop();
        Get<CircleCollider2D>().Enabled = false; // he lets others pass
        if (goal != gate)
        {
            Celebrate();
            return;
        }

        rigid.Velocity = new Vector2(0, StormSpeed / 3);
        Controller.RemoveSodier(this);
        Vanish();
    }

    /// <param name="arrival">How many have come.</param>
    private static Vector3 PlaceBeside(int arrival) => arrival % 2 == 1
        ? default
        : new Vector3((BesideGate + (Apart * ((arrival - 2) / 4))) * (arrival % 4 == 2 ? 1 : -1), 0, 0);

    private void PushAside(float height)
    {
        var place = Transform.Position;
        var force = MathF.Abs(place.X) < Middle ? PushInMiddle : Push;
        rigid.AddForce(new Vector2((place.Y > height ? -1 : 1) * (place.X > 0 ? 1 : -1) * force, 0));
    }
}
