using BraskG;
using Engine;

namespace RezaVuRorYVEX;

/// <summary>Prepares the level. All else is up to <see cref="SaveAllMgr"/>, which also tells how it ends.</summary>
public sealed class ProgressMgr : ProgressMgr<BraskGame>
{
    protected override bool IsTalkative => false;

    public override void ResetLua()
    {
        var game = BraskGame.GetMgr<SaveAllMgr>()!;
        if (game.IsSuccess)
            return;

        base.ResetLua();
        game.ResetGame();
    }

    protected override void SePhy2DCollisionMask()
    {
        foreach (var layer in (int[])[LayerUtily.WallLayer, LayerUtily.LineLayer, LayerUtily.NpcLayer])
            Layers.Collisions2D[layer, layer] = false;
        Layers.Collisions2D[LayerUtily.PlayerLayer, LayerUtily.MapObjectLayer] = true;
    }

    protected override IEnumerator<Wait> Prepare()
    {
        var game = BraskGame.GetMgr<SaveAllMgr>()!;
        if (Game.levelIndex >= 1 && Game.levelIndex <= game.levels.Count)
        {
            game.StartGame(Game.levelIndex);
            yield break;
        }

        Log.Error($"not such level : {Game.levelIndex}");
        NFail();
    }
}

/// <summary>Where in the physics everything is.</summary>
public static class LayerUtily
{
    public const int WallLayer = 12;
    public const int PlayerLayer = 13;
    public const int MapObjectLayer = 14;
    public const int LineLayer = 15;
    public const int NpcLayer = 16;
    public const int BulletLayer = 16;
}
