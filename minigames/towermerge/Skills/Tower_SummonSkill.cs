using System.Numerics;
using Engine;

namespace TowerMerge;

/// <summary>Puts a helper on the field, if there is room for another.</summary>
public abstract class Tower_SummonSkill : Tower_BaseSkill
{
    private const float SamePlace = 0.1f;

    protected override void OnStart()
    {
        if (Battle.SummonObjectList.Count < SkillConfig.Number && SkillConfig.ShowRes != null && FindPlace() is { } place)
        {
            var summoned = PoolMgr.Instance.Spawn(SkillConfig.ShowRes.Name, place);
            if (summoned != null)
            {
                Battle.SummonObjectList.Add(summoned);
                Prepare(summoned);
            }
        }

        Object.Destroy();
    }

    /// <summary>Any free one of the spots, which are the skill's children.</summary>
    private protected virtual Vector3? FindPlace()
    {
        var spots = new List<Vector3>();
        foreach (var spot in Object.Children)
            if (!Battle.SummonObjectList.Exists(other => Vector3.Distance(other.Transform.Position, spot.Transform.Position) < SamePlace))
                spots.Add(spot.Transform.Position);
        return spots.Count > 0 ? spots[Chance.Range(0, spots.Count)] : null;
    }

    private protected virtual void Prepare(SceneObject summoned) => summoned.Get<Tower_SummonScript>().SkillConfig = SkillConfig;
}

public sealed class Tower_Skill5 : Tower_SummonSkill;

public sealed class Tower_Skill6 : Tower_SummonSkill;

public sealed class Tower_Skill7 : Tower_SummonSkill
{
    /// <summary>Between the first and third on the left and the second and fourth on the right, it goes to and fro.</summary>
    public List<Transform> PosList = [];

    private protected override Vector3? FindPlace() => PosList[1].Position;

    private protected override void Prepare(SceneObject summoned)
    {
        base.Prepare(summoned);
        summoned.Get<Tower_Skill7Script>().Begin([.. PosList.Select(place => place.Position)]);
    }
}

public sealed class Tower_Skill8 : Tower_SummonSkill
{
    private protected override void Prepare(SceneObject summoned)
    {
        base.Prepare(summoned);
        foreach (var part in summoned.Get<Tower_Skill8Script>().Skill8_1List)
            part.SkillConfig = SkillConfig;
    }
}
