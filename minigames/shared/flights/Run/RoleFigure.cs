using System.Numerics;
using Engine;

namespace Flights;

/// <summary>
/// What is seen of somebody who flies. It goes along with his body, and gets to its feet when all is over. Its animator knows
/// the states "Hang", "Fall", "Joy" and "Sorrow".
/// </summary>
[Needs(typeof(Animator))]
public sealed class RoleFigure : Component
{
    private const float GettingUp = 0.35f;
    private const float Hop = 0.5f; // how high he jumps meanwhile

    private static readonly Color soot = Color.FromBytes(0xffa6938a);
    private static readonly Color coal = Color.FromBytes(0xff90665e);

    /// <summary>The body with which it goes along.</summary>
    public Transform Trunk = null!;

    private Animator animator = null!;
    private Dictionary<string, Color>? clean;
    private Quaternion upright;
    private Vector3 place; // seen from the trunk
    private Quaternion turn;
    private (Vector3 Place, Quaternion Turn) hanging; // the same, before he swings for the first time
    private Transform? grip;
    private float reach; // from there to the feet
    private Transform? ground;
    private Vector3 spot; // on the ground
    private (Vector3 Place, Quaternion Turn) before;
    private float upTime;

    public bool IsUp => ground != null;

    private Dyed Dye => GetOrAdd<Dyed>();

    /// <summary>His hands don't leave that until he falls.</summary>
    public void Hold(Transform grip)
    {
        this.grip = grip;
        if (reach == 0) // later he may still be on his way back
            reach = grip.Position.Y - Transform.Position.Y;
    }

    public void Hang(float seconds)
    {
        ground = null;
        (place, turn) = hanging;
        animator.CrossFade("Hang", seconds);
    }

    public void Fall()
    {
        grip = null;
        animator.CrossFade("Fall", 0.15f);
    }

    /// <summary>Stands on something from now on, wherever that goes.</summary>
    public void StandOn(Transform ground, Vector3 place, bool isGlad)
    {
        (this.ground, spot, upTime) = (ground, ground.PointToLocal(place), 0);
        before = (Transform.Position, Transform.Rotation);
        animator.CrossFade(isGlad ? "Joy" : "Sorrow", GettingUp);
    }

    public void Blacken()
    {
        clean ??= new Dictionary<string, Color>(Dye.Colors);
        Dye.Set("skin", soot);
        foreach (var part in (string[])["paint", "hair", "shoe"])
            Dye.Set(part, coal);
    }

    public void Wash()
    {
        if (clean == null)
            return;

        Dye.Colors = clean;
        Dye.Apply();
        clean = null;
    }

    protected override void OnCreate()
    {
        animator = Get<Animator>();
        upright = Transform.LocalRotation;
        NoteTrunk();
        hanging = (place, turn);
    }

    protected override void OnLateUpdate()
    {
        if (ground != null)
            GetUp(ground);
        else if (grip != null)
            HangOn(grip);
        else
            (Transform.Position, Transform.Rotation) = (Trunk.PointToWorld(place), Trunk.Rotation * turn);
    }

    private void NoteTrunk() =>
        (place, turn) = (Trunk.PointToLocal(Transform.Position), Quaternion.Inverse(Trunk.Rotation) * Transform.Rotation);

    private void HangOn(Transform grip)
    {
        var up = grip.Position - Trunk.Position;
        var lean = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(-up.X, up.Y));
        Transform.Position = grip.Position - Vector3.Transform(new Vector3(0, reach, 0), lean);
        Transform.Rotation = lean * upright;
        NoteTrunk(); // he falls from where he hangs
    }

    private void GetUp(Transform ground)
    {
        upTime = MathF.Min(upTime + (Time.Step / GettingUp), 1);
        var jump = new Vector3(0, Hop * 4 * upTime * (1 - upTime), 0);
        Transform.Position = Vector3.Lerp(before.Place, ground.PointToWorld(spot), upTime) + jump;
        Transform.Rotation = Quaternion.Slerp(before.Turn, upright, upTime);
    }
}
