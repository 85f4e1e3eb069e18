using System.Numerics;
using Engine;

namespace ThiefBoard;

/// <summary>
/// What is seen of a piece, and shows how it fares: it runs to where the piece goes, and looks at the player when it stands.
/// In its template it stands upright and faces the player.
/// </summary>
public sealed class Figure : Component
{
    private const float TurnSpeed = 900; // degrees a second

    /// <summary>The person, or who sits in the car. Cars of the police are empty.</summary>
    public Animation? person;

    /// <summary>The clip while it moves.</summary>
    public string moving = "run";

    /// <summary>How far it is turned aside while it stands, in degrees.</summary>
    public float rest;

    private string mood = "idle";
    private Quaternion upright;
    private float turned;
    private float wanted;
    private float goingFor;

    /// <summary>The clip that it plays while it stands. A clip that it doesn't know changes nothing.</summary>
    internal void Feel(string clip)
    {
        if (mood == clip)
            return;

        mood = clip;
        if (goingFor <= 0)
            Play(clip);
    }

    internal void Go(Vector2 way, float seconds)
    {
        goingFor = seconds;
        wanted = MathF.Atan2(-way.X, -way.Y) * 180 / MathF.PI;
        Play(moving);
    }

    protected override void OnCreate()
    {
        upright = Transform.LocalRotation;
        Turn(wanted = rest);
    }

    protected override void OnUpdate()
    {
        if (goingFor > 0 && (goingFor -= Time.Step) <= 0)
        {
            wanted = rest;
            Play(mood);
        }

        if (turned == wanted)
            return;

        var left = MathF.IEEERemainder(wanted - turned, 360);
        var step = TurnSpeed * Time.Step;
        Turn(MathF.Abs(left) <= step ? wanted : turned + (MathF.Sign(left) * step));
    }

    private void Play(string clip)
    {
        if (person != null)
            person.Play(clip);
    }

    private void Turn(float angle)
    {
        turned = angle;
        Transform.LocalRotation = upright * Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);
    }
}
