using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallKicker;

public sealed class BallKickerEnter : MiniGameEntry<BallKickerEnter>
{
    protected override IEnumerator<Wait> Build(int level)
    {
        var meadow = Load<SceneObject>($"casualgame/ballkicker/level{level}.template");
        yield return meadow;
        CreateRoot(meadow.Asset);
    }
}

/// <summary>Flies off when it is tapped, and wins in the goal.</summary>
public sealed class Ball : Component
{
    public Animation Kicker = null!;

    protected override void OnMouseClick()
    {
        Get<Body3D>().Velocity = new Vector3(0, 3, 7);
        Get<SoundSource>().Play();
    }

    protected override void OnTriggerBegin3D(Collider3D other) => StartRoutine(Celebrate());

    private IEnumerator<Wait> Celebrate()
    {
        Kicker.Play("cheer");
        yield return Wait.Seconds(1.5f);
        BallKickerEnter.Instance.Success();
    }
}
