namespace War.Script;

/// <summary>Finds heroes who together meet all conditions. Conditions are added first, then the heroes.</summary>
public sealed class HeroLineupResolve
{
    public List<Hero> heroList = [];
    public List<Condition> condList = [];

    /// <summary>A bit for each condition.</summary>
    public int FinalConditionMask;

    /// <summary>What was still open after the latest try.</summary>
    public int finalCon;

    /// <summary>Conditions and numbers of heroes that are known not to go together, with what stays open then.</summary>
    private readonly Dictionary<(int Open, int ToPick), int> deadEnds = [];
    private bool[] used = [];

    /// <param name="type">1 for a faction, 2 for a class, 3 for the fewest stars.</param>
    public void AddCondition(int type, int num) => condList.Add(new Condition(type, num));

    public void AddHero(int id, int faction, int classes, int star)
    {
        var met = 0;
        for (var i = 0; i < condList.Count; i++)
            if (condList[i].IsMet(faction, classes, star))
                met |= 1 << i;
        heroList.Add(new Hero(id, met));
    }

    /// <returns>The heroes' numbers, as many as there may be; null if so many can't meet all conditions.</returns>
    public List<int>? Resolve(int limit)
    {
        used = new bool[heroList.Count];
        deadEnds.Clear();
        FinalConditionMask = 0;
        for (var i = 0; i < condList.Count; i++)
            FinalConditionMask |= 1 << i;
        finalCon = FinalConditionMask;

        var found = new List<int>();
        if (!Search(FinalConditionMask, limit, found))
            return null;

        for (var i = 0; i < heroList.Count && found.Count < limit; i++)
            if (!used[i])
                found.Add(heroList[i].id);
        return found;
    }

    /// <summary>The conditions that were open after the latest try.</summary>
    public List<int> GetFinalConditionResult() => [.. Enumerable.Range(0, 32).Where(i => (finalCon & (1 << i)) != 0)];

    private bool Search(int open, int toPick, List<int> found)
    {
        if (open == 0)
            return true;
        if (toPick == 0)
            return false;

        if (deadEnds.TryGetValue((open, toPick), out var left))
        {
            finalCon = left;
            return false;
        }

        for (var i = 0; i < heroList.Count; i++)
        {
            if (used[i] || (heroList[i].cflag & open) == 0)
                continue;

            finalCon = open & ~heroList[i].cflag;
            used[i] = true;
            if (Search(finalCon, toPick - 1, found))
            {
                found.Add(heroList[i].id);
                return true;
            }

            used[i] = false;
        }

        deadEnds[(open, toPick)] = finalCon;
        return false;
    }

    /// <param name="cflag">The conditions that the hero meets.</param>
    public readonly record struct Hero(int id, int cflag);

    public readonly record struct Condition(int qualifyType, int qualifyNumber)
    {
        internal bool IsMet(int faction, int classes, int star) => qualifyType switch
        {
            1 => faction == qualifyNumber,
            2 => classes == qualifyNumber,
            3 => star >= qualifyNumber,
            _ => false,
        };
    }
}
