using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>What somebody says: it pops up, stays as long as its curves go, and is gone.</summary>
[Needs(typeof(UiRect))]
public sealed class BattleTalkingBubble : Component
{
    /// <summary>The longest line.</summary>
    public float maxWidth = 200;

    /// <summary>A bit for each kind of place that it fits, see <see cref="BattleActorNode.bubbleStyle"/>.</summary>
    public int style;

    [NotStored]
    public BattleTalkingBubbleManager? manager;

    public Image? image { get; private set; }

    public Text? text { get; private set; }

    public void Show(string t) => StartRoutine(Play(t));

    public void SetAlpha(float alpha)
    {
        if (image != null)
            image.Color = SetAlpha(image.Color, alpha);
        if (text != null)
            text.Color = SetAlpha(text.Color, alpha);
    }

    public static Color SetAlpha(Color color, float alpha) => color with { A = alpha };

    /// <param name="snapshot">The usual scale.</param>
    public void SetScale(float scale, Vector3 snapshot) => Transform.LocalScale = snapshot * scale;

    /// <summary>The room that a text needs in lines that aren't too long.</summary>
    public Vector2 DeterminSize(string content)
    {
        var settings = text!.SettingsFor(Vector2.Zero);
        var width = Math.Min(TextGenerator.PreferredWidth(content, settings), maxWidth);
        return new Vector2(width, TextGenerator.PreferredHeight(content, settings with { Extents = new Vector2(maxWidth, 0) }));
    }

    protected override void OnCreate()
    {
        manager = Find<BattleTalkingBubbleManager>(In.Parents);
        image = Find<Image>();
        text = Find<Text>(In.AllChildren);
    }

    protected override void OnDestroy()
    {
        if (manager != null)
            manager.dynamicBubbles.Remove(this);
    }

    private IEnumerator<Wait> Play(string content)
    {
        if (manager == null || manager.style == null || image == null || text == null)
        {
            Object.Destroy();
            yield break;
        }

        manager.dynamicBubbles.Add(this);
        UtilityTool.SetFont(Object);
        text.Content = content;
        SetAlpha(0);
        yield return Wait.Frame;

        Fit(DeterminSize(content));
        var (usual, curves) = (Transform.LocalScale, manager.style);
        for (var elapsed = 0f; elapsed < curves.Duration; elapsed += Time.Step)
        {
            SetScale(curves.scale.At(elapsed), usual);
            SetAlpha(curves.alpha.At(elapsed));
            yield return Wait.Frame;
        }

        Object.Destroy();
    }

    /// <summary>The picture surrounds the text as it does in the template, and is never smaller than it was drawn.</summary>
    private void Fit(Vector2 size)
    {
        var around = text!.UiRect.OffsetMin - text.UiRect.OffsetMax;
        image!.UiRect.SizeDelta = Vector2.Max(image.Sprite != null ? image.Sprite.Size : Vector2.Zero, size + around);
    }
}

/// <summary>How speech bubbles come and go, over seconds.</summary>
public sealed class BattleTalkingBubbleStyle : DataAsset
{
    public Curve scale = new();
    public Curve alpha = new();

    internal float Duration => scale.Keys.Concat(alpha.Keys).Select(static key => key.Time).DefaultIfEmpty().Max();
}

/// <summary>All bubbles that there are, and the signs of the sides.</summary>
public sealed class BattleTalkingBubbleCollection : DataAsset
{
    public List<BattleTalkingBubble> bubbles = [];
    public List<BattleIntroductionBubble> introductionBubbles = [];

    /// <summary>The first is that of side 1.</summary>
    public List<Sprite> camps = [];

    private readonly List<BattleTalkingBubble> temp = [];

    /// <summary>One of those that fit, by the battle's own chance.</summary>
    public BattleTalkingBubble? SelectTalkingBubble(int styleFlag, BattleRandom random)
    {
        temp.Clear();
        foreach (var bubble in bubbles)
            if ((bubble.style & styleFlag) != 0)
                temp.Add(bubble);
        return temp.Count == 0 ? null : temp[random.Range(0, temp.Count)];
    }

    public BattleIntroductionBubble? SelectIntroductionBubble(int styleFlag) => introductionBubbles.Find(bubble => ((int)bubble.style & styleFlag) != 0);

    public Sprite? GetSpriteByCampID(int campID) => campID > 0 && campID <= camps.Count ? camps[campID - 1] : null;
}

/// <summary>A label that stays at a place. The number behind the "_" in its object's name is that of the place.</summary>
[Needs(typeof(UiRect))]
public sealed class BattleStaticBubble : Component
{
    /// <summary>By which scripts know its text.</summary>
    public int bubbleId;

    public BattleTalkingBubbleManager? manager { get; private set; }

    public Image? image { get; private set; }

    public Text? text { get; private set; }

    /// <param name="t">Null hides it.</param>
    public void Show(string? t)
    {
        if (t != null && text != null)
            text.Content = t;
        Object.Active = t != null;
    }

    protected override void OnCreate()
    {
        manager = Find<BattleTalkingBubbleManager>(In.Parents);
        image = Find<Image>();
        text = Find<Text>(In.AllChildren);
    }
}
