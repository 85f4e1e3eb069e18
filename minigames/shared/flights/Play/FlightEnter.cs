using Engine;
using Vesk.MiniGameBase;

namespace Flights;

/// <summary>The entry of a game in which the player draws a way, along which somebody is carried to safety.</summary>
public abstract class FlightEnter<T> : MiniGameEntry<T> where T : FlightEnter<T>, new()
{
    /// <summary>The game's folder in "casualgame".</summary>
    protected abstract string Folder { get; }

    protected override IEnumerator<Wait> Build(int level)
    {
        var (role, handle) = (GameDefine.LAYER_ROLE, GameDefine.LAYER_HANDLE);
        Layers.Collisions3D[role, handle] = Layers.Collisions3D[role, role] = false;
        SceneSettings.Current = SceneSettings.Current with { ShadowDistance = 80, AntiAliasing = 8 };

        var game = Load<SceneObject>($"casualgame/{Folder}/template/game.template");
        var field = Load<SceneObject>($"casualgame/{Folder}/template/level/level{level}.template");
        yield return game;
        yield return field;

        var root = CreateRoot(game.Asset);
        Scene.Create(field.Asset, root.GetChild("World"));
        root.Get<WorldManager>(In.Children).InitBattle(this, Folder);
    }

    protected override void OnDecided(bool won) => WorldManager.Instance.Stop();

    /// <summary>A level that was won is built anew.</summary>
    protected override bool ResetLevel()
    {
        var world = WorldManager.Instance;
        if (world == null || world.IsWon)
            return false;

        world.ResetBattle();
        return true;
    }
}
