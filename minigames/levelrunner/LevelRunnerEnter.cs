using Engine;
using Vesk;
using Vesk.MiniGameBase;

namespace LevelRunner;

/// <summary>A little knight runs to the castle, and grows by the number of each foe that he beats.</summary>
public sealed class LevelRunnerEnter : MiniGameEntry<LevelRunnerEnter>
{
    /// <summary>The castle is taken.</summary>
    public void Succeed() => Success();

    protected override IEnumerator<Wait> Build(int level)
    {
        var scene = Load<SceneObject>(GetLevelPath.GetPathByID(level));
        var table = Load<TextAsset>(GetABPath_CSV.GetCSVPath());
        yield return scene;
        yield return table;

        var game = CreateRoot(scene.Asset).Get<GameManagerLevelRunner>();
        var rows = CSVDataLoader.LoadCSVData(table.Asset.Text);
        if (level <= rows.Count)
            game.SetMaxLevelEnemy(rows[level - 1].MaxEnemyLevel, rows[level - 1].MinEnemyLevel);
        game.Begin();
    }

    protected override void OnDecided(bool won) => GameManagerLevelRunner.Instance.Game_Close();

    protected override void OnResume()
    {
        if (State() == GAME_STATE.PLAYING)
            GameManagerLevelRunner.Instance.WaitForTouch();
    }
}

public static class GetLevelPath
{
    public static string GetPathByID(int id) => $"casualgame/levelrunner/template/pfscenes/level{id:00}.template";
}

public static class GetABPath_CSV
{
    public static string GetCSVPath() => "casualgame/levelrunner/data/levelinfomations.csv";
}
