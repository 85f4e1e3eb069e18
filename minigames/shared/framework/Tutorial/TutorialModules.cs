using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BraskG;

/// <summary>Something that a tutorial shows. Places and sizes are parts of the screen, from the lower left.</summary>
public abstract class TutorialModule : Component
{
    private const float NearCenter = 0.25f;

    protected static Vector2 ScreenSize => new(Screen.Width, Screen.Height);

    public void Show() => Object.Active = true;

    public void Hide() => Object.Active = false;

    /// <summary>Puts it beside a target, on the side where there is most room.</summary>
    /// <returns>The direction from the target to it.</returns>
    protected Vector2 PlaceBeside(Vector2 uvPos, float distance)
    {
        var away = new Vector2(0.5f) - uvPos;
        if (away.Length() < NearCenter)
            away = uvPos - new Vector2(uvPos.X > 0.5f ? 1 : 0, 1);

        var direction = Vector2.Normalize(away);
        Transform.LocalPosition = FindPlace(uvPos + (direction * distance));
        return direction;
    }

    /// <summary>A point of the screen, seen from the parent.</summary>
    protected Vector3 FindPlace(Vector2 uvPos) =>
        ((UiRect)Object.Parent!.Transform).LocalPoint(uvPos * ScreenSize) is { } place ? new Vector3(place, 0) : Transform.LocalPosition;
}

/// <summary>Points at the target; drawn pointing up.</summary>
public sealed class TutorialModule_Arrow : TutorialModule
{
    private const float Gap = 0.05f;

    public void SetTarget(Vector2 uvPos, float size)
    {
        var direction = PlaceBeside(uvPos, size + Gap);
        Transform.Rotation = Euler.Look(Vector3.UnitZ, new Vector3(-direction, 0));
    }
}

/// <summary>Says what to do.</summary>
public sealed class TutorialModule_Popup : TutorialModule
{
    private const float Gap = 0.15f;

    /// <summary>Without one, the first text below this object.</summary>
    public Text? uiText;

    public void ShowText(Vector2 uvPos, float size, string text)
    {
        PlaceBeside(uvPos, size + Gap);
        if (uiText == null)
            uiText = Get<Text>(In.AllChildren);
        uiText.Content = text;
    }
}

/// <summary>Darkens the screen around the target: an image over all of it, whose material has the shader "Spotlight".</summary>
public sealed class TutorialModule_Highlighter : TutorialModule
{
    private static readonly string[] names = ["_TargetPositionX", "_TargetPositionY", "_Size", "_Power", "_Power2"];

    /// <summary>How quickly the light glides to its place.</summary>
    public float smoother = 6;

    public Image? img;

    private readonly float[] targets = new float[names.Length];
    private Material mat = null!;

    public void SetTarget(Vector2 uvPos, float size, float pow1, float pow2) => (targets[0], targets[1], targets[2], targets[3], targets[4]) = (uvPos.X, uvPos.Y, size, pow1, pow2);

    /// <summary>The material is shared, so it gets its own.</summary>
    protected override void OnCreate()
    {
        if (img == null)
            img = Get<Image>();
        img.Material = mat = img.Material != null ? Assets.Copy(img.Material) : new Material { Shader = "Spotlight" };
        for (var i = 0; i < names.Length; i++)
            targets[i] = mat.Values.GetNumber(names[i]);
    }

    protected override void OnLateUpdate()
    {
        for (var i = 0; i < names.Length; i++)
            mat.Values.Set(names[i], float.Lerp(mat.Values.GetNumber(names[i]), targets[i], Math.Min(Time.Step * smoother, 1)));
    }
}

/// <summary>
/// A hand that taps at the target, or shows a drag. It stands a little below the target; with an image of its own, that
/// leans to where it hides least, and is held so that it touches the target.
/// </summary>
public sealed class TutorialModule_Finger : TutorialModule
{
    private const float Gap = 0.05f;
    private const float RightEdge = 0.85f;

    /// <summary>Has the states "normal" and "drag".</summary>
    public Animator? animation;

    /// <summary>The point of the image that touches the target.</summary>
    public Vector2 fingertip = new(0.3f, 0.8f);

    private Tween? moveTween;

    public void SetTarget(Vector2 uvPos)
    {
        moveTween?.Kill();
        Transform.LocalPosition = FindPlace(Beside(uvPos));
        Transform.LocalScale = Transform.LocalScale with { X = MathF.CopySign(Transform.LocalScale.X, uvPos.X > RightEdge ? -1 : 1) };
        Lean(uvPos, uvPos);
        Play("normal");
    }

    /// <summary>Moves from one place to the other, again and again.</summary>
    public void SetTargetTo(Vector2 from, Vector2 to, float duration)
    {
        moveTween?.Kill();
        Transform.LocalPosition = FindPlace(Beside(from));
        Lean(from, to);
        moveTween = Transform.MoveLocalTo(FindPlace(Beside(to)), duration).Loops(-1);
        Play("drag");
    }

    protected override void OnDisable() => moveTween?.Kill();

    private static Vector2 Beside(Vector2 uvPos) => uvPos + new Vector2(uvPos.X > RightEdge ? -Gap : Gap, -Gap);

    private void Lean(Vector2 from, Vector2 to)
    {
        if (Find<Image>() == null)
            return;

        Tweens.Kill(this, complete: true); // it may still be waving
        var rect = (UiRect)Transform;
        rect.Pivot = fingertip;
        HandHold.Turn(rect, from * ScreenSize, to * ScreenSize);
        var away = Vector3.Transform(rect.LocalPosition - FindPlace(from), Quaternion.Inverse(rect.LocalRotation)) / rect.LocalScale;
        rect.Pivot = fingertip + (new Vector2(away.X, away.Y) / rect.Rect.Size);
    }

    private void Play(string state)
    {
        if (animation == null)
            animation = Find<Animator>();
        if (animation != null)
            animation.Play(state);
    }
}
