using System.Numerics;
using Engine;
using lib_Tarnvo;

namespace MiniGames.Tests.DuckCrossing;

public sealed class DuckCrossingTests
{
    private const float Before = 0.5f; // seconds from the gate to where cars drive
    private const float Beyond = 1.4f;
    private const float Reaction = 0.75f; // from the look to the tap of a slow hand

    [Theory]
    [Levels(1, 12)]
    public void Who_looks_brings_all_of_them_home(int level)
    {
        using var game = new PlayedLevel("duckcrossing", level).Load();
        game.Save("start");
        for (var frame = 0; frame < 120 * 60 && game.Won == null; frame++)
        {
            var gate = FindGates().FindLast(static gate => IsWaitedAt(gate) && !IsAnnounced(gate) && !Meets(gate, room: 0.4f, Reaction, IsInPicture));
            if (gate != null)
            {
                game.Run(Reaction);
                game.Tap(PlayedLevel.PointOf(gate.Transform.Position));
                game.Run(0.1f);
            }

            if (frame == 60 * 8)
                game.Save("middle");
            game.RunFrames();
        }

        game.Run(1);
        game.Save("end");
        Assert.True(game.Won);
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(5)]
    [InlineData(10)]
    public void Who_opens_before_a_car_loses(int level)
    {
        using var game = new PlayedLevel("duckcrossing", level).Load();
        for (var frame = 0; frame < 60 * 60 && game.Won == null; frame++)
        {
            var gate = FindGates().Find(static gate => IsWaitedAt(gate) && Meets(gate, room: -0.3f));
            if (gate != null)
                game.Tap(PlayedLevel.PointOf(gate.Transform.Position));
            game.RunFrames();
        }

        game.Run(0.5f);
        game.Save("hit");
        game.Run(1);
        game.Save("lost");
        Assert.False(game.Won);
        Assert.Empty(game.Errors);
    }

    private static List<SceneObject> FindGates() => Scene.FindAll<LuaNodeEvent_VectorDrawer>().ConvertAll(gate => gate.Object);

    private static bool IsWaitedAt(SceneObject gate) =>
        Scene.FindAll<SingleMove>().Exists(duckling => duckling.door != null && duckling.door.Object.Parent == gate && duckling.rigidbody.Velocity.Length() < 0.3f);

    /// <summary>Whether a sign tells of a car that can't be seen yet.</summary>
    private static bool IsAnnounced(SceneObject gate) => gate.Parent!.FindChild("Coming")!.Active;

    private static bool IsInPicture(SingleMove car)
    {
        var half = car.Transform.Forward * car.Get<BoxCollider3D>().Size.Z * car.Transform.Scale.Z / 2;
        return IsSeen(car.Transform.Position + half) || IsSeen(car.Transform.Position - half);

        static bool IsSeen(Vector3 end) => Scene.Get<KeepInView>().Get<Camera>().WorldToScreen(end).X is var x && x > 0 && x < Screen.Width;
    }

    /// <summary>Whether a car will be where he who waits there would be in the next seconds.</summary>
    /// <param name="room">How near counts, between him and the car.</param>
    /// <param name="reaction">How long it takes until the gate is tapped.</param>
    /// <param name="isKnown">Which cars count; all, if not told.</param>
    private static bool Meets(SceneObject gate, float room, float reaction = 0, Predicate<SingleMove>? isKnown = null)
    {
        foreach (var car in Scene.FindAll<SingleMove>())
        {
            if (!car.ignoreTrigger || car.Object.Parent != gate.Parent || isKnown?.Invoke(car) == false)
                continue;

            var speed = car.rigidbody.Velocity.X;
            var half = (car.Get<BoxCollider3D>().Size.Z * car.Transform.Scale.Z / 2) + room;
            var (from, to) = (car.Transform.Position.X + (speed * (Before + reaction)), car.Transform.Position.X + (speed * (Beyond + reaction)));
            if (Math.Min(from, to) < half && Math.Max(from, to) > -half)
                return true;
        }

        return false;
    }
}
