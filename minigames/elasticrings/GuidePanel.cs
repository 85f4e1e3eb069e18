using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>A small picture below the level: a finger presses one end of a band, and the band snaps to the other. It goes with the first tap.</summary>
public sealed class GuidePanel : Component
{
    private const float FirstWait = 0.5f;
    private const float Cycle = 4;

    public SceneObject Panel = null!;
    public SceneObject Finger = null!;

    /// <summary>The band, as high as it is long.</summary>
    public UiRect Ring = null!;

    public SceneObject HeadPoint = null!;
    public SceneObject EndPoint = null!;

    public Vector3 scaleDown = new(0.8f);
    public float delayTime = 0.5f;
    public float downDuration = 0.5f;
    public float upDuration = 0.5f;
    public float ringDuration = 0.2f;

    private float resetHeight;

    public void ShowGuidePanel()
    {
        Object.Active = true;
        StartRoutine(Repeat());
    }

    public void HideGuidePanel() => Object.Active = false;

    public void ResetGuidePanel()
    {
        Tweens.Kill(Finger.Transform);
        Finger.Transform.LocalScale = Vector3.One;
        UpdateHeight(resetHeight);
        foreach (var part in (ReadOnlySpan<SceneObject>)[Panel, Finger, Ring.Object, HeadPoint, EndPoint])
            part.Active = true;
    }

    public void UpdateHeight(float newHeight) => Ring.SizeDelta = Ring.SizeDelta with { Y = newHeight };

    protected override void OnCreate() => resetHeight = Ring.SizeDelta.Y;

    private IEnumerator<Wait> Repeat()
    {
        ResetGuidePanel();
        yield return Wait.Seconds(FirstWait);
        while (true)
        {
            ResetGuidePanel();
            yield return Wait.Seconds(delayTime);
            ScaleDown();
            yield return Wait.Seconds(downDuration);
            ScaleUp();
            yield return Wait.Seconds(upDuration + delayTime);
            HideHeadPoint();
            StartRingAnimation();
            yield return Wait.Seconds(ringDuration);
            HideEndPoint();
            yield return Wait.Seconds(Cycle - (2 * delayTime) - downDuration - upDuration - ringDuration);
        }
    }

    private void ScaleDown() => Finger.Transform.ScaleTo(scaleDown, downDuration).Ease(Ease.InOutExpo);

    private void ScaleUp() => Finger.Transform.ScaleTo(1, upDuration).Ease(Ease.InOutExpo);

    private void StartRingAnimation() => Tweens.Number(resetHeight, Ring.SizeDelta.X, ringDuration, UpdateHeight).For(this);

    private void HideHeadPoint()
    {
        Finger.Active = false;
        HeadPoint.Active = false;
    }

    private void HideEndPoint()
    {
        Ring.Object.Active = false;
        EndPoint.Active = false;
    }
}
