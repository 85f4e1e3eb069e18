/*
 * Times the 3D physics alone in three crowded scenes: a collapsing house, balls in a turning wheel
 * and things that fall into a hole. Each scene starts with a reset of the engine, builds its
 * objects and hands FindSlowest a number of steps and an action that changes the scene before each
 * step. That action lies outside the measured time. AddBox gives a collider without a body, so a
 * box that shall move needs a Body3D from its caller.
 */
using System.Diagnostics;
using System.Numerics;

namespace Engine.Bench;

/// <summary>Many bodies at once. Each gives the milliseconds of its slowest step, apart from the first, which builds the scene.</summary>
internal static class Crowds
{
    /// <summary>A house of 260 pieces, all of which come loose at once.</summary>
    public static double Collapse()
    {
        Game.Reset();
        AddBox(new Vector3(0, -0.5f, 0), new Vector3(60, 1, 60), null);
        for (var i = 0; i < 512; i++)
        {
            // Counts through a grid of 8 by 8 by 8, x first, then z, then y: piece 75 is at x 3, y
            // 1, z 1. Seven layers of 28 wall pieces and a roof of 64 make the 260.
            var (x, y, z) = (i % 8, i / 64, i / 8 % 8);
            // Pieces of 0.58 on a grid of 0.6 start with gaps of 0.02, and the lowest hang 0.01
            // above the ground, so none overlap at first.
            if (x is 0 or 7 || z is 0 or 7 || y == 7) // walls and a roof
                AddBox(new Vector3(x - 3.5f, y + 0.5f, z - 3.5f) * 0.6f, new Vector3(0.58f), null).Add<Body3D>().Velocity = new Vector3(0, 0, -1);
        }

        return FindSlowest(500, static _ => { });
    }

    /// <summary>300 balls in a wheel with spokes that is turned to and fro.</summary>
    public static double Wheel()
    {
        Game.Reset();
        var wheel = Scene.Create("Wheel");
        for (var i = 0; i < 46; i++)
        {
            // The first 40 boxes are the rim, the last six the spokes. Whole turns do no harm: box
            // 43 is at 7.17 turns, which is 60 degrees. Rim boxes are 1.35 long but only 1.26
            // apart, so they overlap and let no ball out.
            var turn = i < 40 ? i / 40f : i / 6f;
            var rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, turn * 2 * MathF.PI);
            var place = Vector3.Transform(new Vector3(i < 40 ? 8 : 5, 0, 0), rotation);
            AddBox(place, i < 40 ? new Vector3(0.4f, 1.35f, 1.2f) : new Vector3(3.4f, 0.25f, 1.2f), wheel).Transform.Rotation = rotation;
        }

        for (var i = 0; i < 300; i++)
        {
            var ball = Scene.Create("Ball", wheel);
            // A spiral with equal room for each ball. The last is 4.67 from the middle, well
            // within the rim at 8.
            ball.Transform.Position = new Vector3(MathF.Cos(i * 2.4f), MathF.Sin(i * 2.4f), 0) * (0.27f * MathF.Sqrt(i));
            ball.Add<SphereCollider3D>().Radius = 0.2f + (0.02f * (i % 4));
            ball.Add<Body3D>().Frozen = Frozen.Z;
        }

        // The turn of each step follows a sine with a period of about 449 steps, so the angle
        // swings out to about 357 and back again.
        return FindSlowest(1000, step => wheel.Transform.LocalAngles += new Vector3(0, 0, MathF.Sin(step * 0.014f) * 2.5f));
    }

    /// <summary>300 things on a ground whose hole wanders: they stand until it is below them, then they fall.</summary>
    public static double Hole()
    {
        const float size = 0.035f;
        Game.Reset();
        var mesh = new Mesh();
        for (var i = 0; i < 40; i++)
            mesh.Vertices.Add(Vector3.Zero);
        // Twenty quads of two triangles join the hole's edge, vertices 0 to 19, to the outer edge,
        // 20 to 39. The remainder closes the ring: the last quad uses 19, 39, 20 and 0. Dig only
        // moves vertices, so these indices stay valid.
        for (var i = 0; i < 20; i++)
            mesh.Triangles.AddRange([i, 20 + i, 20 + ((i + 1) % 20), i, 20 + ((i + 1) % 20), (i + 1) % 20]);
        Dig(Vector3.Zero);
        Scene.Create("Ground").Add<MeshCollider3D>().Mesh = mesh;

        var things = new List<Body3D>();
        for (var i = 0; i < 300; i++)
        {
            // The nearest thing is 2.5 hole radii from the middle, beyond the 1.3 at which things
            // are let go, so all of them stand at the start.
            var place = new Vector3(MathF.Cos(i * 2.4f), 0, MathF.Sin(i * 2.4f)) * (size * (2.5f + (1.4f * MathF.Sqrt(i))));
            things.Add(AddBox(place with { Y = size * 0.4f }, new Vector3(size, size * 0.8f, size) * 0.6f, null).Add<Body3D>());
            things[i].Type = BodyType.Kinematic;
        }

        return FindSlowest(1500, step =>
        {
            // The hole follows a spiral whose turns are about 2.2 radii apart. The root makes it
            // slow its way outwards as the circles grow, so that it travels a nearly even 0.01 in
            // each step.
            var reach = MathF.Sqrt(step * 0.01f * size * 0.7f);
            var (sin, cos) = MathF.SinCos(reach / size * 2.8f);
            var hole = new Vector3(cos, 0, sin) * reach;
            Dig(hole);
            // A thing is let go a little before the edge reaches its middle, and it stays dynamic
            // when the hole has moved on.
            foreach (var thing in things)
                if (thing.Type == BodyType.Kinematic && Vector3.Distance(thing.Transform.Position, hole) < size * 1.3f)
                    thing.Type = BodyType.Dynamic;
        });

        void Dig(Vector3 hole)
        {
            for (var i = 0; i < 20; i++)
            {
                var (sin, cos) = MathF.SinCos(-i * MathF.Tau / 20);
                mesh.Vertices[i] = hole + (new Vector3(cos, 0, sin) * size);
                mesh.Vertices[20 + i] = new Vector3(cos, 0, sin) * 10;
            }

            mesh.Apply();
        }
    }

    private static double FindSlowest(int steps, Action<int> before)
    {
        var slowest = 0.0;
        for (var step = 0; step < steps; step++)
        {
            before(step);
            var start = Stopwatch.GetTimestamp();
            Physics3D.Step(Time.FixedStep);
            slowest = step == 0 ? 0 : Math.Max(slowest, Stopwatch.GetElapsedTime(start).TotalMilliseconds);
        }

        return slowest;
    }

    private static SceneObject AddBox(Vector3 place, Vector3 size, SceneObject? parent)
    {
        var box = parent != null ? Scene.Create("Box", parent) : Scene.Create("Box");
        box.Transform.Position = place;
        box.Add<BoxCollider3D>().Size = size;
        return box;
    }
}
