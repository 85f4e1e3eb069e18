using Engine;

namespace War.Battle;

/// <summary>Lines that are typed one after another. A tap shows the whole line, the next goes on.</summary>
public sealed class BattleCutsceneDialog : BattleCutsceneTold
{
    /// <summary>Seen when a line is complete.</summary>
    public Image? nextButton;
    public List<Shot> shotList = [];

    /// <summary>For what can be chosen. A choice does what its template says.</summary>
    public void OnSelect() => Signal();

    public IEnumerator<Wait> PlayShot(Shot shot)
    {
        if (shot.scripts.Length == 0)
        {
            var only = shot.fadeIn != null ? shot.fadeIn : shot.fadeOut;
            if (only != null)
                yield return Wait.For(StartRoutine(PlayAnimation(only)));
            yield break;
        }

        if (shot.fadeIn != null)
            StartRoutine(PlayAnimation(shot.fadeIn));
        for (var i = 0; i < shot.scripts.Length; i++)
        {
            var line = shot.scripts[i];
            line.Object.Active = true;
            yield return Wait.For(StartRoutine(ShowTextOneByOne(line)));
            var choice = i < shot.selection.Length ? shot.selection[i] : null;
            yield return Wait.For(StartRoutine(choice != null ? WaitForSelection(choice) : WaitForAutoNext()));
            ShowNextButton(false);
            line.Object.Active = false;
        }

        if (shot.fadeOut != null)
            StartRoutine(PlayAnimation(shot.fadeOut));
    }

    public IEnumerator<Wait> ShowTextOneByOne(Text text)
    {
        Report(text);
        var (whole, elapsed) = (text.Content, 0f);
        text.Content = "";
        for (var count = 1; count <= whole.Length && !CheckInput(true); count++)
        {
            for (; elapsed < textSpeed && !CheckInput(false); elapsed += Time.Step)
                yield return Wait.Frame;
            elapsed = 0;
            text.Content = whole[..count];
        }

        text.Content = whole;
        yield return Wait.For(StartRoutine(WaitForTap(textSpeed)));
        ShowNextButton(true);
    }

    public IEnumerator<Wait> WaitForAutoNext() => WaitForTap(autoNext);

    /// <summary>Any tap ends it.</summary>
    public IEnumerator<Wait> WaitForSelection(SceneObject selection)
    {
        selection.Active = true;
        while (!CheckInput(true))
            yield return Wait.Frame;
        selection.Active = false;
    }

    private protected override IEnumerator<Wait> TellAll()
    {
        foreach (var shot in shotList)
            yield return Wait.For(StartRoutine(PlayShot(shot)));
    }

    private void ShowNextButton(bool shown)
    {
        if (nextButton != null)
            nextButton.Object.Active = shown;
    }

    /// <summary>Some lines, and how they come and go. Without lines, it only comes or goes.</summary>
    public sealed class Shot
    {
        public AnimationClip? fadeIn;
        public AnimationClip? fadeOut;
        public Text[] scripts = [];

        /// <summary>What can be chosen after each line.</summary>
        public SceneObject?[] selection = [];
    }
}
