using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>What a step of a tutorial waits for.</summary>
public enum TutorialActonTpe
{
    /// <summary>A touch of the target.</summary>
    Click,

    /// <summary>The target is touched, and held for a moment.</summary>
    DragBegin,

    /// <summary>A held finger is lifted on the target.</summary>
    DragEnd,
    DoubleClick,

    /// <summary>The target has been held for long.</summary>
    PressBegin,

    /// <summary>A finger that was held for long is lifted on the target.</summary>
    PressEnd,

    /// <summary>A touch anywhere.</summary>
    Next,
}

/// <summary>What helps the player at a step.</summary>
[Flags]
public enum ETutorialModule
{
    None = 0,
    Highlight = 1,
    Arrow = 2,
    Popup = 4,

    /// <summary>The first three.</summary>
    All = 7,
    Finger = 8,
}

public sealed class TutorialStep
{
    public ETutorialModule module = ETutorialModule.All;
    public string textInfo = "";

    // For games that judge something else than the finger, as the end of what it draws.
    public bool useCursorPoint;
    public bool useGridPoint;

    public TutorialActonTpe actionType;

    /// <summary>What to touch, if it isn't at a fixed place.</summary>
    public Transform? target;

    // Where it is in the world. Games in space go by the second one.
    public Vector2 position;
    public Vector3 worldPos;

    /// <summary>How far from it a touch still counts, in parts of the screen.</summary>
    public float size = 0.05f;

    // How much of the highlight is quite clear, and how softly it ends.
    public float power1 = 0.7f;
    public float power2 = 0.25f;

    public Action? onActionDone;
    public Action? onActionFail;

    /// <summary>Told in each frame how long the finger has been down.</summary>
    public Action<float>? onActionIng;

    /// <summary>As above, for long presses of games that tell them apart; the game calls it.</summary>
    public Action<float>? onActionPressing;

    public bool hasHighlight => module.HasFlag(ETutorialModule.Highlight);

    public bool hasArrow => module.HasFlag(ETutorialModule.Arrow);

    public bool hasPopup => module.HasFlag(ETutorialModule.Popup);

    public bool hasFinger => module.HasFlag(ETutorialModule.Finger);

    /// <summary>Who shows it, if anybody does.</summary>
    internal ITutorialRunner? Runner { get; set; }

    public void Complete()
    {
        onActionDone?.Invoke();
        Runner?.Next();
    }

    /// <summary>Who fails to end a gesture has to begin it again, which was the step before.</summary>
    public void Fail()
    {
        onActionFail?.Invoke();
        if (actionType is TutorialActonTpe.DragEnd or TutorialActonTpe.PressEnd)
            Runner?.Pre();
    }

    public Vector2 GetPosition()
    {
        if (target != null)
            (worldPos, position) = (target.Position, new Vector2(target.Position.X, target.Position.Y));
        return position;
    }
}

public class TutorialSo : DataAsset
{
    public List<TutorialStep> tutorialSteps = [];

    public TutorialStep? this[int index] => index >= 0 && index < tutorialSteps.Count ? tutorialSteps[index] : null;
}

internal interface ITutorialRunner
{
    bool Next();

    bool Pre();
}

/// <summary>A tutorial, and how far the player has come.</summary>
public class Tutorial : Component
{
    public TutorialSo? tutorialSo;
    public int currentStepIndex;

    public List<TutorialStep>? tutorialSteps => tutorialSo != null ? tutorialSo.tutorialSteps : null;

    public TutorialStep? curStep => this[currentStepIndex];

    /// <summary>The finger that touched last.</summary>
    public PointerEvent? evt { get; internal set; }

    public TutorialStep? this[int index] => tutorialSo != null ? tutorialSo[index] : null;

    public virtual void Init() => currentStepIndex = -1;

    /// <summary>The level begins again while the tutorial goes on.</summary>
    public virtual void OnBack()
    {
    }

    /// <returns>False if that was the last step.</returns>
    public bool Next()
    {
        var count = tutorialSteps?.Count ?? 0;
        if (++currentStepIndex < count)
            return true;

        currentStepIndex = count - 1;
        return false;
    }

    /// <returns>False if that was the first step.</returns>
    public bool Pre()
    {
        var hasBefore = currentStepIndex > 0;
        currentStepIndex = Math.Max(currentStepIndex - 1, 0);
        return hasBefore;
    }

    /// <summary>Steps are given targets and callbacks, which must not outlive this.</summary>
    protected override void OnCreate()
    {
        if (tutorialSo != null)
            tutorialSo = Assets.Copy(tutorialSo);
    }
}
