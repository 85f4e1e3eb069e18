namespace War.Battle;

/// <summary>The places of the two weapons, one for each side.</summary>
public sealed class BattleWeaponManager : BattleComponent
{
    public const int Version = 2;

    public BattleActorNode? leftWeapon;
    public BattleActorNode? rightWeapon;

    /// <summary>The left one, then the right one.</summary>
    public List<BattleActorNode?> nodeList { get; } = [];

    /// <param name="pos">The weapon's number, as an actor.</param>
    public BattleActorNode? GetBattleWeaponNode(uint pos) => pos == 13 || pos is >= 400 and <= 410 ? leftWeapon : rightWeapon;

    public override void InitializeAfterLoad()
    {
        foreach (var node in nodeList)
            BattleAudio.Route(node);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        nodeList.AddRange([leftWeapon, rightWeapon]);
    }
}
