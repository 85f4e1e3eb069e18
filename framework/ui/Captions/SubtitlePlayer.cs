using Engine;

namespace War.UI;

/// <summary>The subtitles of a film in one language.</summary>
public sealed class SubtitleData : DataAsset
{
    /// <summary>Without one, the text keeps its font, size and style.</summary>
    public Font? font;
    public int fontSize;
    public FontStyle fontStyle;
    public string lang = "";
    public List<Data> data = [];

    /// <summary>A line, and its time in milliseconds.</summary>
    public sealed class Data
    {
        public int start;
        public int end;
        public string text = "";
    }
}

/// <summary>Shows subtitles as a film goes on.</summary>
public class SubtitlePlayer : Component
{
    public Text text = null!;

    /// <summary>By how many milliseconds all lines are late.</summary>
    public int offset;

    /// <summary>Shown when the film begins.</summary>
    public SubtitleData? subtitle;

    /// <summary>The milliseconds in which a line appears, and in which it goes.</summary>
    public int fade = 100;
    public Film? player;

    public void Play(SubtitleData subtitle)
    {
        StopRoutines();
        StartRoutine(PlayWork(subtitle));
    }

    public void Stop()
    {
        StopRoutines();
        text.Content = "";
    }

    public IEnumerator<Wait> PlayWork(SubtitleData subtitle)
    {
        if (subtitle.font != null)
            (text.Font, text.FontSize, text.Style) = (subtitle.font, subtitle.fontSize, subtitle.fontStyle);

        var time = 0;
        foreach (var line in subtitle.data)
        {
            var (start, end, isShown) = (offset + line.start, offset + line.end, false);
            while (true)
            {
                var now = (int)((player != null ? player.Clock : 0) * 1000);
                var begins = !isShown && now >= start && (time < start || now < end); // it may have had to wait for the last one
                if (begins)
                    (text.Content, isShown) = (line.text, true);
                var isOver = !begins && now >= end;
                if (isOver)
                    text.Content = "";

                SetAlpha(AlphaAt(time, start, end));
                if (isOver)
                    break;

                yield return Wait.Frame;
                time = now;
            }
        }
    }

    public void Player_started(Film source)
    {
        if (subtitle != null)
            Play(subtitle);
    }

    public void Player_errorReceived(Film source, string message) => Log.Error(message);

    protected override void OnCreate()
    {
        if (player == null)
            return;

        player.Started.Add(Player_started);
        player.Failed.Add(Player_errorReceived);
    }

    protected override void OnDestroy()
    {
        if (player == null)
            return;

        player.Started.Remove(Player_started);
        player.Failed.Remove(Player_errorReceived);
    }

    private float AlphaAt(int time, int start, int end)
    {
        if (time < start || time > end)
            return 0;
        return fade <= 0 ? 1 : Math.Clamp(Math.Min(time - start, end - time) / (float)fade, 0, 1);
    }

    private void SetAlpha(float alpha)
    {
        if (text.Color.A != alpha)
            text.Color = text.Color with { A = alpha };
    }
}
