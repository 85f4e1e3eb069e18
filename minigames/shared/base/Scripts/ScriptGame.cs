using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// A mini-game whose rules are a script. The module that game.json names returns one:
/// <c>return ScriptGame({ "casualgame/mygame/level.template" }, function(level) ... end)</c>
/// </summary>
/// <param name="paths">What a level needs. The first is its template, which becomes <see cref="MiniGameEntry.gameObj"/>.</param>
/// <param name="begin">Gets the number of a level whose objects are there.</param>
public sealed class ScriptGame(List<string> paths, Action<int> begin) : MiniGameEntry
{
    private readonly Dictionary<string, EngineObject> assets = [];

    /// <summary>One of the assets that the level has asked for.</summary>
    public EngineObject Asset(string path) => assets[path];

    protected override IEnumerator<Wait> Build(int level)
    {
        var loads = paths.ConvertAll(Load<EngineObject>);
        for (var i = 0; i < paths.Count; i++)
        {
            yield return loads[i];
            assets[paths[i]] = loads[i].Asset;
        }

        CreateRoot((SceneObject)assets[paths[0]]);
        begin(level);
    }

    /// <summary>Buttons forget the script's functions, which know the buttons: neither would ever go.</summary>
    protected override void OnClear()
    {
        assets.Clear();
        if (gameObj != null)
            foreach (var button in gameObj.FindAll<Button>(In.AllChildren))
                button.Clicked.Clear();
    }
}
