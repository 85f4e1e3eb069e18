using Engine;
using War.Script;

/// <summary>Binds an object to scripts and hands them the values that its template names.</summary>
public sealed partial class GameLuaBehaviour : LuaBoundBehaviour
{
    /// <summary>Calls the global functions "Vesk_Perfect_Base_…", not those of a bound table.</summary>
    public bool isStaticType = true;

    [NotStored]
    public bool isInit;

    private protected override string? GlobalPrefix => isStaticType ? "Vesk_Perfect_Base_" : null;

    public override void Awake()
    {
        if (!isInit)
        {
            try
            {
                FillTables();
            }
            catch (ArgumentException error)
            {
                Log.Warning($"{this}: {error.Message}");
            }
        }

        isInit = true;
        base.Awake();
    }

    public new void OnDestroy() => TellLife(Moment.OnDestroy);

    private protected override void CallLife(Moment moment) => Call(moment, anew: true);

    private static void Fill<T>(Injection<T>[] single, Injection<T[]>[] several, out Dictionary<string, T> table, out Dictionary<string, T[]> tableOfSeveral)
    {
        table = [];
        tableOfSeveral = [];
        foreach (var entry in Given(single))
            table.Add(entry.name, entry.value);
        foreach (var entry in Given(several))
            tableOfSeveral.Add(entry.name, entry.value);
    }

    /// <summary>Numbers and texts are found with their records.</summary>
    private static void FillRecords<T, TArray>(T[] single, TArray[] several, out Dictionary<string, T> table, out Dictionary<string, TArray> tableOfSeveral)
        where T : Injection where TArray : Injection
    {
        table = [];
        tableOfSeveral = [];
        foreach (var entry in Given(single))
            table.Add(entry.name, entry);
        foreach (var entry in Given(several))
            tableOfSeveral.Add(entry.name, entry);
    }

    /// <summary>Scripts can have taken a list away.</summary>
    private static T[] Given<T>(T[]? list) => list ?? throw new ArgumentException("A list of values is missing.");
}
