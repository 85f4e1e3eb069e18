using System.Numerics;
using Engine;

namespace HookDemolition;

/// <summary>A piece of a building.</summary>
public sealed class Debris : Component
{
    private const float Strongest = 3;
    private const float Sideways = 0.5f;
    private const float Leap = 5;

    /// <summary>Whether those around it go along when it breaks off.</summary>
    public bool calculateNearList = true;

    /// <summary>The pieces around it.</summary>
    public readonly List<Debris> nearList = [];

    private Body3D? body;

    /// <summary>It is going to break off.</summary>
    public bool hadRegisterBreak { get; private set; }

    /// <summary>It has.</summary>
    public bool hadBreak { get; private set; }

    /// <summary>Pushes it when it breaks off.</summary>
    public Vector3 force { get; internal set; }

    internal Builder builder { get; set; } = null!;

    internal Color Paint => Get<MeshRenderer>().Mesh!.Colors[0];

    /// <summary>Lets it break off with one of the next batches.</summary>
    public void Break(Vector3 force)
    {
        this.force = force;
        if (hadRegisterBreak)
            return;

        hadRegisterBreak = true;
        builder.builderBroken.RegisterWillBreakDebris(this);
    }

    /// <summary>From now on it is a thing of its own.</summary>
    public void CompleteBreak()
    {
        if (hadBreak)
            return;

        hadBreak = hadRegisterBreak = true;
        foreach (var inside in FindAll<Debris>(In.AllChildren))
            if (inside != this)
                inside.Object.SetParent(builder.Object); // it stays
        Object.SetParent(builder.Object.Parent);
        body = Add<Body3D>();
        (body.Mass, body.LinearDrag, body.AngularDrag) = (1, 3, 3);
        body.AddForce(((force.Length() > Strongest ? Vector3.Normalize(force) * Strongest : force) + Topple()) * 100);
        builder.builderBroken.Loosen();
        builder.Lose(this);
        if (builder.IsDoomed)
            Burst();
    }

    /// <summary>Onto the ground again.</summary>
    internal void PutBack()
    {
        if (body != null)
            body.Velocity = default;
        Transform.Position = Transform.Position with { Y = 1 };
    }

    /// <summary>The whole building comes down: it leaps out of its place.</summary>
    internal void Burst()
    {
        if (body != null)
            body.Velocity += Topple() * Leap;
    }

    /// <summary>It tips towards the truck, the higher the more, and to either side; always the same way, so that a level can be learnt.</summary>
    private Vector3 Topple()
    {
        var place = Transform.Position - builder.Transform.Position;
        var side = MathF.Sin((place.X * 7) + (place.Y * 5) + (place.Z * 3));
        return new Vector3((side + (place.X / 2)) * Sideways, 0.3f + (MathF.Abs(side) / 2), -0.6f - (place.Y / 6));
    }

    /// <summary>Without most of its neighbours, it goes along with them.</summary>
    protected override void OnFixedUpdate()
    {
        if (hadRegisterBreak)
            return;

        var (gone, speed) = (0, Vector3.Zero);
        foreach (var other in nearList)
        {
            if (other.body == null)
                continue;

            gone++;
            speed += other.body.Velocity;
        }

        if (gone <= nearList.Count / 2f)
            return;

        force = speed / gone;
        CompleteBreak();
    }
}

/// <summary>Pieces that fall together: when half of them have gone, or most of the groups beside it.</summary>
public sealed class BigDebris : Component
{
    /// <summary>The objects of its pieces.</summary>
    public List<SceneObject> SelfDebris = [];

    public List<BigDebris> nearDebris = [];

    public bool hadBreak { get; private set; }

    public void BigDebrisBreak()
    {
        hadBreak = true;
        foreach (var piece in SelfDebris)
            piece.Get<Debris>().Break(Vector3.Zero);
    }

    protected override void OnFixedUpdate()
    {
        if (hadBreak)
            return;

        var (pieces, groups) = (0, 0);
        foreach (var piece in SelfDebris)
            pieces += piece.Get<Debris>().hadBreak ? 1 : 0;
        foreach (var group in nearDebris)
            groups += group.hadBreak ? 1 : 0;
        if (pieces >= (SelfDebris.Count == 1 ? 1 : SelfDebris.Count / 2) || (groups > 0 && groups > nearDebris.Count / 2))
            BigDebrisBreak();
    }
}
