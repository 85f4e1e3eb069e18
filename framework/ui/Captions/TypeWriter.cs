using Engine;
using War.Common;

namespace UI;

/// <summary>Types a text over a film, character by character, and fades it out again. Times are those of the film.</summary>
public class TypeWriter : Component
{
    private string whole = ""; // the text that is typed …
    private string typed = ""; // … and what is seen of it

    public Text text = null!;

    /// <summary>The number of the text in the player's language; 0 for the one that stands there.</summary>
    public int langID;

    /// <summary>The seconds that the whole text takes.</summary>
    public float textSpeed = 1;
    public Film? player;
    public float playTime;
    public float fadeTime;
    public float fadeLength;

    [NotStored]
    public double lastTime;

    /// <summary>What the film has gone on in this frame.</summary>
    [NotStored]
    public double deltaTime;

    public void Player_started(Film source)
    {
        StopRoutines(); // it may be played again before they have ended
        lastTime = deltaTime = 0;
        Play();
        Fade();
    }

    public void Play()
    {
        var own = text.Content == typed ? whole : text.Content; // an earlier start may have left it unfinished
        StartRoutine(PlayWork(langID != 0 ? GameSchemeProxy.Lang.Get(langID) ?? "" : own));
    }

    public void Fade() => StartRoutine(FadeWork(fadeLength));

    public IEnumerator<Wait> PlayWork(string context)
    {
        whole = context;
        Show("");
        while (lastTime < playTime)
            yield return Wait.Frame;

        text.Enabled = true;
        SetTextAlpha(1);
        var (time, each) = (0.0, textSpeed / Math.Max(context.Length, 1));
        for (var shown = 1; shown <= context.Length; shown++)
        {
            while (each > 0 && (time += deltaTime) < each)
                yield return Wait.Frame;
            Show(context[..shown]);
            time = 0;
            if (each > 0)
                yield return Wait.Frame;
        }
    }

    public IEnumerator<Wait> FadeWork(float time)
    {
        while (lastTime < fadeTime)
            yield return Wait.Frame;

        for (var passed = 0.0; passed < time; passed += deltaTime)
        {
            SetTextAlpha(1 - (float)(passed / time));
            yield return Wait.Frame;
        }

        text.Enabled = false;
    }

    public void SetTextAlpha(float alpha) => text.Color = text.Color with { A = alpha };

    protected override void OnCreate()
    {
        if (player != null)
            player.Started.Add(Player_started);
    }

    protected override void OnUpdate()
    {
        if (player == null)
            return;

        (deltaTime, lastTime) = (Math.Max(player.Clock - lastTime, 0), player.Clock);
    }

    protected override void OnDestroy()
    {
        if (player != null)
            player.Started.Remove(Player_started);
    }

    private void Show(string part) => text.Content = typed = part;
}
