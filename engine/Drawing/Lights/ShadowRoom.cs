using System.Numerics;

namespace Engine;

/// <summary>Where a camera sees shadows, and what throws them there.</summary>
internal sealed class ShadowRoom(Camera camera)
{
    private Matrix4x4 turned; // from the world to the sun's own directions
    private SteadyArea steady; // of which shadows are worked out, as the sun sees it
    private float ground = float.NegativeInfinity; // the lowest that was seen last

    // In a fog, shadows are as little to be seen as all the rest.
    private static float Distance => SceneSettings.Current is { Fog: true, FogMode: FogMode.Linear } foggy
        ? Math.Min(foggy.ShadowDistance, foggy.FogEnd)
        : SceneSettings.Current.ShadowDistance;

    /// <summary>The way from a thing to where its shadow ends: on the ground, or earlier on a wall.</summary>
    public Vector3 FallOf(in Box thing)
    {
        if (Sunlight.ShadowStrength == 0)
            return default;

        var length = Sunlight.Direction.Y > 0 ? Math.Max(thing.Max.Y - ground, 0) / Sunlight.Direction.Y : Distance;
        return -Sunlight.Direction * Math.Min(length, Distance);
    }

    /// <summary>The sun's own view of what the camera sees and of what throws shadows on that; null if that is nothing.</summary>
    /// <param name="seen">What the camera sees has no shadows above and below.</param>
    public Matrix4x4? ViewFromSun(in Box casters, in Box seen)
    {
        ground = seen.IsEmpty ? float.NegativeInfinity : seen.Min.Y;
        if (casters.IsEmpty || seen.IsEmpty || Sunlight.ShadowStrength == 0)
            return null;

        var direction = Sunlight.Direction;
        var wasTurned = turned;
        turned = Matrix4x4.CreateLookAtLeftHanded(Vector3.Zero, -direction, Math.Abs(direction.Y) > 0.99f ? Vector3.UnitZ : Vector3.UnitY);
        var (lit, throwing) = (LitRoom(seen), casters.Moved(turned));
        var low = Vector3.Max(lit.Min, throwing.Min);
        var high = Vector3.Min(lit.Max, throwing.Max);
        if (low.X >= high.X || low.Y >= high.Y)
            return null;

        if (turned != wasTurned)
            steady = default;
        var map = steady.Around(new Rect(low.X, low.Y, high.X - low.X, high.Y - low.Y));
        return turned * Matrix4x4.CreateOrthographicOffCenterLeftHanded(
            map.X,
            map.Max.X,
            map.Y,
            map.Max.Y,
            MathF.Floor(throwing.Min.Z) - 1,
            MathF.Ceiling(Math.Max(throwing.Max.Z, lit.Max.Z)) + 1);
    }

    /// <summary>The box, in the sun's directions, around all that the camera sees between two heights.</summary>
    private Box LitRoom(in Box seen)
    {
        Span<Vector3> corners = stackalloc Vector3[8];
        for (var i = 0; i < 8; i++)
            corners[i] = camera.ViewportToWorld(new Vector2(i & 1, (i >> 1) & 1), i < 4 ? camera.NearPlane : Math.Min(Distance, camera.FarPlane));

        var room = Box.Empty;
        for (var i = 0; i < 8; i++)
        {
            if (corners[i].Y >= seen.Min.Y && corners[i].Y <= seen.Max.Y)
                room = room.With(Vector3.Transform(corners[i], turned));

            // Where the edges between the corners go through both heights.
            for (var side = 1; side < 8; side <<= 1)
            {
                var (from, to) = (corners[i], corners[i ^ side]);
                if ((i & side) != 0 || from.Y == to.Y)
                    continue;

                var (first, second) = ((seen.Min.Y - from.Y) / (to.Y - from.Y), (seen.Max.Y - from.Y) / (to.Y - from.Y));
                if (first is >= 0 and <= 1)
                    room = room.With(Vector3.Transform(Vector3.Lerp(from, to, first), turned));
                if (second is >= 0 and <= 1)
                    room = room.With(Vector3.Transform(Vector3.Lerp(from, to, second), turned));
            }
        }

        return room;
    }
}
