using System.Numerics;
using Engine;
using Showcase.Particles;

namespace Showcase.Kit;

/// <summary>Shows one piece of the kit in its cell.</summary>
public sealed class Exhibit : Component
{
    private const float PixelsPerUnit = 100;
    private const float Tilt = 25; // from which solids are seen from above
    private const float EffectScale = 50;
    private const float EffectPause = 1.5f;

    private static readonly string[] layers = ["-back", "-mid", "-near"];
    private static readonly Color ink = Color.FromBytes(0xff5e2e26);
    private static readonly Color dark = Color.FromBytes(0xffcb5d2a);
    private static readonly Color lit = Color.FromBytes(0xff7de2ff);

    public UiRect Room = null!;
    public Text Label = null!;

    private SceneObject? effect;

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

    public bool IsFigure => Shown != null && Shown.Find<Animation>() is var animation && animation != null && animation.Clips.Count > 1;

    /// <summary>The place of a picture among the layers of a ground, the back being 0; null if it isn't one of them.</summary>
    public static int? LayerOf(string path) =>
        path.Contains("/grounds/", StringComparison.Ordinal) && Array.FindIndex(layers, layer => path.EndsWith(layer + ".sprite", StringComparison.Ordinal)) is >= 0 and var place ? place : null;

    public void ShowColor(string name, string color)
    {
        Label.Content = $"{name}\n{color}";
        Room.Get<Image>().Color = Color.TryParse(color, out var parsed) ? parsed : Color.White;
    }

    public void Show(string path)
    {
        Label.Content = Path.GetFileNameWithoutExtension(path);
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
        if (Find<Button>() is var button && button != null)
            button.Clicked.Add(() => Tapped?.Invoke());
    }

    private void ShowPicture(string path)
    {
        var image = AddImage(path);
        image.SetNativeSize();
        var rect = image.UiRect;
        if (image.Sprite!.Border != default)
        {
            image.Type = ImageType.Sliced;
            rect.SizeDelta = Vector2.Min(rect.SizeDelta, Room.Size);
        }

        rect.LocalScale = new Vector3(ScaleFor(rect.Size, 1));

        // White pictures are there to be tinted.
        if (path.Contains("/icons/", StringComparison.Ordinal))
            image.Color = ink;
        if (path.Contains("/effects/", StringComparison.Ordinal))
            Darken();
    }

    private void ShowGround(string path)
    {
        Label.Content = Label.Content.Replace(layers[0], "\nback, mid, near", StringComparison.Ordinal);
        foreach (var layer in layers)
        {
            var image = AddImage(path.Replace(layers[0], layer, StringComparison.Ordinal));
            image.SetNativeSize();
            image.UiRect.Pivot = image.Sprite!.Pivot;
            image.UiRect.AnchorOffset = default;
            image.UiRect.LocalScale = new Vector3(Room.Size.Y / 1280);
        }
    }

    private Image AddImage(string path)
    {
        var image = Scene.Create("Picture", Room.Object).Add<Image>();
        image.Sprite = Assets.Get<Sprite>(path);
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
            CallRepeatedly(nameof(PlayQuietly), 0, EffectPause);
            return;
        }

        Shown = Scene.Create(template, Room.Object);
        if (Shown.Transform is UiRect control)
            FitControl(control);
        else if (Shown.Find<MeshRenderer>(In.Children) != null)
            FitSolid(Shown);
        else
            FitFigure(Shown);
    }

    private void FitControl(UiRect control)
    {
        control.AnchorMin = control.AnchorMax = control.Pivot = new Vector2(0.5f);
        control.AnchorOffset = default;
        control.LocalScale = new Vector3(ScaleFor(control.Size, 1));
        foreach (var text in control.FindAll<Text>(In.Children))
            if (text.Content == "")
                text.Content = "Text";
        if (control.Object.FindChild("Icon") is var icon && icon != null)
            icon.Get<Image>().Sprite = Assets.Get<Sprite>("common/icons/star.sprite");
    }

    private void FitFigure(SceneObject figure)
    {
        var bounds = BoundsOf(figure);
        var scale = ScaleFor(new Vector2(bounds.Size.X, bounds.Size.Y), PixelsPerUnit * 3);
        figure.Transform.LocalScale = new Vector3(scale);
        figure.Transform.LocalPosition = -bounds.Center * scale;
    }

    /// <summary>It turns about its middle, seen a little from above.</summary>
    private void FitSolid(SceneObject solid)
    {
        var bounds = BoundsOf(solid);
        var width = new Vector2(bounds.Size.X, bounds.Size.Z).Length();
        var (sin, cos) = MathF.SinCos(Tilt * MathF.PI / 180);
        var scale = ScaleFor(new Vector2(width, (bounds.Size.Y * cos) + (width * sin)), float.MaxValue);

        var stand = Scene.Create("Stand", Room.Object);
        stand.Transform.LocalAngles = new Vector3(-Tilt, 0, 0);
        stand.Transform.LocalScale = new Vector3(scale);
        stand.Transform.LocalPosition = new Vector3(0, 0, -width * scale);
        var table = Scene.Create("Turntable", stand);
        table.Add<Turntable>();
        solid.SetParent(table, keepWorldPose: false);
        solid.Transform.LocalPosition = -bounds.Center;
    }

    private void PlayQuietly() => PlayEffect(isHeard: false);

    private void PlayEffect(bool isHeard)
    {
        if (Shown != null)
            Shown.DestroyNow();
        Shown = Scene.Create(effect!, Room.Object);
        Shown.Transform.LocalScale = new Vector3(EffectScale);
        if (Shown.Get<ParticleSystem>().RateOverDistance > 0)
            Shown.Add<Runner>().Width = Room.Size.X;
        foreach (var sound in Shown.FindAll<SoundSource>(In.AllChildren))
            sound.Mute = !isHeard;
    }

    private void Darken()
    {
        Get<Image>().Color = dark;
        Label.Color = Color.White;
    }

    private float ScaleFor(Vector2 size, float most) => MathF.Min(most, MathF.Min(Room.Size.X / size.X, Room.Size.Y / size.Y));

    /// <summary>The room that an object takes, in its own units.</summary>
    private static Box BoundsOf(SceneObject shown)
    {
        var bounds = Box.Empty;
        foreach (var renderer in shown.FindAll<Renderer>(In.Children))
            bounds = bounds.With(renderer.Bounds);
        return bounds.IsEmpty ? Box.Around(default, Vector3.One) : new Box(shown.Transform.PointToLocal(bounds.Min), shown.Transform.PointToLocal(bounds.Max));
    }
}
