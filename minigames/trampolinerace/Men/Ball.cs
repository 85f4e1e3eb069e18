using System.Numerics;
using Engine;

namespace TrampolineRace;

public sealed class Ball : Component
{
    private const float Life = 5;
    private const int Bounces = 4;

    /// <summary>The rival's, which makes no sounds.</summary>
    public bool isAI;

    /// <summary>Marks its way for a moment.</summary>
    public ParticleSystem Trail = null!;

    private int count = Bounces; // sounds that are left

    public Body3D mRigidbody { get; private set; } = null!;

    public bool isThrown { get; private set; }

    public void Throw(Vector3 velocity)
    {
        isThrown = true;
        mRigidbody.Type = BodyType.Dynamic;
        mRigidbody.Velocity = velocity;
        mRigidbody.AddAngularImpulse(new Vector3(-1, 0, 0));
        Trail.Play();
        Object.Destroy(Life);
    }

    protected override void OnCreate() => mRigidbody = Get<Body3D>();

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (!isThrown || isAI || count <= 0)
            return;

        var sounds = SoundManager.Instance;
        var name = contact.Other.Object.Name;
        if (name.Contains("Backboard"))
            sounds.PlayBall_Rim();
        else if (name.Contains("StackBox"))
            sounds.PlayBox_hit();
        else if (name.Contains("BezierCurve"))
            sounds.PlayBall_Post();
        else
        {
            count--;
            sounds.PlayBall_bouncing();
        }
    }
}
