using Engine;

namespace War.Battle;

/// <summary>Lines that come one after another, and stay until their shot is over.</summary>
public sealed class BattleCutsceneNarration : BattleCutsceneTold
{
    /// <summary>How high a floating line is, and how opaque one that fades or floats, over seconds.</summary>
    public Curve posy = new();
    public Curve alpha = new();

    /// <summary>Seconds that all stays at the end.</summary>
    public float waitTime;
    public List<Shot> shotList = [];

    /// <summary>How a line comes; of several, the first counts.</summary>
    [Flags]
    public enum AnimationStyle
    {
        FadeIn = 1,
        Flow = 2,
        Type = 4,
    }

    public void Skip() => Stop();

    public IEnumerator<Wait> PlayShot(Shot shot)
    {
        foreach (var line in shot.scripts)
            line.txt.Color = Color.White with { A = 0 };
        foreach (var line in shot.scripts)
            yield return Wait.For(StartRoutine(ShowTextOneByOne(line)));
    }

    public IEnumerator<Wait> ShowTextOneByOne(Script script)
    {
        CheckInput(true);
        Report(script.txt);
        script.txt.Color = Color.White;
        var isFloating = script.style.HasFlag(AnimationStyle.Flow) && !script.style.HasFlag(AnimationStyle.FadeIn);
        if (isFloating && (posy.Keys.Count == 0 || alpha.Keys.Count == 0))
            yield break;

        if (isFloating || script.style.HasFlag(AnimationStyle.FadeIn))
            yield return Wait.For(StartRoutine(Fade(script.txt, isFloating)));
        else if (script.style.HasFlag(AnimationStyle.Type))
            yield return Wait.For(StartRoutine(Type(script.txt)));
        if (script.needClick)
            yield return Wait.For(StartRoutine(WaitForTap(autoNext)));
    }

    private protected override IEnumerator<Wait> TellAll()
    {
        foreach (var shot in shotList)
            yield return Wait.For(StartRoutine(PlayShot(shot)));
        yield return Wait.Seconds(waitTime);
    }

    private IEnumerator<Wait> Fade(Text text, bool isFloating)
    {
        var end = posy.Keys.Concat(alpha.Keys).Select(static key => key.Time).DefaultIfEmpty().Max();
        for (var elapsed = 0f; elapsed <= end; elapsed += Time.Step)
        {
            if (alpha.Keys.Count > 0)
                text.Color = text.Color with { A = alpha.At(elapsed) };
            if (isFloating)
                text.UiRect.AnchorOffset = text.UiRect.AnchorOffset with { Y = posy.At(elapsed) };
            yield return Wait.Frame;
        }
    }

    private IEnumerator<Wait> Type(Text text)
    {
        var whole = text.Content;
        text.Content = "";
        for (var count = 1; count <= whole.Length; count++)
        {
            for (var elapsed = 0f; elapsed < textSpeed; elapsed += Time.Step)
                yield return Wait.Frame;
            text.Content = whole[..count];
        }

        CheckInput(true);
    }

    public sealed class Shot
    {
        public Script[] scripts = [];
    }

    public sealed class Script
    {
        public AnimationStyle style;
        public Text txt = null!;

        /// <summary>Whether the next line waits for a tap.</summary>
        public bool needClick;
    }
}
