using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CoinPicker;

/// <summary>The sample that new games start from: as many coins as the number of the level.</summary>
public sealed class CoinPickerEnter : MiniGameEntry<CoinPickerEnter>
{
    protected override IEnumerator<Wait> Build(int level)
    {
        var board = Load<SceneObject>("casualgame/sample/board.template");
        var coin = Load<SceneObject>("casualgame/sample/coin.template");
        yield return board;
        yield return coin;

        var root = CreateRoot(board.Asset);
        for (var i = 0; i < level; i++)
            Scene.Create(coin.Asset, root).Get<UiRect>().AnchorOffset = new Vector2(160 * (i - ((level - 1) / 2f)), 200);
    }
}
