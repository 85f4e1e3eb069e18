using System.Globalization;
using Engine;

namespace CartScribble;

/// <summary>A number that swells when it rises, and shrinks for a moment when it falls.</summary>
public sealed class UICounter : Component
{
    private TweenScale tweenScale_up = null!;
    private TweenScale tweenScale_Down = null!;
    private int count;

    /// <summary>Has two <see cref="TweenScale"/>: the first for rising, the second for falling.</summary>
    public Text text = null!;

    public int Count
    {
        get => count;
        set
        {
            if (value > count)
                tweenScale_up.ForceIn();
            else if (value < count)
                tweenScale_Down.ForceIn();
            count = value;
            text.Content = value.ToString("N0", CultureInfo.InvariantCulture);
        }
    }

    protected override void OnCreate()
    {
        var tweens = text.FindAll<TweenScale>();
        (tweenScale_up, tweenScale_Down) = (tweens[0], tweens[1]);
    }
}
