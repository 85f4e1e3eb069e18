using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>One text over an actor. It is used again for others.</summary>
public sealed class BattleFloatText
{
    private const float RisingSpeed = 900;
    private const float LineHeight = 0.92f;
    private static readonly Vector2 offScreen = new(3000);

    private readonly List<Text> texts = [];
    private Vector3 prePosition;
    private bool hasSyncPosition;
    private bool needScale;
    private Vector2 anchor;
    private float rise;
    private float goal;

    /// <summary>The first of the styles; each part of the text has its own.</summary>
    public BattleFloatTextStyle? style { get; private set; }

    /// <summary>That of a number that grows with each hit.</summary>
    public BattleFloatTextStyle? multiStyle { get; private set; }

    public SceneObject? root { get; private set; }

    /// <summary>What the style's clip moves.</summary>
    public SceneObject? animated { get; private set; }

    /// <summary>Whom the text follows.</summary>
    public Transform? binded { get; private set; }

    public Vector2 offset { get; private set; }

    /// <summary>Negative while the text waits.</summary>
    public float timeElapsed { get; private set; }

    /// <summary>-1 while nobody uses it.</summary>
    public int uuid { get; internal set; } = -1;

    public Vector3 localScale { get; private set; } = Vector3.One;

    private UiRect Place => (UiRect)root!.Transform;

    /// <param name="parts">The texts, with a style for each.</param>
    /// <param name="colors">For each part, if told, as <see cref="SetTextColor"/> takes them.</param>
    public void Bind(SceneObject root, Transform binded, string[] parts, List<BattleFloatTextStyle> styles, BattleFloatTextStyle? multiStyle, Vector3 scale, Sprite? icon, float delay, Vector2 offset, string[]? colors)
    {
        (this.root, this.binded, this.offset, style, this.multiStyle) = (root, binded, offset, styles[0], multiStyle);
        Place.AnchorOffset = offScreen;
        animated = root.Children[0];
        animated.GetOrAdd<CanvasGroup>().Alpha = 1;

        Write(parts, styles, colors);
        SetIdentifying(icon);
        (localScale, needScale) = (scale, scale != Vector3.One);
        animated.Transform.LocalScale = localScale;
        (timeElapsed, hasSyncPosition, rise, goal) = (-delay, false, 0, 0);
        root.Active = delay <= 0;
    }

    /// <summary>Moves up until there is room for newer texts.</summary>
    /// <returns>How much room older ones have to leave.</returns>
    internal float MakeRoom(float height)
    {
        goal = Math.Max(goal, height);
        if (!hasSyncPosition)
            rise = goal;
        return goal + (texts[0].FontSize * LineHeight * localScale.Y);
    }

    /// <returns>The object, for others.</returns>
    public SceneObject? Unbind()
    {
        var free = root;
        (style, multiStyle, root, animated, binded, uuid, localScale, needScale) = (null, null, null, null, null, -1, Vector3.One, false);
        return free;
    }

    /// <returns>Whether it is over.</returns>
    public bool Update(float deltaTime, Camera? camera)
    {
        var usedStyle = multiStyle != null ? multiStyle : style!;
        if (timeElapsed < 0)
        {
            timeElapsed += deltaTime;
            if (timeElapsed < 0)
                return false;

            (root!.Active, hasSyncPosition) = (true, false);
        }

        var clip = usedStyle.animation;
        if (clip != null && timeElapsed <= clip.Length)
        {
            clip.Sample(animated!, timeElapsed);
            if (needScale)
                animated!.Transform.LocalScale *= localScale;
            Follow(camera);
            timeElapsed += deltaTime;
            return false;
        }

        var info = usedStyle.animationInfo;
        timeElapsed += deltaTime;
        if (info.durationType == BattleFloatTextStyle.AnimationDuration.FixedTime && (info.duration == -1 || timeElapsed <= info.duration))
            return false;

        root!.Active = false;
        return true;
    }

    /// <summary>The colours above, below and around, as in "ffffff-ffcc00-861536"; two more digits are the opacity.</summary>
    public static void SetTextColor(Text text, string colors)
    {
        var parts = colors.Split('-');
        if (parts.Length != 3 || HexToColor(parts[0]) is not { } top || HexToColor(parts[1]) is not { } bottom || HexToColor(parts[2]) is not { } edge)
        {
            Log.Error($"\"{colors}\" isn't three colours.");
            return;
        }

        var gradient = text.GetOrAdd<TwoColors>();
        (gradient.Top, gradient.Bottom, gradient.Enabled) = (top, bottom, true);
        var outline = text.GetOrAdd<Outline>();
        (outline.Color, outline.Enabled) = (edge, true);
    }

    public static Color? HexToColor(string hex) => Color.TryParse("#" + hex, out var color) ? color : null;

    public void SetIdentifying(Sprite? icon)
    {
        var image = animated!.Find<Image>(In.AllChildren);
        if (image != null)
            (image.Color, image.Object.Active, image.Sprite) = (Color.White, icon != null, icon);
        var tween = animated.FindChild("Tween");
        var line = tween != null ? tween.Find<HorizontalLayout>() : null;
        if (line != null)
            line.Reverse = icon != null;
    }

    private void Write(string[] parts, List<BattleFloatTextStyle> styles, string[]? colors)
    {
        texts.Clear();
        texts.AddRange(animated!.FindAll<Text>(In.AllChildren));
        while (texts.Count < parts.Length)
        {
            var copy = Scene.Create(texts[0], texts[0].Object.Parent);
            copy.Object.Name = $"Text{texts.Count}";
            texts.Add(copy);
        }

        for (var i = 0; i < texts.Count; i++)
        {
            texts[i].Object.Active = i < parts.Length;
            if (i >= parts.Length)
                continue;

            var (text, look) = (texts[i], styles[Math.Min(i, styles.Count - 1)]);
            (text.Content, text.Font, text.Style) = (parts[i], look.font, look.fontStyle);
            text.Color = parts.Length > 1 ? look.color with { A = 1 } : look.color;
            if (look.fontSize > 0)
                text.FontSize = look.fontSize;
            var own = colors != null && i < colors.Length && colors[i].Length > 0 ? colors[i] : look.colors;
            if (own.Length > 0)
            {
                SetTextColor(text, own);
                continue;
            }

            foreach (var effect in text.FindAll<ShapeEffect>())
                effect.Enabled = effect is not (TwoColors or Outline);
        }
    }

    private void Follow(Camera? camera)
    {
        if (binded == null || camera == null || (hasSyncPosition && rise == goal && binded.Position == prePosition))
            return;

        if (hasSyncPosition)
            rise = Math.Min(rise + (RisingSpeed * Time.Step), goal);
        (prePosition, hasSyncPosition) = (binded.Position, true);
        if (camera.WorldToCanvas(prePosition, (UiRect)root!.Parent!.Transform) is { } point)
            anchor = point + offset;
        Place.AnchorOffset = anchor + new Vector2(0, rise);
    }
}
