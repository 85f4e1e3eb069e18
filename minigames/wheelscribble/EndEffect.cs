using Engine;

namespace WheelScribble;

/// <summary>The finish. Whoever comes first wins.</summary>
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
        race.EndKongzhi.EngOver(won);
        race.isgame = false;
    }
}
