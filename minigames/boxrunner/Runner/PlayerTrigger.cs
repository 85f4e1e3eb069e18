using Engine;

namespace BoxRunner;

/// <summary>Knows what to do with each thing that the runner meets on his way.</summary>
public sealed class PlayerTrigger : Component
{
    public const string Brick = "Puck";
    public const string LastLine = "TriggerStraightLine";

    public PlayerControl playerControl = null!;

    public void OnTriggerEnter(Collider3D other)
    {
        var met = other.Object;
        switch (met.Tag)
        {
            case Brick:
                met.Get<DimianItem>().PickUp();
                break;
            case nameof(Obst.CubeHole):
                if (met.Find<CubeHoleNEW>() is var gap && gap != null && !gap.isHave)
                    gap.isHave = playerControl.ReduceDimian(gap.Transform);
                else
                    playerControl.FreshStartPoint(met.Transform.Position.X, met.Transform.Position.Z);
                break;
            case LastLine:
                if (playerControl.gameReadyOver)
                    break;
                playerControl.gameReadyOver = true;
                SoundManager.Instance.Play(SoundId.yeah);
                RunDlg.instance.PlayAdmire(AdmireType.Yeah);
                EndExit.instance.ShowBoxFx();
                break;
            case nameof(Obst.CubeHoleVictory):
                playerControl.OnLastReduceDimian();
                break;
            case nameof(Obst.Teleport):
                playerControl.curCubeTeleport = met.Get<CubeTeleport>();
                playerControl.FreshEndPoint(met.Transform.Position.X, 0, met.Transform.Position.Z);
                break;
            case nameof(Obst.CubeArrow):
                playerControl.curCubeArrow = met.Get<CubeArrow>();
                break;
            case "Confetti":
                met.Get<ConfettiTrigger>().Fire(met.Get<LineStraight>(In.Parents).index);
                break;
        }
    }
}
