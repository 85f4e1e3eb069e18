using Engine;

namespace WheelScribble;

/// <summary>The finish. Whoever comes first wins, and both show how they take it.</summary>
public sealed class EndEffect : Component
{
    public SceneObject effect = null!;

    private bool isting; // it is decided

    protected override void OnCreate()
    {
        MyGameManager.Instance.end = this;
        effect.Active = false;
    }

    protected override void OnFixedUpdate()
    {
        var race = MyGameManager.Instance;
        if (isting || !race.isgame)
            return;

        var end = Transform.Position.Z;
        var (player, rival) = (race.changjcaozuo, race.aicaozuo);
        if (player.Z < end && (rival == null || rival.Z < end))
            return;

        isting = true;
        var won = rival == null || player.Z >= rival.Z;
        effect.Active = true;
        race.cjkongzhiqi.Over(won);
        player.FinishCamera(won);
        End(player, won);
        if (rival != null)
            End(rival, !won);
        race.isgame = false;
    }

    private static void End(Rider rider, bool won)
    {
        rider.StopMove();
        rider.mankongzhi.Play(won ? "cheer" : "sad");
        rider.Says(won ? SoundType.Success : SoundType.Fail);
        if (won)
            return;

        rider.Front.Drop();
        rider.Back.Drop();
        rider.Front.Wear([]);
        rider.Back.Wear([]);
    }
}
