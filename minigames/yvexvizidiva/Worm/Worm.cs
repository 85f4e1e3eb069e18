using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>The worm: its segments, and what the buttons make it do.</summary>
public sealed partial class Worm : BraskNode<BraskGame>
{
    /// <summary>What it grows by.</summary>
    public WormPart partTemplate = null!;

    public WormTube Tube = null!;

    /// <summary>The segments, head first.</summary>
    public List<WormPart> partList = [];

    /// <summary>Which skin it has; by chance, if there is none of that number.</summary>
    public int skinIndex = -1;

    [NotStored]
    public bool isDead;

    [NotStored]
    public WormSkinSo so = null!;

    /// <summary>Whether it waits for the player.</summary>
    [NotStored]
    public bool canInput;

    [NotStored]
    public bool inited;

    private Routine? inputCo;
    private Routine? winCo;

    public bool isDog => so.isDog;

    public WormPart? head => partList.Count > 0 ? partList[0] : null;

    public WormPart? tail => partList.Count > 0 ? partList[^1] : null;

    private static GridMgr Grid => BraskGame.GetMgr<GridMgr>()!;

    private static ProgressMgr Flow => BraskGame.GetMgr<ProgressMgr>()!;

    private static bool IsPlaying => Flow.state is "running" or "gamePre";

    public void Init()
    {
        if (inited)
            return;

        so = ChooseSkin(BraskGame.GetMgr<WormSkinMgr>()!.soList2);
        Tube.Dress(so.Trunk);
        SyncSpriteRender();

        var screens = BraskGame.GetMgr<UIMgr>()!;
        Bind(screens.down, Cell.Down);
        Bind(screens.up, Cell.Up);
        Bind(screens.left, Cell.Left);
        Bind(screens.right, Cell.Right);
        screens.back.Clicked.Add(PressBack);
        inited = true;
    }

    /// <summary>The level begins, perhaps anew.</summary>
    public void OnGameBegin()
    {
        KillCo();
        Tube.Arrive();
        foreach (var part in partList)
        {
            Tweens.Kill(part.rotator); // it may be nodding in the exit
            part.StepTo(part.Transform.Position);
            part.render.Enabled = true;
        }

        FollowHead();
        BraskGame.GetMgr<CameraMgr>()!.CamAnim();
        BraskGame.GetMgr<BgMgr>()!.BgAnim();
        canInput = true;
    }

    /// <summary>Loses the level.</summary>
    public void Die()
    {
        Flow.FireFailRun();
        ShowLoss();
    }

    public void KillCo()
    {
        inputCo?.Stop();
        winCo?.Stop();
        sinkCo?.Stop();
        (inputCo, winCo, sinkCo) = (null, null, null);
    }

    protected override void OnStart() => canInput = true;

    protected override void OnUpdate()
    {
        if (IsPlaying)
            FollowHead();
        WaitForPlayer();
    }

    /// <summary>The same for a level each time.</summary>
    private WormSkinSo ChooseSkin(List<WormSkinSo> skins)
    {
        if (skinIndex >= 0 && skinIndex < skins.Count)
            return skins[skinIndex];

        var before = Chance.State;
        Chance.State = (ulong)BraskGame.Instance!.levelIndex;
        var chosen = skins[Chance.Range(0, skins.Count)];
        Chance.State = before;
        return chosen;
    }

    private void Bind(Button button, Cell direction) => button.Clicked.Add(() => Press(button, direction));

    private void Press(Button button, Cell direction)
    {
        if (!BraskGame.GetMgr<UIMgr>()!.NotHighlight(direction, false))
            return;

        button.Get<Animator>().SetTrigger("Pressed");
        if (!IsPlaying || !canInput)
            return;

        WakeUp();
        Move(direction);
    }

    /// <summary>Takes the last move back, also one that has lost the level.</summary>
    private void PressBack()
    {
        var screens = BraskGame.GetMgr<UIMgr>()!;
        if (!screens.NotHighlight(default, true))
            return;

        screens.back.Get<Animator>().SetTrigger("Pressed");
        WakeUp();
        if (Flow.state is "fail" or "transition")
        {
            if (winCo != null)
                OnGameBegin(); // it was out already, when its win was made a loss
            KillCo();
            Flow.KillEndCo();
            Flow.Fire("tBack");
            canInput = true;
        }
        else if (!IsPlaying || !canInput)
            return;

        Tube.Arrive();
        Grid.RevertSnapshot();
        SyncSpriteRender();
    }

    private void FollowHead()
    {
        if (head != null)
            BraskGame.GetMgr<CameraMgr>()!.target = head.hitWallAnim.Transform;
    }
}
