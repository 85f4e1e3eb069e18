using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace HookDemolition;

/// <summary>The player flies a hook into a building, then a truck winds the rope in and tears the building down.</summary>
public sealed class HookDemolitionEnter : MiniGameEntry<HookDemolitionEnter>
{
    private const string Folder = "casualgame/hookdemolition/template/";

    /// <summary>What is said before the first press. Until the host sets it, the game says so in the player's language.</summary>
    public static string? TapToStart { get => Said ?? "点击屏幕开始"; set => Statics<Words>.Now.TapToStart = value; }

    /// <summary>What the host has set, if it has.</summary>
    internal static string? Said => Statics<Words>.Now.TapToStart;

    protected override bool IsWonBySuspending => true;

    protected override IEnumerator<Wait> Build(int level)
    {
        var main = Load<SceneObject>(Folder + "levelcomponents/removalandropeminigame.template");
        var texts = Load<TextAsset>(TinyLang.GetAbPath("hookdemolition"));
        var parts = Load<SceneObject>(Folder + "levelpart/ropeandhookandcar.template");
        yield return main;
        yield return texts;
        yield return parts;

        var row = main.Asset.Get<LevelEnter>().GetBuilding(level);
        var group = Load<SceneObject>($"{Folder}levelcomponents/{GroupOf(row.builderId)}.template");
        yield return group;

        ReadTexts(texts);
        var enter = CreateRoot(main.Asset).Get<LevelEnter>();
        var name = $"Level_Build{row.builderId}_{row.builderDifficultyId}";
        var building = group.Asset.Get<Levels>().allLevel.Last(building => building.Name == name);
        enter.levelBehaviour = Scene.Create(building, enter.Object).Get<LevelBehaviour>();
        enter.levelBehaviour.Init(parts.Asset.Get<Templates>(), enter.GetRopeLength(level), row);
    }

    private static string GroupOf(int building) => building switch
    {
        < 3 => "build1_2",
        < 5 => "build3_4",
        < 7 => "build5_6",
        _ => "build7_10",
    };

    [OutlivesGame]
    private sealed class Words
    {
        public string? TapToStart;
    }
}
