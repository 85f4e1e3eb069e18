using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace HookDemolition;

/// <summary>What is shown above the game: what to do next, how much rope is left, how much has fallen.</summary>
public sealed class UIManager : OneInLevel<UIManager>
{
    private const float FewRope = 5;
    private const float SwellPause = 2; // from one swelling of "again" to the next
    private const int TextSteer = 25121002;

    private static readonly Color red = Color.FromBytes(0xff6042ea);

    /// <summary>Follows the hook in its flight.</summary>
    public Text overLengthText = null!;

    public Text tapToStartText = null!;

    /// <summary>Shown in the header.</summary>
    public Text levelNumberText = null!;

    public ProgressBar buildDestroyProgressBar = null!;
    public PointingHand Hand = null!;

    /// <summary>Where the hand presses.</summary>
    public Transform HintMouseDownToDrag = null!;

    /// <summary>Where it drags, from the first child to the last: the hook is steered aside and back, then to where the building is weak.</summary>
    public Transform HintMouseSlide = null!;

    private LevelEnter enter = null!;
    private Outline lengthOutline = null!;
    private Color dark; // its outline, while there is enough
    private int shownLength = -1; // in tenths
    private bool isStuck;
    private float nextSwell;

    internal void ShowTapToStart(bool shown)
    {
        var (steers, words) = (enter.levelBehaviour.Steer != default, tapToStartText.Find<TinyLocalizationText>());
        if (steers && words != null) // else the host has said it
            words.id = TextSteer;
        tapToStartText.Object.Active = shown;
        if (shown && steers)
            ShowSteering();
        else if (shown)
            ShowHold();
    }

    internal void ShowFlight(bool shown)
    {
        overLengthText.Object.Active = shown;
        if (shown)
            ShowSteering();
        else
            HideHints();
    }

    internal void ShowHold()
    {
        if (!isStuck)
            Hand.ShowHold(HintMouseDownToDrag);
    }

    internal void HideHold()
    {
        if (Hand.Way.Contains(HintMouseDownToDrag))
            HideHints();
    }

    /// <summary>"Again" in the header swells now and then, until the level ends.</summary>
    internal void PointAtAgain()
    {
        if (isStuck)
            return;

        HideHints();
        isStuck = true;
    }

    internal void HideHints()
    {
        Hand.Show();
        isStuck = false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        enter = Get<LevelEnter>(In.Parents);
        if (HookDemolitionEnter.Said is not { } said)
            return;

        tapToStartText.Get<TinyLocalizationText>().DestroyNow();
        tapToStartText.Content = said;
    }

    protected override void OnStart()
    {
        levelNumberText.Content = $"Level {HookDemolitionEnter.Instance.levelId}";
        lengthOutline = overLengthText.Get<Outline>();
        dark = lengthOutline.Color;
        Pulse(overLengthText.Transform);
        Pulse(tapToStartText.Transform);
    }

    protected override void OnLateUpdate()
    {
        if (isStuck && Time.Now >= nextSwell)
        {
            GameHeader.SwellAgain();
            nextSwell = Time.Now + SwellPause;
        }

        if (!overLengthText.Object.Active)
            return;

        var hook = enter.levelBehaviour._hookController;
        var place = hook.Transform.Position + ((enter.gameCamera.Transform.Right + enter.gameCamera.Transform.Up) * 0.3f);
        if (enter.gameCamera.WorldToCanvas(place, (UiRect)overLengthText.Object.Parent!.Transform) is { } point)
            overLengthText.Transform.LocalPosition = new Vector3(point, 0);

        var length = (int)MathF.Ceiling(hook.overLength * 10);
        if (length == shownLength)
            return;

        shownLength = length;
        overLengthText.Content = $"{length / 10}.{length % 10}m";
        var isShort = hook.overLength <= FewRope;
        overLengthText.Color = isShort ? red : Color.White;
        lengthOutline.Color = isShort ? Color.White : dark;
    }

    private void ShowSteering()
    {
        var places = HintMouseSlide.Object.Children;
        ((UiRect)places[^1].Transform).AnchorOffset = enter.levelBehaviour.Steer;
        Hand.ShowHold([.. places.ToArray().Select(static place => place.Transform)]);
    }

    private static void Pulse(Transform text) => text.ScaleTo(1.3f, 1).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth);
}

/// <summary>Shows how much of the building has fallen. Stars pop up on the way.</summary>
public sealed class ProgressBar : Component
{
    /// <summary>As wide as it is when all has fallen.</summary>
    public UiRect progressBarImage = null!;

    public SceneObject star1 = null!;
    public SceneObject star2 = null!;
    public SceneObject star3 = null!;

    private Builder building = null!;
    private float fill;
    private float width;

    protected override void OnStart()
    {
        building = Scene.Get<Builder>();
        width = progressBarImage.SizeDelta.X;
    }

    protected override void OnUpdate()
    {
        fill += ((building.completeNumber / (float)building.builderBroken.fragmentNumber) - fill) * (1 - MathF.Exp(-2 * Time.Step));
        progressBarImage.SizeDelta = progressBarImage.SizeDelta with { X = MathF.Max(width * fill, progressBarImage.SizeDelta.Y) };
        Show(star1, 0.5f);
        Show(star2, 0.68f);
        Show(star3, 0.865f);
    }

    private void Show(SceneObject star, float from)
    {
        if (fill <= from || star.Active)
            return;

        star.Active = true;
        star.Transform.PunchScale(Vector3.One, 0.2f);
    }
}
