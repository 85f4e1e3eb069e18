using System.Numerics;
using Engine;

namespace DogAndDog;

/// <summary>The hand that shows how to dig, and what else a template may put over the ice.</summary>
public sealed class UIManager : Component
{
    private const float GuideTime = 2;

    public SceneObject guideObj = null!;

    /// <summary>Moves the hand.</summary>
    public Slider guildAni = null!;

    public Button? ResetBtn;
    public Button? QuitBtn;
    public SceneObject? winObj;
    public SceneObject? failObj;

    /// <summary>Holds the barrier of the level.</summary>
    public SceneObject CenterPar = null!;

    private Tween? guildAniTweener;

    public LevelEnter? LevelEnter { get; private set; }

    public void CreateBarrier(SceneObject barrierObj)
    {
        barrierObj.SetParent(CenterPar, keepWorldPose: false);
        barrierObj.Transform.LocalPosition = Vector3.Zero;
        barrierObj.Transform.LocalScale = Vector3.One;
        barrierObj.MoveToBack();
    }

    public void PlayGuideAni()
    {
        guildAniTweener?.Kill();
        guildAni.Value = 0;
        guideObj.Active = true;
        guildAniTweener = Tweens.To(guildAni, () => guildAni.Value, value => guildAni.Value = value, 1, GuideTime).Loops(-1).For(this);
    }

    public void StopGuildAni()
    {
        guideObj.Active = false;
        guildAniTweener?.Kill();
        guildAniTweener = null;
        guildAni.Value = 0;
    }

    public void ShowResult(bool won)
    {
        var panel = won ? winObj : failObj;
        if (panel != null)
            panel.Active = true;
    }

    public void ResetWinAndFailObj()
    {
        if (winObj != null)
            winObj.Active = false;
        if (failObj != null)
            failObj.Active = false;
    }

    public void OnClickQuitBtn()
    {
        if (LevelEnter != null && LevelEnter.IsCanOperiation)
            LevelEnter.Quit();
    }

    public void OnClickResetBtn()
    {
        if (LevelEnter != null && LevelEnter.IsCanOperiation)
            LevelEnter.GameReset();
    }

    protected override void OnStart()
    {
        LevelEnter = Find<LevelEnter>(In.Parents);
        if (QuitBtn != null)
            QuitBtn.Clicked.Add(OnClickQuitBtn);
        if (ResetBtn != null)
            ResetBtn.Clicked.Add(OnClickResetBtn);
    }

    protected override void OnUpdate()
    {
        if (guildAniTweener != null && Input.WasPressed(Key.MouseLeft))
            StopGuildAni();
    }
}
