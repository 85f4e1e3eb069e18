using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>A button that scripts make pale or selected, and that can shrink or grow while it is pressed.</summary>
public class StateButton : Control
{
    private const float Nothing = -1;

    private bool isPressed;

    public ClickedEvent onClick = new();

    /// <summary>Set by <see cref="SetState"/>, which also shows it.</summary>
    public State curState = State.Normal;

    public float blankOpacity = 1;
    public float pressedSize = 1;
    public Sprite? selectedSprite;

    /// <summary>What the state has replaced, if anything.</summary>
    [NotStored]
    public float oldOpacity = Nothing;

    [NotStored]
    public Sprite? oldSprite;

    public new enum State
    {
        Blank = 0,
        Normal = 1,
        Selected = 2,
    }

    public override void OnPointerDown(PointerEvent eventData)
    {
        base.OnPointerDown(eventData);
        (isPressed, Transform.LocalScale) = (true, new Vector3(pressedSize));
    }

    public override void OnPointerUp(PointerEvent eventData)
    {
        (isPressed, Transform.LocalScale) = (false, Vector3.One);
        base.OnPointerUp(eventData);
        if (!eventData.IsDragging)
            onClick.Raise();
    }

    public void SetState(double state)
    {
        curState = (State)(int)state;
        var image = ClickButton.ImageOf(this);
        if (image == null)
            return;

        if (oldOpacity >= 0)
            image.Color = image.Color with { A = oldOpacity };
        if (oldSprite != null)
            image.Sprite = oldSprite;
        (oldOpacity, oldSprite) = (Nothing, null);

        if (curState == State.Selected && selectedSprite != null)
            (oldSprite, image.Sprite) = (image.Sprite, selectedSprite);
        else if (curState == State.Blank)
            (oldOpacity, image.Color) = (image.Color.A, image.Color with { A = blankOpacity });
    }

    /// <summary>What is hidden while it is pressed doesn't hear of the end.</summary>
    protected override void OnDisable()
    {
        if (isPressed)
            (isPressed, Transform.LocalScale) = (false, Vector3.One);
    }

    public sealed class ClickedEvent : Event;
}

/// <summary>Scales whatever is pressed.</summary>
public class ButtonScale : Component, IPointerDown, IPointerUp
{
    public bool _enable = true;
    public Vector3 down = new(1.05f);
    public float duration = 0.2f;
    public Vector3 originScale = Vector3.One;

    public void OnPointerDown(PointerEvent eventData)
    {
        if (_enable)
            Scale(down);
    }

    public void OnPointerUp(PointerEvent eventData)
    {
        if (!_enable)
            return;

        MendWidth();
        Scale(originScale);
    }

    /// <summary>Takes the present scale as the usual one, and the factor for presses.</summary>
    public void SetScaleRate(float scaleRate)
    {
        originScale = Transform.LocalScale;
        down = originScale * scaleRate;
    }

    protected override void OnDisable()
    {
        if (!_enable)
            return;

        MendWidth();
        Tweens.Kill(this);
        Transform.LocalScale = originScale;
    }

    /// <summary>What is mirrored or flat when it is first pressed doesn't stay so.</summary>
    private void MendWidth() => originScale.X = originScale.Y != 0 ? originScale.Y : 1;

    private void Scale(Vector3 to)
    {
        Tweens.Kill(this);
        Tweens.To(this, () => Transform.LocalScale, scale => Transform.LocalScale = scale, to, duration).Ease(Ease.OutBack);
    }
}
