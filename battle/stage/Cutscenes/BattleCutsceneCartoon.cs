using Engine;
using War.Common;

namespace War.Battle;

/// <summary>Pictures, one after another, for each language its own.</summary>
public sealed class BattleCutsceneCartoon : BattleCutsceneTimed
{
    /// <summary>How long a picture stays, comes and goes, in seconds.</summary>
    public float waitTime = 8;
    public float fadeInTime = 0.5f;
    public float fadeOutTime = 0.5f;

    /// <summary>How opaque the first moment of a picture is, and the last of all.</summary>
    public float startAlpha = 0.3f;
    public float endAlpha = 0.1f;
    public RawImage? image;

    /// <summary>The button for the next picture: its first look is for Chinese, its second for all others.</summary>
    public War.UI.SpriteSwitcher? nextImage;
    public List<Texture> zh_texs = [];
    public List<Texture> en_texs = [];

    private CanvasGroup? cg;

    public int curIndex { get; private set; }

    private static bool IsChinese => GameSchemeProxy.Lang.GetUseLang() == "zh";

    /// <summary>For the button: the next picture, or the end.</summary>
    public void ShowNext()
    {
        curIndex++;
        if (curIndex >= zh_texs.Count)
            StartRoutine(End());
        else
            signaled = true;
    }

    private protected override IEnumerator<Wait> TellAll()
    {
        cg = image != null ? image.Find<CanvasGroup>() : null;
        if (nextImage != null)
            nextImage.Switch(IsChinese ? 0 : 1);
        while (curIndex < zh_texs.Count)
        {
            if (cg != null)
            {
                cg.Alpha = startAlpha;
                cg.FadeTo(1, fadeInTime);
            }

            yield return Wait.For(StartRoutine(ShowImage()));
        }

        yield return Wait.For(StartRoutine(End()));
    }

    private IEnumerator<Wait> ShowImage()
    {
        if (image == null || curIndex >= en_texs.Count)
        {
            curIndex++;
            yield break;
        }

        image.Picture = (IsChinese ? zh_texs : en_texs)[curIndex];
        for (var elapsed = 0f; elapsed < waitTime; elapsed += Time.Step)
        {
            if (CheckInput(true))
                yield break;
            yield return Wait.Frame;
        }

        curIndex++;
    }

    private IEnumerator<Wait> End()
    {
        if (cg != null)
            cg.FadeTo(endAlpha, fadeOutTime);
        yield return Wait.Seconds(fadeOutTime);
        Stop();
    }
}
