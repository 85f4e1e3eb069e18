using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>Makes the first bicycle that comes dash for a while.</summary>
public sealed class PowerDash : Component
{
    private const float Duration = 7;

    private bool accelerate; // it is used up

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var rider = other.Object.Find<Rider>(In.Parents);
        if (accelerate || rider == null)
            return;

        accelerate = true;
        rider.SpeedUp();
        Transform.ScaleTo(0, 0.2f);
        Tweens.Kill(rider); // the end of the last dash isn't that of this one
        Tweens.CallLater(Duration, rider.EndSpeedUp).For(rider);
    }
}

/// <summary>A belt that carries bicycles along, or back.</summary>
public sealed class conveyor : Component, ITrackPiece
{
    private const float Spacing = 1;

    private readonly List<Transform> slats = [];
    private float phase;
    private float length;

    /// <summary>Whether it helps.</summary>
    public bool goforword = true;

    /// <summary>What is seen to move.</summary>
    public SceneObject Slat = null!;

    public float speed = 3;

    public void Stretch(float length)
    {
        this.length = length;
        var box = Get<BoxCollider3D>();
        (box.Size, box.Offset) = (new Vector3(5, 2, length), new Vector3(0, 1, length / 2));
        for (var place = 0f; place < length; place += Spacing)
            slats.Add(Scene.Create(Slat, Object).Transform);
    }

    protected override void OnUpdate()
    {
        phase = (phase + ((goforword ? speed : -speed) * Time.Step) + length) % length;
        for (var i = 0; i < slats.Count; i++)
            slats[i].LocalPosition = new Vector3(0, 0.01f, (phase + (i * length / slats.Count)) % length);
    }

    protected override void OnTriggerStay3D(Collider3D other)
    {
        var rider = other.Object.Find<Rider>(In.Parents);
        if (rider != null && other.Body == rider.Car)
            rider.Car.AddForce(new Vector3(0, 0, goforword ? 40 : -40));
    }
}

/// <summary>Throws up whoever has been on it for a third of a second. Each rider has his own mat.</summary>
public sealed class Trampoline : Component
{
    private const float Delay = 20f / 60;
    private const float Reach = 1.1f;

    private float fptime;
    private float fatime;

    public float Force = 5;
    public SceneObject PlayersMat = null!;
    public SceneObject RivalsMat = null!;

    protected override void OnFixedUpdate()
    {
        var race = MyGameManager.Instance;
        Check(race.changjcaozuo, PlayersMat, ref fptime);
        if (race.aicaozuo != null)
            Check(race.aicaozuo, RivalsMat, ref fatime);
    }

    private void Check(Rider rider, SceneObject mat, ref float time)
    {
        var place = mat.Transform.Position;
        if (MathF.Abs(rider.Z - place.Z) > Reach || rider.Car.Transform.Position.Y > place.Y + 1.6f)
            return;

        time += Time.Step;
        if (time < Delay)
            return;

        time = 0;
        var impulse = new Vector3(0, Force * 5, (place.Z + 1 - rider.Z) * 4);
        rider.lun1.Body.AddImpulse(impulse);
        rider.lun2.Body.AddImpulse(impulse);
        mat.Transform.PunchScale(new Vector3(0.1f, -0.5f, 0.1f), 0.5f, 3);
        var effects = MyGameManager.Instance.effkongzhi;
        effects.Show(effects.groundeff, place);
        rider.Says(SoundType.Trampoline);
    }
}
