using Engine;
/// <summary>Features that are built in, by name.</summary>
public sealed class BConfig
{
    private readonly Dictionary<string, bool> cDic = new() { ["IsSMCombineOn"] = true, ["IsOfflineOn"] = true };

    private BConfig()
    {
    }

    public static BConfig Instance => Statics<BConfig>.Now;

    public bool this[string name] => cDic.GetValueOrDefault(name);

    public bool GetConfig(string name) => this[name];
}
