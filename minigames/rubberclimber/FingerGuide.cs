using Engine;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>Shows how a limb is dragged, or tells about a mechanism, until the player has begun.</summary>
public sealed class FingerGuide : Component, ITranslated
{
    public PointingHand finger = null!;
    public Text text = null!;

    // What the hand drags where, if anything.
    public Transform? start;
    public Transform? goal;

    /// <summary>What the limb takes along on its way there, if anything.</summary>
    public Transform? load;

    /// <summary>The mechanism that the words are about.</summary>
    public Transform? extendTrans;

    private bool isAboutMechanism;

    public void FingerMove(Transform start)
    {
        Translate();
        finger.Show(load != null ? [start, load, goal!] : [start, goal!]);
    }

    public void ExtendTip(Transform extend)
    {
        isAboutMechanism = true;
        Translate();
        finger.Show(start!, extend);
    }

    public void Translate() => text.Content = isAboutMechanism ? RubberClimberEnter.Instance.promptStr2 : RubberClimberEnter.Instance.promptStr1;

    /// <summary>The player has dragged a limb.</summary>
    internal void Understand()
    {
        finger.Done();
        text.Object.Parent!.Active = false;
    }
}
