using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A switch that only tells what the player wishes. Scripts then set its value, and its knob moves.</summary>
public class PreHeatToggle : Control, IPointerClick, ISubmit, IAnimationHook
{
    private const float FadeTime = 0.1f;

    private bool value;

    public ToggleTransition toggleTransition = ToggleTransition.Fade;

    /// <summary>Seen only while it is on.</summary>
    public Graphic? graphic;

    /// <summary>The knob. Without one, the value never changes.</summary>
    public Image? switchImage;

    /// <summary>The knob's way when it goes on.</summary>
    public Vector3 offset = new(37, 0, 0);

    public ToggleEvent onValueWillChanged = new();

    public enum ToggleTransition
    {
        None = 0,
        Fade = 1,
    }

    /// <summary>The value as a template has it, with the knob in its place.</summary>
    [Stored]
    public bool m_IsOn
    {
        get => value;
        set => this.value = value;
    }

    public bool isOn
    {
        get => value;
        set => Set(value);
    }

    public void Set(bool value) => Set(value, sendCallback: true);

    /// <param name="sendCallback">Has no effect: who sets the value knows it.</param>
    public void Set(bool value, bool sendCallback)
    {
        if (value == this.value || switchImage == null)
            return;

        this.value = value;
        switchImage.Transform.LocalPosition += value ? offset : -offset;
        PlayEffect(toggleTransition == ToggleTransition.None);
    }

    public void OnPointerClick(PointerEvent eventData)
    {
        if (IsInteractable)
            onValueWillChanged.Raise(!value);
    }

    public void OnSubmit(PointerEvent eventData) => OnPointerClick(eventData);

    /// <summary>Whatever a clip has done to the mark, it shows the value.</summary>
    public void OnAnimated() => PlayEffect(instant: true);

    protected override void OnEnable() => PlayEffect(instant: true);

    protected override void OnStart() => PlayEffect(instant: true);

    private void PlayEffect(bool instant)
    {
        if (graphic != null)
            graphic.FadeAlpha(value ? 1 : 0, instant ? 0 : FadeTime);
    }

    public sealed class ToggleEvent : Event<bool>;
}
