using System.Numerics;
using Engine;
using War.Common;

namespace War.Battle;

/// <summary>Something shown over the stage while the battle waits. What is shown, and how long, is told by its kinds.</summary>
public class BattleCutscene : Component
{
    [NotStored]
    public StagePlayer? player;

    public virtual void Play()
    {
    }

    public virtual bool IsPlaying() => false;

    public virtual void Stop()
    {
    }

    /// <summary>Puts all its texts into the player's language.</summary>
    public virtual void LocalizeText()
    {
        GameSchemeProxy.LangUtil.TranslateSceneObject(Object);
        GameSchemeProxy.LangUtil.SetFontSize(Object);
    }

    /// <summary>Keeps taps away from the stage.</summary>
    public virtual void CaptureInput(BattleInput input) => input.Enabled = false;

    public virtual void ReleaseInput(BattleInput input) => input.Enabled = true;

    protected override void OnCreate() => LocalizeText();
}

/// <summary>One that goes on by itself to its end, and sooner with taps.</summary>
public abstract class BattleCutsceneTimed : BattleCutscene
{
    private bool isPlaying;

    /// <summary>A tap that nothing has answered yet.</summary>
    [NotStored]
    public bool signaled;

    public override void Play()
    {
        if (isPlaying)
            return;

        isPlaying = true;
        StartRoutine(PlayWork());
    }

    public override void Stop()
    {
        StopRoutines();
        isPlaying = false;
    }

    public override bool IsPlaying() => isPlaying;

    /// <param name="reset">Whether the tap is answered by that.</param>
    public bool CheckInput(bool reset)
    {
        var was = signaled;
        signaled &= !reset;
        return was;
    }

    private protected abstract IEnumerator<Wait> TellAll();

    private IEnumerator<Wait> PlayWork()
    {
        yield return Wait.For(StartRoutine(TellAll()));
        isPlaying = false;
    }
}

/// <summary>One that tells something line by line, and listens to taps.</summary>
public abstract class BattleCutsceneTold : BattleCutsceneTimed
{
    /// <summary>Whether scripts hear of each line, by its number.</summary>
    public bool report = true;

    /// <summary>Seconds for each letter.</summary>
    public float textSpeed = 0.03f;

    /// <summary>Seconds after which it goes on without a tap.</summary>
    public float autoNext = 3;

    public override void CaptureInput(BattleInput input) => input.RegisterOnClickHandler(OnClick);

    public override void ReleaseInput(BattleInput input) => input.DeregisterOnClickHandler(OnClick);

    public bool OnClick(Vector2 position)
    {
        Signal();
        return true;
    }

    public void Signal() => signaled = true;

    /// <summary>Shows a clip once.</summary>
    public IEnumerator<Wait> PlayAnimation(AnimationClip clip)
    {
        for (var time = 0f; time < clip.Length; time += Time.Step)
        {
            clip.Sample(Object, time);
            yield return Wait.Frame;
        }
    }

    private protected void Report(Text line)
    {
        var known = line.Find<War.UI.LocalizationText>();
        if (report && known != null)
            BattleEvent.Raise(BattleEvent.OnBattleDialog, tell => tell(known.TextKey));
    }

    private protected IEnumerator<Wait> WaitForTap(float seconds)
    {
        for (var elapsed = 0f; elapsed < seconds && !CheckInput(true); elapsed += Time.Step)
            yield return Wait.Frame;
    }
}
