using System.Numerics;
using TowerMerge;

namespace Crowds.Bench;

/// <summary>Monsters on all of the path, under fire from a lawn full of towers of every kind.</summary>
internal sealed class Monsters() : Crowd("towermerge", 2)
{
    private static readonly string[] names = ["puff", "hopper", "shell", "horn", "stomper"];

    public override string Name => "monsters with towers";
    public override int Promised => 150;
    public override int Count => Tower_BattleManager.Instance.MonsterList.Count;

    public override void Gather()
    {
        var battle = Tower_BattleManager.Instance;
        battle.LevelData!.MoveSpeed = 0.01f;
        for (var place = 0; place < 8; place++)
            battle.AddTower(place % 5, (place % 5) + 1, place);
        for (var i = 0; i < Promised; i++)
            battle.AddMonster(names[i % names.Length], 60, new Vector3((i % 10 * 0.44f) - 2, 1, 5.5f + (i / 10 * 0.5f)), isBoss: false);
    }
}
