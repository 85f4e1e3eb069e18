using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>Its children watch the hole, and run from its rim. Whoever is left behind turns up again further on.</summary>
public sealed class Onlookers : HolePart
{
    private const float Fear = 0.09f; // how near the rim may come
    private const float Courage = 0.16f;
    private const float Speed = 1.4f; // of the hole's own
    private const float Near = 0.6f; // just out of sight, while the camera is at its nearest
    private const float Far = 0.95f;
    private const float Elbowroom = 0.07f;

    /// <summary>How high they hop when they run, for those who have no legs.</summary>
    public float HopHeight;

    private bool[] areRunning = [];

    protected override void OnCreate()
    {
        Manager.onlookers = this;
        areRunning = new bool[Object.Children.Count];
    }

    protected override void OnStart()
    {
        Welcome(Object.Children[0].Transform, -1);
        Welcome(Object.Children[1].Transform, 1);
    }

    protected override void OnUpdate()
    {
        var hole = Manager.blackHole.Transform.LocalPosition;
        var view = Manager.playerMove.Rig.LocalScale.X;
        for (var i = 0; i < areRunning.Length; i++)
        {
            var figure = Object.Children[i].Transform;
            var way = figure.LocalPosition - hole;
            way.Y = 0;
            var distance = way.Length();
            if (distance > Far * view)
                Appear(figure, hole, Near * view);
            else
                Behave(i, figure, way / MathF.Max(distance, 0.001f), distance - Manager.blackHole.Radius);
        }
    }

    private void Behave(int i, Transform figure, Vector3 away, float distance)
    {
        var runs = distance < (areRunning[i] ? Courage : Fear);
        if (runs != areRunning[i])
        {
            areRunning[i] = runs;
            var movement = figure.Object.Find<Animation>();
            if (movement != null)
                movement.Play(runs ? "run" : "scared");
        }

        var place = figure.LocalPosition;
        if (runs)
            place = Manager.levelManager.KeepInside(place + (away * Rocker.Speed * Speed * Manager.playerMove.fmultspeed * Time.Step), Fear);
        figure.LocalPosition = place with { Y = runs ? HopHeight * MathF.Abs(MathF.Sin((Time.Now * 12) + i)) : 0 };
        figure.LocalAngles = new Vector3(0, (MathF.Atan2(away.X, away.Z) * 180 / MathF.PI) + (runs ? 0 : 180), 0);
    }

    /// <summary>It is there from the start, in sight on one side of the hole, if there is room: not below it, where the stick is.</summary>
    private static void Welcome(Transform figure, int side)
    {
        const int Directions = 9;
        var view = Manager.playerMove.Rig.LocalScale.X;
        for (var i = 0; i < 2 * Directions; i++)
        {
            var distance = Manager.blackHole.Radius + (i < Directions ? Courage : Fear + 0.02f);
            var (sin, cos) = MathF.SinCos(side * MathF.PI * ((i % Directions) + 2) / 12);
            var place = new Vector3(sin, 0, cos) * distance;
            if (MathF.Abs(place.X) > (0.12f * view) + (0.2f * place.Z) || !Manager.levelManager.IsFree(place, Elbowroom))
                continue;

            figure.LocalPosition = place;
            return;
        }
    }

    /// <summary>Somewhere on the field where nothing else stands; if there isn't room, it tries again in the next frame.</summary>
    private static void Appear(Transform figure, Vector3 hole, float distance)
    {
        var (sin, cos) = MathF.SinCos(Chance.Range(0, MathF.Tau));
        var place = hole + (new Vector3(sin, 0, cos) * distance);
        if (Manager.levelManager.KeepInside(place, Fear) == place && Manager.levelManager.IsFree(place, Elbowroom))
            figure.LocalPosition = place;
    }
}
