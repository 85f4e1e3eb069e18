using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace RopeRescue;

/// <summary>Vehicles without brakes come down the road. The player ties ropes between posts, presses start, and hopes that they hold.</summary>
public sealed class RopeRescueEnter : MiniGameEntry<RopeRescueEnter>
{
    private const string Folder = "casualgame/roperescue/";

    private float pausedScale = 1;

    /// <summary>What the host wants to be said above the level.</summary>
    public static string Tips { get => Statics<Words>.Now.Tips; set => Statics<Words>.Now.Tips = value; }

    /// <summary>Kept for all levels.</summary>
    internal CSVDataLoader Table { get; } = new();

    protected override bool IsWonBySuspending => true;

    protected override IEnumerator<Wait> Build(int level)
    {
        var template = Load<SceneObject>($"{Folder}template/leveltemplates/levelenter_{level}.template");
        if (Table.CSVDataList.Count == 0)
        {
            var table = Load<TextAsset>(Folder + "data/roperescuedata.csv");
            yield return table;
            Table.LoadCSVData(table.Asset);
        }

        var texts = Load<TextAsset>(TinyLang.GetAbPath("roperescue"));
        yield return template;
        yield return texts;
        ReadTexts(texts);
        for (var layer = 0; layer < Layers.Count; layer++)
            Layers.Collisions3D[Rope.Frayed, layer] = false;
        CreateRoot(template.Asset);
    }

    protected override void OnPause() => (pausedScale, Time.Scale) = (Time.Scale, 0); // it may be in slow motion

    protected override void OnSuspend() => OnPause();

    protected override void OnResume() => Time.Scale = pausedScale;

    protected override void OnDecided(bool won) => LevelGameController.Instance.isGameOver = true;

    [OutlivesGame]
    private sealed class Words
    {
        public string Tips = "";
    }
}

/// <summary>How much rope each level has.</summary>
public sealed class CSVDataLoader
{
    /// <summary>One for each level.</summary>
    public List<CSVABData> CSVDataList { get; } = [];

    public void LoadCSVData(TextAsset cvsObject) =>
        CSVDataList.AddRange(CsvUtil.LoadNumbers(cvsObject.Text, "LevelID", "TotalRopeLength").Select(static row => new CSVABData(row["LevelID"], row["TotalRopeLength"])));
}

public sealed record CSVABData(int LevelID, int TotalRopeLength);
