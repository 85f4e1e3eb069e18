using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TrampolineRace;

/// <summary>Loads the layout of a level, and each kind of part that it names.</summary>
public sealed class LoadManager : Component
{
    private const string Levels = "casualgame/trampolinerace/template/levelcomponents/lv{0}.json";

    public string baseAssetPath = "casualgame/trampolinerace/art/templates/common/";

    public bool isLoading { get; private set; }

    /// <summary>By the names that the layout has for them.</summary>
    public Dictionary<string, SceneObject> assetMap { get; } = [];

    public LvList mLvList { get; private set; } = null!;

    public void StartLoad(int levelId)
    {
        assetMap.Clear();
        isLoading = true;
        var path = string.Format(Levels, levelId);
        LoadMgr.Instance.LoadAsset(path, asset =>
        {
            var file = LoadMgr.Check<TextAsset>(asset, path);
            if (file == null || Json.Read<LvList>(file.Text, path) is not { mLvInfo.Count: > 0 } layout)
            {
                TrampolineRaceEnter.Instance.Fail();
                return;
            }

            mLvList = layout;
            var names = mLvList.mLvInfo.Select(part => part.mName).Distinct().ToList();
            var missing = names.Count;
            foreach (var name in names)
                LoadMgr.Instance.LoadAsset(baseAssetPath + name.ToLowerInvariant() + ".template", part =>
                {
                    if (part is SceneObject template)
                        assetMap.Add(name, template);
                    else
                        Log.Warning($"Level {levelId}: there is no part \"{name}\".");
                    isLoading = --missing > 0;
                });
        });
    }
}

/// <summary>What a level is made of.</summary>
public sealed class LvList
{
    public List<lvInfo> mLvInfo = [];
}

public sealed class lvInfo
{
    public string mName = "";
    public Vector3 mPosition;
    public Vector3 mRotation;
    public Vector3 mSacle = Vector3.One;

    /// <summary>Whose lane it belongs to.</summary>
    public bool isAI;

    /// <summary>The boxes on which its goal stands, the top one first.</summary>
    public StackBoxType[] tempArr = [];

    public int temp1;

    /// <summary>Whether a pane hangs before its hoop.</summary>
    public bool temp_bool1;
}
