using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>An area that cars have to reach, or where they are lost.</summary>
public sealed class SpanLevel_WinLoseCollider : BraskNode<BraskGame>
{
    public bool isWin;
    public Action<Collider2D>? onTriggerEnter;

    protected override void OnTriggerBegin2D(Collider2D other) => onTriggerEnter?.Invoke(other);
}

/// <summary>A view of the level: that of the building, or that of the run.</summary>
public sealed class SpanLevel_Cam : BraskNode<BraskGame>
{
    /// <summary>Tells the pose and the lens; it needn't run.</summary>
    public Camera cam = null!;
    public bool is2d;
}

/// <summary>What is seen only during runs.</summary>
public sealed class SpanLevel_Mid : BraskNode<BraskGame>;

/// <summary>Swallows road, and halves of what is broken.</summary>
public sealed class SpanLevel_Water : BraskNode<BraskGame>
{
    internal const string HalfTag = "Half";

    /// <summary>A plain view of it, for the time of building.</summary>
    public SceneObject? cube;

    public void BeginRun() => Show(false);

    public void EndRun() => Show(true);

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (other.Object.Tag != HalfTag && (other.Object.Tag != "Road" || other.Find<Supports>() == null))
            return;

        BraskGame.ShowEffect("WaterSplash", other.Transform.Position + new Vector3(0, 0.5f, -2.5f));
        other.Object.Active = false;
    }

    private void Show(bool isCalm)
    {
        if (cube != null)
            cube.Active = isCalm;
    }
}

/// <summary>Comes along when a run begins, before the cars start, and leaves through the picture's front.</summary>
public sealed class SpanLevel_Animation : BraskNode<BraskGame>
{
    /// <summary>How long the cars wait for it.</summary>
    public float doneTime;

    /// <summary>How long it waits itself.</summary>
    public float wait;
    public float duration;

    /// <summary>How far before the bridge it flies.</summary>
    public float move;

    /// <summary>How high the aeroplane climbs once it has passed the bridge, so that it leaves above the camera and not through it.</summary>
    public float climb;

    /// <summary>Shows the player, while he builds, where it will come.</summary>
    public SceneObject? warning;

    public void BeginAnim()
    {
        Object.Active = true;
        if (warning != null)
            warning.Active = false;
        if (duration > 0)
            StartRoutine(Move());
    }

    private IEnumerator<Wait> Move()
    {
        yield return Wait.Seconds(wait);
        var plane = Find<SpanLevel_AirPlaner>(In.Children);
        if (plane != null)
            BraskGame.PlaySound(plane.beginSfx, 4);
        if (plane != null && climb > 0)
        {
            var passed = duration * 0.65f;
            plane.Transform.MoveLocalYTo(climb, duration - passed).Ease(Ease.InQuad).Delay(passed).InFixedStep();
            plane.Transform.TurnLocalTo(new Vector3(-30, 180, 0), 0.4f).Delay(passed).InFixedStep();
        }

        var goal = Transform.Position with { Z = -move };
        yield return Wait.For(Transform.MoveTo(goal, duration).Ease(Ease.Linear).InFixedStep());
        Object.Active = false;
    }
}

/// <summary>Destroys what it touches: bars, ropes and cars.</summary>
public sealed class SpanLevel_AirPlaner : BraskNode<BraskGame>
{
    public string beginSfx = "";

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var proxy = other.Find<PhysicObject3D>();
        if (proxy != null)
            proxy.Destro();
    }
}

/// <summary>For those who try out bridges: takes away whatever bar falls on it.</summary>
public sealed class SpanLevel_Test : BraskNode<BraskGame>
{
    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (contact.Other.Find<Supports>() != null)
            contact.Other.Object.Active = false;
    }
}

/// <summary>Carries a point of the bridge, and is tied to the ground below it.</summary>
public sealed class SpanLevel_Balloon : BraskNode<BraskGame>
{
    private const float PointMass = 2;

    public Body2D rb2d = null!;

    /// <summary>Ties it to the point.</summary>
    public HingeJoint2D joint = null!;

    /// <summary>A weight halfway down, on a line that keeps it from rising when the bridge is light.</summary>
    public Body2D tether = null!;

    /// <summary>The point, and the ground below it.</summary>
    public Vector2 grid;
    public float ground;

    public void SetCanUpdate(bool canUpdate)
    {
        rb2d.Type = tether.Type = canUpdate ? BodyType.Dynamic : BodyType.Static;
        if (!canUpdate)
            return; // the point's body may be another one's until then

        if (!BraskGame.Grid.allPoints.TryGetValue(grid, out var point) || point == null)
        {
            Log.Error($"no {grid}");
            return;
        }

        (point.rb.Type, point.rb.Mass) = (BodyType.Dynamic, PointMass);
        joint.ConnectedBody = point.rb;
    }

    protected override void OnStart()
    {
        var half = (grid.Y - ground) / 2;
        tether.Transform.Position = new Vector3(grid.X, grid.Y - half, 0);
        var up = rb2d.Add<DistanceJoint2D>();
        (up.ConnectedBody, up.Anchor, up.Distance) = (tether, joint.Anchor, half);
        var down = tether.Add<DistanceJoint2D>();
        (down.ConnectedAnchor, down.Distance) = (new Vector2(grid.X, ground), half);
    }
}

/// <summary>Somebody who watches, and is glad or sad with the player.</summary>
[Needs(typeof(Animation))]
public sealed class Onlooker : Component
{
    // The names of its movements.
    public string calm = "idle";
    public string glad = "cheer";
    public string sad = "sad";

    private string clip = "";

    public void Rest() => Play(calm);

    public void Cheer() => Play(glad);

    public void Mourn() => Play(sad);

    private void Play(string next)
    {
        if (next == clip)
            return;

        clip = next;
        Get<Animation>().Play(next);
    }
}
