using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TrampolineRace;

/// <summary>The hand taps for the start, and in the first level whenever a throw would score, until one has.</summary>
public sealed class TapHint : Component
{
    private const float Beat = 0.7f;
    private const float Lift = 26;

    private Image image = null!;
    private PointingHand hand = null!;
    private Vector2 place;

    private static LevelEnter Race => TrampolineRaceEnter.Instance.curLevelEnter;

    protected override void OnStart()
    {
        (image, hand) = (Get<Image>(), Get<PointingHand>());
        place = ((UiRect)Transform).AnchorOffset;
    }

    protected override void OnUpdate()
    {
        var isReady = Race.mGameState == GameState.Ready;
        image.Enabled = isReady || (Race.curLv == 1 && Race.mPlayer.getCompNum() == 0);
        if (!image.Enabled)
            return;

        var isDown = isReady ? Time.Now % (2 * Beat) > Beat : Race.mPlayer.WouldScore;
        image.Sprite = isDown ? hand.Pressing : hand.Open;
        ((UiRect)Transform).AnchorOffset = place + new Vector2(0, isDown ? 0 : -Lift);
    }
}
