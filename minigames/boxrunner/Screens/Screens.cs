using System.Numerics;
using Engine;

namespace BoxRunner;

/// <summary>Buttons tell their names to the screen on which they are.</summary>
internal static class Buttons
{
    public static void Listen(SceneObject screen, Action<string> press)
    {
        foreach (var button in screen.FindAll<Button>(In.AllChildren))
            button.Clicked.Add(() => press(button.Object.Name));
    }
}

/// <summary>Keeps its object clear of the screen's notch.</summary>
public sealed class AdapterSafeArea : Component
{
    protected override void OnStart() => Transform.LocalPosition -= new Vector3(0, UIManager.Instance.top, 0);
}

/// <summary>A screen. One shows at a time.</summary>
public abstract class BaseLayer : Component
{
    public virtual void OnShow(object? param) => Object.Active = true;

    public virtual void OnHide() => Object.Active = false;

    protected override void OnStart() => Buttons.Listen(Object, OnBtnListener);

    protected virtual void OnClick(string button)
    {
    }

    private void OnBtnListener(string button)
    {
        SoundManager.Instance.Play(SoundId.UIBtn);
        OnClick(button);
    }
}

/// <summary>What lies over a screen.</summary>
public abstract class BaseDlg : Component
{
    private const float Time = 0.18f;
    private const string CloseButton = "ClostBtn";

    /// <summary>What comes forward, and goes back when the dialog is closed.</summary>
    public Transform? anim;

    public virtual void OnShow(object? param)
    {
        Object.Active = true;
        if (anim == null)
            return;

        Tweens.Kill(anim);
        anim.LocalScale = new(0.6f);
        anim.ScaleTo(1, Time).Ease(Ease.OutBack).Id(anim);
    }

    public virtual void OnHide() => Object.Active = false;

    protected override void OnStart() => Buttons.Listen(Object, OnBtnListener);

    protected virtual void OnClick(string button)
    {
    }

    /// <summary>Goes back, and is hidden then.</summary>
    protected void Close(Action? then = null)
    {
        if (anim == null)
            return;

        Tweens.Kill(anim);
        anim.ScaleTo(0.6f, Time).Ease(Ease.InBack).Id(anim).OnComplete(() =>
        {
            UIManager.Instance.HideDlg(this);
            then?.Invoke();
        });
    }

    private void OnBtnListener(string button)
    {
        SoundManager.Instance.Play(SoundId.UIBtn);
        if (button == CloseButton)
            Close();
        else
            OnClick(button);
    }
}

/// <summary>Holds the runner as long as it shows.</summary>
public abstract class HoldingDlg : BaseDlg
{
    private bool isResetGameStart;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        var player = PlayerControl.instance;
        isResetGameStart |= player.gameStart;
        player.gameStart = false;
    }

    public override void OnHide()
    {
        base.OnHide();
        if (isResetGameStart)
            PlayerControl.instance.gameStart = true;
        isResetGameStart = false;
    }
}
