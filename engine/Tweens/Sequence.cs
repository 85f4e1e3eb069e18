namespace Engine;

/// <summary>Tweens after and beside one another, played as one: <c>Tweens.Sequence().Append(a).Join(b).Call(Done)</c>.</summary>
public sealed class Sequence : Tween
{
    private readonly List<(float Start, Tween Part)> parts = []; // by their starts
    private float lastStart;
    private double shown;

    internal Sequence()
        : base(null, 0) => Ease(Engine.Ease.Linear);

    /// <summary>One without end would go on for ever, though all that it moves is gone.</summary>
    internal override bool IsOrphaned =>
        base.IsOrphaned || (IsEndless && parts.Exists(static part => part.Part.IsOrphaned) && parts.TrueForAll(static part => part.Part.Target == null || part.Part.IsOrphaned));

    internal override IEnumerable<Delegate?> Calls => [.. base.Calls, .. parts.SelectMany(static part => part.Part.Calls)];

    /// <summary>Adds a tween after all that is there.</summary>
    public Sequence Append(Tween tween) => Insert(Duration, tween);

    /// <summary>Adds a tween that starts together with the one added last.</summary>
    public Sequence Join(Tween tween) => Insert(lastStart, tween);

    /// <summary>Adds a tween that starts after so many seconds.</summary>
    public Sequence Insert(float start, Tween tween)
    {
        tween.BecomePart(this);
        var place = parts.FindLastIndex(part => part.Start <= start) + 1;
        parts.Insert(place, (start, tween));
        lastStart = start;
        Duration = Math.Max(Duration, start + (float)tween.Length);
        return this;
    }

    /// <summary>Adds a pause after all that is there.</summary>
    public Sequence Wait(float seconds)
    {
        lastStart = Duration;
        Duration += seconds;
        return this;
    }

    /// <summary>Makes a call after all that is there.</summary>
    public Sequence Call(Action callback) => InsertCall(Duration, callback);

    public Sequence InsertCall(float start, Action callback)
    {
        var before = lastStart;
        Insert(start, new Interval(0).OnComplete(callback));
        lastStart = before;
        return this;
    }

    /// <summary>So do its parts, also those that a killed one leaves on their way. They can't be completed later, but a script that has kept one would never go.</summary>
    internal override void Forget()
    {
        base.Forget();
        foreach (var (_, part) in parts)
            part.Forget();
    }

    internal override void Leave(SceneObject copy)
    {
        base.Leave(copy);
        foreach (var (_, part) in parts)
            part.Leave(copy);
    }

    private protected override void Place(float part, int added)
    {
        var time = part * (double)Duration;
        if (time >= shown)
            GoForth(time);
        else
            GoBack(time);
        shown = time;
    }

    private protected override void Rewind()
    {
        for (var i = parts.Count - 1; i >= 0; i--)
            if (!parts[i].Part.IsOrphaned)
                parts[i].Part.Renew(anew: Adds);
        shown = 0;
    }

    private void GoForth(double time)
    {
        for (var i = 0; i < parts.Count && !IsDone; i++)
        {
            var (start, part) = parts[i];
            if (start <= time + Tolerance && !part.IsDone && !part.IsOrphaned)
                part.GoTo(Math.Max(time - start, 0));
        }
    }

    private void GoBack(double time)
    {
        for (var i = parts.Count - 1; i >= 0; i--)
        {
            var (start, part) = parts[i];
            if (start <= shown + Tolerance && start + part.Length > time && !part.IsOrphaned)
                part.GoTo(Math.Max(time - start, 0), back: true);
        }
    }
}
