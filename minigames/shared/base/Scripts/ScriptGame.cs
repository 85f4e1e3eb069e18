using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// A mini-game whose rules are a script. The module that game.json names returns one:
/// <c>return Client.Vesk.MiniGameBase.ScriptGame({ "casualgame/mygame/level.template" }, function(level) ... end)</c>
/// </summary>
/// <param name="paths">What a level needs. The first is its template, which becomes <see cref="MiniGameEntry.gameObj"/>.</param>
/// <param name="begin">Gets the number of a level whose objects are there.</param>
/// <param name="choose">Names what only that level needs, such as the place where it is played.</param>
public sealed class ScriptGame(List<string> paths, Action<int> begin, Func<int, List<string>>? choose = null) : MiniGameEntry
{
    private readonly Dictionary<string, EngineObject> assets = [];

    /// <summary>One of the assets that the level has asked for.</summary>
    public EngineObject Asset(string path) => assets[path];

    protected override IEnumerator<Wait> Build(int level)
    {
        List<string> needed = choose != null ? [.. paths, .. choose(level)] : paths;
        var loads = needed.ConvertAll(Load<EngineObject>);
        for (var i = 0; i < needed.Count; i++)
        {
            yield return loads[i];
            assets[needed[i]] = loads[i].Asset;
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
