using BraskG;
using Engine;
using Vesk.MiniGameBase;

namespace Diva;

/// <summary>Knows the parts of which levels are made, and hangs up those of the level that is played.</summary>
public sealed class DivaLevelMgr : BraskSceneSingleton<BraskGame, DivaLevelMgr>
{
    /// <summary>By their numbers. What a level needs is loaded with it.</summary>
    public StoredDictionary<int, DivaBraskLevelPart> levelParts = [];

    /// <summary>Where the parts lie, up to the number.</summary>
    public string partPath = "";

    /// <summary>What is seen below the last part.</summary>
    public DivaBraskLevelPart bgPartTemplate = null!;

    private DivaLevelConfig? config;
    private DivaColorPair colors = new();

    public DivaBraskLevel? curLevel { get; private set; }

    public void LoadLevel(int index)
    {
        Log.Info($"load level : {index}");
        var levels = BraskGame.GetMgr<ConfigMgr>()!.levelConfigs;
        config = index >= 0 && index < levels.Count ? levels[index] : null;
        colors = BraskGame.GetMgr<DivaColorMgr>()!.GetColorPair(BraskGame.GetMgr<ProgressMgr>()!.isTesting ? -1 : index);
        Scene.Get<Surroundings>().Dress(index);
    }

    /// <summary>Builds the chosen level in place of the last one.</summary>
    public IEnumerator<Wait> GenLevel(int index)
    {
        if (curLevel != null)
            curLevel.Object.DestroyNow();
        curLevel = null;
        if (config == null)
        {
            Log.Error($"not such level : {index}");
            yield break;
        }

        var missing = config.fragmentIndex.Except(levelParts.Keys).ToList();
        var left = missing.Count;
        foreach (var number in missing)
            LoadMgr.Instance.LoadAsset($"{partPath}{number}.template", part =>
            {
                left--;
                if (part is SceneObject template)
                    levelParts[number] = template.Get<DivaBraskLevelPart>();
            });
        while (left > 0)
            yield return Wait.Frame;

        curLevel = Scene.Create("Level", BraskGame.Instance!.Object).Add<DivaBraskLevel>();
        curLevel.Gen(config, colors);
        yield return Wait.For(curLevel.StartRoutine(curLevel.Init()));
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        if (curLevel != null)
            curLevel.Object.Destroy();
    }
}
