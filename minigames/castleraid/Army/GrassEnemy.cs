using Engine;

namespace CastleRaid;

/// <summary>Stands in his group until soldiers come, and then runs at the first of them.</summary>
public sealed class GrassEnemy() : Fighter(speed: 500)
{
    private GrassEnemyGroup? group;

    public GrassEnemyGroup BelongGroup
    {
        get => group != null ? group : group = Object.Parent!.Get<GrassEnemyGroup>();
        internal set => group = value;
    }

    public bool IsDie { get; private set; }

    public bool isFighting { get; private set; }

    public void Fight() => isFighting = true;

    public void ChangeState(EnumCharacterState state)
    {
        if (IsDie)
            return;

        switch (state)
        {
            case EnumCharacterState.eIdle or EnumCharacterState.eWalk:
                animator.SetBool("IsRun", state == EnumCharacterState.eWalk);
                break;
            case EnumCharacterState.eAttack:
                animator.SetBool("IsAttack", true);
                break;
            case EnumCharacterState.eDie:
                IsDie = true;
                Fall(inFight: true);
                BelongGroup.OnEnemyDie(this);
                break;
        }
    }

    protected override void OnFixedUpdate()
    {
        if (IsDie || Controller == null)
            return;

        if (isFighting)
            Chase(Controller.FristSodier);
        ShowRun();
    }

    private void Chase(GrassSodier? target)
    {
        if (target == null)
        {
            Stop();
        }
        else if (Sees(target.Transform.Position))
        {
            rigid.Type = BodyType.Dynamic;
            RunAt(target.Transform.Position);
        }
        else if (Transform.Position.Y < target.Transform.Position.Y)
        {
            Stop();
            Controller.DTAMain.Dispatch(EventName.damp);
        }
        else
        {
            (rigid.Type, rigid.GravityScale) = (BodyType.Dynamic, -Pull); // he falls down to them
        }
    }
}

/// <summary>Enemies who wait together. Its collider is the place where soldiers wake them.</summary>
public sealed class GrassEnemyGroup : Component
{
    /// <summary>Whether soldiers attack it from the start.</summary>
    public bool EnemyGroupMain;

    private readonly List<GrassEnemy> _controlEnemys = [];

    public GrassGameController Controller { get; set; } = null!;

    public void OnEnemyDie(GrassEnemy enemy)
    {
        _controlEnemys.Remove(enemy);
        Controller.RecreaceEnemy(enemy);
    }

    protected override void OnCreate()
    {
        _controlEnemys.AddRange(FindAll<GrassEnemy>(In.Children));
        foreach (var enemy in _controlEnemys)
            enemy.BelongGroup = this;
    }

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (DrawThenArmyHelp.GetDTAEntityType(other.Object) != DTAEntityType.PlayerDogface)
            return;

        foreach (var enemy in _controlEnemys)
            enemy.Fight();
        Get<Collider2D>().Enabled = false;
    }
}
