using System.Numerics;
using Engine;

namespace RopeRescue;

/// <summary>Who has to be protected, or a thing that has.</summary>
public sealed class Pedestrian : Component
{
    private const float Knock = 15;
    private const float Tumble = 2;
    private const float DriveStep = 0.02f;

    public float moveSpeed = 5;
    public bool isHuman = true;
    public bool isPush;
    public bool isSwim;

    /// <summary>Others can push it from the start of the run on.</summary>
    public bool isPhysic;

    public ParticleSystem? emojiHappy;
    public ParticleSystem? emojiScary;
    public SoundClip humanDeadClip = null!;
    public SoundSource audioSource = null!;

    private Body3D rigid = null!;
    private Animator? animator;
    private bool isMove;

    public bool isDead { get; private set; }

    public void PedestrianMove()
    {
        isMove = true;
        if (isHuman || isPhysic)
            rigid.Type = BodyType.Dynamic;
        if (isHuman && moveSpeed > 0)
            Switch("IsWalk");
    }

    /// <summary>A vehicle comes near.</summary>
    public void PedestrianScary()
    {
        if (!isHuman || !isMove || isDead)
            return;

        rigid.Velocity = default;
        isMove = false;
        Switch("IsScary");
        People.Show(emojiScary);
    }

    public void PedestrianDead() => People.Hide(emojiScary);

    public void PedestrianLive()
    {
        Halt();
        if (!isHuman)
            return;

        animator!.Transform.TurnTo(new Vector3(0, 180, 0), 0.2f); // to the player
        Switch("IsSaved");
        People.Hide(emojiScary);
        People.Show(emojiHappy);
    }

    public void PedestrianFail()
    {
        Halt();
        if (isHuman && !isDead)
            Switch("IsFailed");
    }

    protected override void OnCreate()
    {
        rigid = Get<Body3D>();
        rigid.Type = BodyType.Kinematic;
        animator = isHuman ? Get<Animator>(In.AllChildren) : null;
    }

    protected override void OnStart()
    {
        var level = LevelGameController.Instance;
        level.startGameEvent += PedestrianMove;
        level.gameWinEvent += PedestrianLive;
        level.gameFailEvent += PedestrianFail;
        level.pedestrianList.Add(this);
        if (isPush)
            Switch("IsPush");
        else if (isSwim)
            Switch("IsSwim");
        if (animator != null)
            animator.Speed = Chance.Range(0.8f, 1.2f); // not all in step
    }

    protected override void OnFixedUpdate()
    {
        if (isMove && moveSpeed > 0)
            rigid.Velocity = Transform.Forward * moveSpeed * DriveStep;
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var level = LevelGameController.Instance;
        if (isDead || contact.Other.Object.Tag != level.vehicleTag)
            return;

        (isMove, isDead) = (false, true);
        var vehicle = contact.Other.Get<Vehicle>(In.Parents);
        if (isHuman)
        {
            rigid.Type = BodyType.Kinematic;
            Get<Collider3D>().Enabled = false;
            People.Collapse(Object, (vehicle.Transform.Forward + Vector3.UnitY) * Tumble);
            Tweens.CallLater(1, PedestrianDead).For(this);
            audioSource.PlayOneShot(humanDeadClip);
        }
        else
        {
            var point = contact.Points.Count > 0 ? contact.Points[0].Position : contact.Other.Transform.Position;
            rigid.Type = BodyType.Dynamic;
            rigid.Frozen = Frozen.None;
            rigid.AddImpulse((Vector3.Normalize(point - Transform.Position) + Transform.Up) * Knock);
        }

        vehicle.CollidePedestrian();
        level.VehicleCollide(vehicle);
    }

    private void Halt()
    {
        if (isPhysic)
            moveSpeed = 0;
        isMove = false;
    }

    private void Switch(string state)
    {
        if (animator != null)
            animator.SetBool(state, true);
    }
}

internal static class People
{
    private const float ShowTime = 0.5f;
    private const float HideTime = 0.25f;

    public static void Show(ParticleSystem? emoji)
    {
        if (emoji == null)
            return;

        emoji.Object.Active = true;
        emoji.Play();
        emoji.Transform.LocalScale = Vector3.Zero;
        emoji.Transform.ScaleTo(1, ShowTime);
    }

    public static void Hide(ParticleSystem? emoji)
    {
        if (emoji != null)
            emoji.Transform.ScaleTo(0, HideTime).OnComplete(() => emoji.Object.Active = false);
    }

    /// <summary>Falls like a wooden toy.</summary>
    public static void Collapse(SceneObject person, Vector3 impulse)
    {
        var ragdoll = person.Get<Ragdoll>(In.AllChildren);
        ragdoll.Mode = RagdollMode.Active;
        ragdoll.State = RagdollState.Dead;
        ragdoll.Bodies[0].AddImpulse(impulse);
    }
}
