using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace YvexDrawBridge;

/// <summary>The controls: how much ink there is, and a bin for lines that went wrong.</summary>
public sealed class SpanUIMgr : Bridges.SpanUIMgr
{
    /// <summary>The opacity of the bin while nobody means it.</summary>
    private const float RestingBin = 0.6f;

    public InkGauge roadInk = null!;
    public InkGauge woodInk = null!;

    /// <summary>The bin.</summary>
    public UiRect evtCancelPanel = null!;

    private bool isPointedAt;
    private Tween? light;
    private Tween? beat;
    private PointingHand? hand; // while it points at the undo button

    public void ShowCancelPanel(bool isShown)
    {
        evtCancelPanel.Object.Active = isShown;
        PointAtCancelPanel(null);
    }

    public bool IsOnCancelPanel(Vector2 screenPoint) => evtCancelPanel.Contains(screenPoint);

    protected override void SetUp()
    {
        base.SetUp();
        prestepBtn!.onClick.Add(((BarCreatorUIMgr)Bridges.BraskGame.GetMgr<Bridges.BarCreatorUIMgr>()!).TakeInkBack);
    }

    /// <summary>Lets the start button beat, when there is nothing left to draw with.</summary>
    public void InviteToStart(bool isDone)
    {
        beat?.Kill();
        StartBtn.Transform.LocalScale = Vector3.One;
        beat = isDone ? StartBtn.Transform.PunchScale(new Vector3(0.1f), 1, 2, 0).Loops(-1).For(StartBtn) : null;
    }

    /// <summary>The undo button stirs: it can bring the last bridge back.</summary>
    public void InviteToTakeBack() => prestepBtn!.Transform.PunchScale(new Vector3(0.3f), 1, swings: 3);

    /// <summary>After a run the hand points there, too, until the player does anything. Where a guide uses it, that has more to say.</summary>
    public void PointAtTakeBack()
    {
        hand = Get<PointingHand>(In.AllChildren);
        hand.Object.Active = true;
        hand.Show(prestepBtn!.Transform);
    }

    public void EndPointing()
    {
        if (hand != null)
            hand.Done();
        hand = null;
    }

    /// <summary>The bin lights up while a finger is over it.</summary>
    public void PointAtCancelPanel(Vector2? screenPoint)
    {
        var isOver = screenPoint is { } point && IsOnCancelPanel(point);
        if (isOver == isPointedAt)
            return;

        isPointedAt = isOver;
        light?.Kill();
        light = evtCancelPanel.Get<Image>().FadeTo(isOver ? 1 : RestingBin, 0.3f);
    }
}

/// <summary>Tells how many metres a crayon still draws.</summary>
public sealed class InkGauge : Component
{
    /// <summary>The card of a crayon that isn't used now.</summary>
    private static readonly Color resting = new(0.75f, 0.79f, 0.88f);

    /// <summary>The part that is left, between the anchors of its parent.</summary>
    public Image bg2 = null!;
    public Text extraInfoText1 = null!;
    public Image face = null!;

    private float max;
    private int shown = -1;

    public void Init(float maxNum)
    {
        (max, shown) = (maxNum, -1);
        SyncProgress(maxNum);
    }

    /// <summary>Shows at once how much there is.</summary>
    public void SyncProgress(float cur)
    {
        Tweens.Kill(this);
        Show(cur);
    }

    /// <summary>Shows it little by little.</summary>
    public void SyncRealProgress(float cur)
    {
        Tweens.Kill(this);
        Tweens.Number(bg2.UiRect.AnchorMax.X * max, cur, 0.3f, Show).For(this);
    }

    public void Select(bool isSelected) => face.ColorTo(isSelected ? Color.White : resting, 0.3f);

    public void Shake() => Refusal.Show(Object);

    private void Show(float cur)
    {
        cur = MathF.Max(cur, 0);
        bg2.UiRect.AnchorMax = new Vector2(cur / max, 1);
        var metres = (int)MathF.Round(cur);
        if (metres == shown)
            return;

        shown = metres;
        extraInfoText1.Content = $"{metres} / {max:F0} m";
    }
}
