using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>Knows whether the level is still played, and shows how it ends.</summary>
public sealed class GameManager : OneInLevel<GameManager>
{
    private const float Patience = 20; // without a new hold, until "again" swells

    /// <summary>Whether the camera goes along with the head.</summary>
    public bool CameraMove;

    /// <summary>The level is played, and its sounds are heard.</summary>
    public bool gaming { get; private set; } = true;

    public bool gameOver { get; private set; }

    /// <summary>How long no hand or foot has found another hold.</summary>
    internal float Waited { get; private set; }

    public void GameSucceed() => RubberClimberEnter.Instance.Success();

    public void GameFailed() => RubberClimberEnter.Instance.Fail();

    /// <summary>Shows it, whoever has decided the level.</summary>
    internal void End(bool won)
    {
        gameOver = true;
        AudioManager.Instance.PlayEffectAC(won ? "Success" : "Fail");
        gaming = false;
        var frog = PlayerCtrl.Instance;
        frog.GameOver();
        frog.Show(won ? frog.win : frog.fail);
        if (!won)
            frog.Flop();
    }

    /// <summary>A hand or foot has found another hold.</summary>
    internal void NoteProgress() => Waited = 0;

    protected override void OnStart()
    {
        var guide = UIManager.Instance.fingerGuide;
        if (guide.extendTrans != null)
            guide.ExtendTip(guide.extendTrans);
        else if (guide.start != null)
            guide.FingerMove(guide.start);
        else
            guide.Understand();
    }

    protected override void OnUpdate()
    {
        var before = Waited;
        Waited += Time.Step;
        if (gaming && before < Patience && Waited >= Patience)
            GameHeader.SwellAgain();
    }
}

public sealed class UIManager : OneInLevel<UIManager>
{
    public FingerGuide fingerGuide = null!;

    /// <summary>Shown in the header.</summary>
    public Button btnRestart = null!;

    public void Return()
    {
        if (!GameManager.Instance.gameOver)
            RubberClimberEnter.Instance.Fail();
    }

    public void Restart()
    {
        if (!GameManager.Instance.gameOver)
            RubberClimberEnter.Instance.Reset();
    }

    protected override void OnStart() => btnRestart.Clicked.Add(Restart);
}

/// <summary>Where the head has to get to.</summary>
public sealed class FinishPoint : Component
{
    private const float Time = 0.5f;

    public List<ParticleSystem> particles = [];

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (other.Object.Tag != TagManager.Head || !GameManager.Instance.gaming)
            return;

        other.Object.Get<Body3D>().Type = BodyType.Kinematic;
        other.Transform.MoveTo(Transform.Position, Time).Ease(Ease.OutQuad);
        PlayerCtrl.Instance.Hug(Transform.Position, Time);
        foreach (var system in particles)
            system.Play();
        GameManager.Instance.GameSucceed();
    }
}
