using Engine;

namespace Vesk.MiniGameBase;

public enum Gesture
{
    TwoFingers,
    Shake,
}

/// <summary>Tells how a gesture of phones is made here, until the player has made it.</summary>
public sealed class GestureHint : Component
{
    private const float FadeTime = 0.3f;
    private const float Shaken = 1.2f;

    public Gesture Gesture;
    public Text Text = null!;
    public string English = "";
    public string Chinese = "";

    private bool isGoing;

    private bool IsDone => Gesture == Gesture.TwoFingers ? Input.AllTouches.Count > 1 : (Input.Acceleration + System.Numerics.Vector3.UnitY).Length() > Shaken;

    protected override void OnUpdate()
    {
        Text.Content = Translations.AreChinese ? Chinese : English;
        if (isGoing || !IsDone)
            return;

        isGoing = true;
        Tweens.FadeTo(Get<CanvasGroup>(), 0, FadeTime).OnComplete(() => Object.Destroy());
    }
}
