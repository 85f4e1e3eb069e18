using Engine;

namespace War.Battle;

/// <summary>
/// Fills the bar of a shield behind that of life, so that it goes on where life ends. What has no room there any more is drawn
/// over life, from the other end.
/// </summary>
public sealed class ImageFillHelp(Image image)
{
    /// <summary>How much is too much to be told apart: then the bar is full.</summary>
    public float animateMaxLimit = 2;

    /// <summary>How far life reaches.</summary>
    public float horizontalChangeOriginLimit = 1;

    /// <summary>How far life and shield reach together.</summary>
    public float fillTarget;
    public float curFillAmount;
    public float animateSpeed = 1;

    /// <summary>What the picture shows.</summary>
    public float fillAmount { get; private set; }

    /// <summary>Goes on by one frame.</summary>
    public void UpdateFill()
    {
        if (curFillAmount == fillTarget)
            return;

        var step = animateSpeed * Time.Step;
        curFillAmount = curFillAmount > fillTarget ? Math.Max(curFillAmount - step, fillTarget) : Math.Min(curFillAmount + step, fillTarget);
        if (image.FillMethod != FillMethod.Horizontal)
        {
            Log.Error($"sp do not supported fill method:{image.FillMethod}");
            return;
        }

        var isOver = curFillAmount > 1;
        image.FillOrigin = isOver ? Side.Right : Side.Left;
        if (isOver)
            image.Object.MoveToFront();
        else
            image.Object.MoveToBack();
        fillAmount = !isOver ? curFillAmount : curFillAmount > animateMaxLimit ? 1 : Math.Clamp(curFillAmount - horizontalChangeOriginLimit, 0, 1);
        image.FillAmount = fillAmount;
    }
}
