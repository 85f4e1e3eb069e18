using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>The entry of a game in which the player draws walls around somebody, and then sees for six seconds whether they hold.</summary>
public abstract class ProtectEnter<T> : MiniGameEntry<T> where T : ProtectEnter<T>, new()
{
    /// <summary>The game's folder in "casualgame".</summary>
    protected abstract string Folder { get; }

    protected override bool IsWonBySuspending => true;

    protected override IEnumerator<Wait> Build(int level)
    {
        var layer = Layers.Find("L16");
        Layers.Collisions3D[layer, layer] = false;

        var parts = $"casualgame/{Folder}/template/levelcomponents/";
        var game = Load<SceneObject>(parts + "game.template");
        var field = Load<SceneObject>($"{parts}level{level}.template");
        var player = Load<SceneObject>(parts + "player.template");
        yield return game;
        yield return field;
        yield return player;

        Round.Begin();
        var calls = CallsOf("Open", "State", "Reset", "Pause", "Fail", "Suspend", "Close", "Finish");
        CreateRoot(game.Asset).Get<ProtectLevel>().Init(level, calls, field.Asset, player.Asset);
    }
}
