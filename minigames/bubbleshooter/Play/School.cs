using System.Numerics;
using Engine;

namespace BubbleShooterEnter;

/// <summary>The guests that are free: each swims a loop and off; when all are out, they come back and dance round the puffer.</summary>
public sealed class School : Component
{
    private const float LoopTime = 0.7f;
    private const float LoopRadius = 0.55f;
    private const float Speed = 4.5f;
    private const float Outside = 6;
    private const float Round = 2.6f; // radians a second

    public SceneObject Fish = null!;
    public Transform Center = null!;

    private readonly List<Swimmer> swimmers = [];
    private bool isDancing;
    private float dance;

    public void Free(Vector2 place) =>
        swimmers.Add(new Swimmer { Fish = Scene.Create(Fish, Object).Transform, Start = place, Place = place, Side = place.X < 0 ? -1 : 1 });

    public void Dance() => isDancing = true;

    protected override void OnUpdate()
    {
        dance += Round * Time.Step;
        for (var i = 0; i < swimmers.Count; i++)
        {
            var fish = swimmers[i];
            fish.Time += Time.Step;
            if (isDancing && fish.Time > LoopTime)
                DanceAlong(fish, dance + (i * MathF.Tau / swimmers.Count));
            else if (fish.Time < LoopTime)
                fish.MoveTo(fish.Start + (LoopRadius * TurnOf(fish)));
            else if (MathF.Abs(fish.Place.X) < Outside)
                fish.MoveTo(fish.Place + new Vector2(fish.Side * Speed * Time.Step, MathF.Cos(fish.Time * 9) * Time.Step));
        }
    }

    private static Vector2 TurnOf(Swimmer fish)
    {
        var (sin, cos) = MathF.SinCos(fish.Time / LoopTime * MathF.Tau);
        return new Vector2(fish.Side * sin, 1 - cos);
    }

    private void DanceAlong(Swimmer fish, float angle)
    {
        var middle = Center.LocalPosition;
        var goal = new Vector2(middle.X + (2.3f * MathF.Cos(angle)), middle.Y + 0.5f + (1.5f * MathF.Sin(angle)));
        fish.MoveTo(Vector2.Lerp(fish.Place, goal, 1 - MathF.Exp(-7 * Time.Step)));
    }

    private sealed class Swimmer
    {
        public float Time;

        public required Transform Fish { get; init; }

        public required Vector2 Start { get; init; }

        public required Vector2 Place { get; set; }

        /// <summary>Where it swims off: -1 to the left, 1 to the right.</summary>
        public required float Side { get; init; }

        public void MoveTo(Vector2 place)
        {
            var way = place.X - Place.X;
            if (MathF.Abs(way) > 0.001f)
                Fish.LocalScale = new Vector3(MathF.Sign(way), 1, 1);
            Place = place;
            Fish.LocalPosition = new Vector3(place, 0);
        }
    }
}
