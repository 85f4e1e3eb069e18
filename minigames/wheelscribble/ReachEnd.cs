using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>The race is decided: both riders stop and show how they take it, and ribbons on the slate tell who has won.</summary>
public sealed class ReachEnd : Component
{
    private const float Way = 0.5f;

    /// <summary>The winner's ribbon, and the loser's below it. They come in from the side.</summary>
    public UiRect Win = null!;
    public UiRect Lose = null!;

    /// <summary>On the ribbons: the player, and his rival.</summary>
    public Sprite Own = null!;
    public Sprite Foe = null!;

    /// <param name="won">Whether the player has.</param>
    public void EngOver(bool won)
    {
        var race = MyGameManager.Instance;
        race.uidis.ReachEnd();
        End(race.changjcaozuo, won);
        if (race.aicaozuo != null)
            End(race.aicaozuo, !won);
    }

    protected override void OnCreate() => MyGameManager.Instance.EndKongzhi = this;

    private void End(Rider rider, bool won)
    {
        rider.StopMove();
        rider.mankongzhi.Play(won ? "cheer" : "sad");
        rider.Says(won ? SoundType.Success : SoundType.Fail);
        Show(won ? Win : Lose, rider is TireCreate ? Own : Foe);
        if (won)
            return;

        rider.lun1.Drop();
        rider.lun2.Drop();
        rider.lun1.Wear([]);
        rider.lun2.Wear([]);
    }

    private static void Show(UiRect banner, Sprite who)
    {
        var place = banner.LocalPosition;
        banner.Object.Active = true;
        banner.Object.GetChild("Who").Get<Image>().Sprite = who;
        banner.LocalPosition = place - new Vector3(800, 0, 0);
        banner.MoveLocalTo(place, Way).Ease(Ease.OutBack);
    }
}
