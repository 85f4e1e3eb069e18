using Engine;

namespace War.Base;

// What the pools can tell about themselves.
public static partial class SceneObjectPool
{
    /// <summary>The bundle from which an object on loan was made.</summary>
    public static string? GetABNameViaObj(EngineObject? obj) => FindPool(obj)?.AssetBundleName;

    /// <summary>The bundle of the first template of that name.</summary>
    public static string? GetABNamePoolObj(string objName)
    {
        foreach (var pool in Now.Pools.Values)
            if (pool.TemplateName == objName)
                return pool.AssetBundleName;
        return null;
    }

    /// <summary>The bundles of all objects that were destroyed while they were on loan.</summary>
    public static string[] CorruptedObjectPools() =>
        [.. Now.Loans.Where(static loan => loan.Key == null).Select(static loan => loan.Value.AssetBundleName)];

    /// <summary>The idle objects, counted by their names.</summary>
    public static List<SceneObjectInfo> GetPoolList()
    {
        if (Now.Root == null)
            return [];

        return
        [
            .. Now.Root.Children.GroupBy(static obj => obj.Name.Replace("(Clone)", "")).Select(static group => new SceneObjectInfo
            {
                orgObjName = group.Key,
                refrence = group.Count(),
                assetbundleName = GetABNamePoolObj(group.Key) ?? "",
            }),
        ];
    }

    /// <summary>Where the game is developed: reports objects on loan that stand below one that goes.</summary>
    public static void CheckRef(EngineObject? obj)
    {
        if (!LogDebug.Instance.isEditor)
            return;

        if (obj == null)
        {
            PrintError("CheckRef:null");
            return;
        }

        foreach (var part in obj is SceneObject top ? top.FindAll<Transform>(In.Children) : [])
            if (part.Object != obj && Now.Loans.ContainsKey(part.Object))
                PrintError($"Try to destroy [{obj}] that contain another obj: [{part.Object.Path}]");
    }
}
