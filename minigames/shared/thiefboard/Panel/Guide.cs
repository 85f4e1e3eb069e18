using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>Teaches what is new in a level.</summary>
public sealed class Guide : SingletonNode<Guide>
{
    private const int Interactive = 1;
    private const int MoreGrandmas = 4;
    private const int Lights = 5;
    private const float Pause = 0.5f; // until one has seen the board, or what the thief does

    /// <summary>
    /// 1 leads the player by the hand through the first turns; others open a page of the <see cref="TipPanel"/> after the first,
    /// and before it, too, where it matters for that turn.
    /// </summary>
    public int id = -1;

    public Text tipText = null!;

    /// <summary>Whom the player moves, turn by turn.</summary>
    [NotStored]
    public List<PlayerController> canChoosePlayer = [];

    /// <summary>Where to; the third is for the thief's first step.</summary>
    [NotStored]
    public List<MovePoint> canMovePoint = [];

    private string[] content = [];
    private PointingHand hand = null!;

    public int index { get; private set; }

    /// <summary>Once all has been shown, any piece will do.</summary>
    public bool CheckChoose(PlayerController player) => index >= canChoosePlayer.Count || canChoosePlayer[index] == player;

    /// <summary>The police are about to move.</summary>
    public void CheckHide()
    {
        if (id != Interactive)
            return;

        hand.Done();
        if (index == 2)
            tipText.Enabled = false;
    }

    /// <summary>The thief has moved.</summary>
    public void UpdateGuide()
    {
        index++;
        if (id == Interactive)
            ShowStep();
        else if (index == 1)
            Explain();
    }

    /// <summary>Where he goes if nothing draws him: in the first lesson not just anywhere.</summary>
    internal MovePoint? LeadTheif() => id == Interactive && index == 0 && canMovePoint.Count > 2 ? canMovePoint[2] : null;

    protected override void OnStart()
    {
        content = [TinyLang.Get(30810003), TinyLang.Get(30810003), TinyLang.Get(30810004)];
        hand = Scene.Get<PointingHand>();
        tipText.Enabled = id == Interactive;
        if (id != Interactive)
        {
            if (id is not (MoreGrandmas or Lights))
                Explain();
            return;
        }

        tipText.Transform.ScaleTo(0.8f, 1.5f).Loops(-1, Loop.BackAndForth);
        ShowStep();
    }

    private void Explain() => Tweens.CallLater(Pause, () => TipPanel.Instance.ShowPnael(id)).For(this);

    private void ShowStep()
    {
        if (index < content.Length)
            tipText.Content = content[index];
        if (index >= canChoosePlayer.Count || index >= canMovePoint.Count)
            return;

        hand.Show(canChoosePlayer[index].NowPoint.Transform, canMovePoint[index].Transform);
    }
}
