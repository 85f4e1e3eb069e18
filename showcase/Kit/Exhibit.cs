/*
 * Fills a cell with a colour, a picture, the layers of a ground, an object or a particle effect.
 * Show picks the way by the path; pictures become images under Room, while an object is held in
 * Shown until the next one replaces it. Of an effect the template is kept, and OnUpdate makes a
 * fresh, muted copy each time the last has died down. Replay makes one that is heard.
 */
using System.Numerics;
using Engine;
using Showcase.Particles;

namespace Showcase.Kit;

/// <summary>Shows one piece of the kit in its cell.</summary>
public sealed class Exhibit : Component
{
    private const float EffectScale = 50;
    private const float EffectPause = 0.4f;

    private static readonly string[] layers = ["-back", "-mid", "-near"];
    private static readonly Color ink = ColorOf("#262e5e");
    private static readonly Color dark = ColorOf("#2a5dcb");
    private static readonly Color lit = ColorOf("#ffe27d");

    public UiRect Room = null!;
    public Text Label = null!;

    private SceneObject? effect;
    private float rest; // since the effect was over

    public Action? Tapped { get; set; }

    /// <summary>The object in the cell, if it isn't a picture.</summary>
    public SceneObject? Shown { get; private set; }

    /// <summary>Whether it is marked, since it sounds or is worn.</summary>
    public bool IsOn
    {
        get;
        set
        {
            field = value;
            Get<Image>().Color = value ? lit : Color.White;
        }
    }

    /// <summary>
    /// One clip isn't enough to count as a figure.
    /// </summary>
    public bool IsFigure => Shown != null && Shown.Find<Animation>() is var animation && animation != null && animation.Clips.Count > 1;

    /// <summary>The place of a picture among the layers of a ground, the back being 0; null if it isn't one of them.</summary>
    public static int? LayerOf(string path) =>
        path.Contains("/grounds/", StringComparison.Ordinal) && Array.FindIndex(layers, layer => path.EndsWith(layer + ".sprite", StringComparison.Ordinal)) is >= 0 and var place ? place : null;

    public void ShowColor(string name, string color)
    {
        Label.Content = $"{name}\n{color}";
        Room.Get<Image>().Color = ColorOf(color);
    }

    public void Show(string path)
    {
        Label.Content = Path.GetFileNameWithoutExtension(path);
        // The ground comes before the other sprites, since a back layer ends in .sprite too. Any
        // other path leaves just its name in the label.
        if (path.EndsWith(".template", StringComparison.Ordinal))
            ShowObject(Assets.Get<SceneObject>(path));
        else if (LayerOf(path) == 0)
            ShowGround(path);
        else if (path.EndsWith(".sprite", StringComparison.Ordinal))
            ShowPicture(path);
    }

    /// <summary>Plays an effect once more, now with its sound.</summary>
    public void Replay()
    {
        if (effect != null)
            PlayEffect(isHeard: true);
    }

    protected override void OnStart()
    {
        // Tapped is looked up at the tap, so it may be set after the start. A cell may also do
        // without a button.
        if (Find<Button>() is var button && button != null)
            button.Clicked.Add(() => Tapped?.Invoke());
    }

    /// <summary>What is over begins again.</summary>
    protected override void OnUpdate()
    {
        if (effect == null)
            return;

        // Stays at 0 while particles live; after that it must pass 0.4 seconds before the next
        // run.
        rest = Shown!.Get<ParticleSystem>(In.AllChildren).IsAlive ? 0 : rest + Time.Step;
        if (rest > EffectPause)
            PlayEffect(isHeard: false);
    }

    private void ShowPicture(string path)
    {
        var image = AddImage(path);
        image.SetNativeSize();
        var rect = image.UiRect;
        // With a border the picture is cut down in size before it is scaled, so its corners keep
        // their shape: 400 by 100 in a room of 200 by 200 becomes 200 by 100. Without one it is
        // scaled by 0.5.
        if (image.Sprite!.Border != default)
        {
            image.Type = ImageType.Sliced;
            rect.SizeDelta = Vector2.Min(rect.SizeDelta, Room.Size);
        }

        rect.LocalScale = new Vector3(Fitting.ScaleFor(rect.Size, Room, 1));

        // White pictures are there to be tinted.
        if (path.Contains("/icons/", StringComparison.Ordinal))
            image.Color = ink;
        if (path.Contains("/effects/", StringComparison.Ordinal))
            Darken();
    }

    private void ShowGround(string path)
    {
        // Turns "hill-back" into "hill", with the three layers named on the line below.
        Label.Content = Label.Content.Replace(layers[0], "\nback, mid, near", StringComparison.Ordinal);
        foreach (var layer in layers)
        {
            var image = AddImage(path.Replace(layers[0], layer, StringComparison.Ordinal));
            image.SetNativeSize();
            // Each layer is held by the pivot of its sprite at the same spot, which lines them up.
            // In a room 320 high the scale is 320 / 1280 = 0.25.
            image.UiRect.Pivot = image.Sprite!.Pivot;
            image.UiRect.AnchorOffset = default;
            image.UiRect.LocalScale = new Vector3(Room.Size.Y / 1280);
        }
    }

    private Image AddImage(string path)
    {
        var image = Scene.Create("Picture", Room.Object).Add<Image>();
        image.Sprite = Assets.Get<Sprite>(path);
        // Lets taps through to the cell beneath.
        image.RaycastTarget = false;
        return image;
    }

    private void ShowObject(SceneObject template)
    {
        if (Shown != null)
            Shown.DestroyNow();

        if (template.Find<ParticleSystem>(In.AllChildren) != null)
        {
            effect = template;
            Darken();
            PlayEffect(isHeard: false);
            return;
        }

        Shown = Scene.Create(template, Room.Object);
        Fitting.Fit(Shown, Room);
    }

    private void PlayEffect(bool isHeard)
    {
        if (Shown != null)
            Shown.DestroyNow();
        Shown = Scene.Create(effect!, Room.Object);
        Shown.Transform.LocalScale = new Vector3(EffectScale);
        // Particles by distance come only from motion, so such an effect gets a Runner, set to the
        // width of the room.
        if (Shown.Get<ParticleSystem>(In.AllChildren).RateOverDistance > 0)
            Shown.Add<Runner>().Width = Room.Size.X;
        foreach (var sound in Shown.FindAll<SoundSource>(In.AllChildren))
            sound.Mute = !isHeard;
    }

    private void Darken()
    {
        Get<Image>().Color = dark;
        Label.Color = Color.White;
    }

    /// <summary>
    /// Text that can't be parsed gives white instead of an error.
    /// </summary>
    private static Color ColorOf(string text) => Color.TryParse(text, out var color) ? color : Color.White;
}
