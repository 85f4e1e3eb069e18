using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>A round part of the arena, in the map's own coordinates.</summary>
public sealed class EmptyZone
{
    public Vector3 pos;
    public float radius;
}

/// <summary>An arena: where one can be, begin and find sprinkles.</summary>
public sealed class MapBehaviour : Component
{
    public List<EmptyZone> mEmptyZoneArr = [];

    /// <summary>Its children are where the player may begin.</summary>
    public Transform mPlayerBornTrans = null!;

    public List<Vector2> EnablePosList { get; } = [];
    public int GetZoneCount => mEmptyZoneArr.Count;

    public Vector3 GetZoneCenterPos(int index) => Transform.PointToWorld(mEmptyZoneArr[index].pos);

    public float GetZoneRadius(int index) => mEmptyZoneArr[index].radius;

    public Vector3 GetRandomPlayerPos()
    {
        var places = mPlayerBornTrans.Object.Children;
        return places[Chance.Range(0, places.Count)].Transform.Position;
    }

    /// <summary>Finds the places where sprinkles can lie, in squares of a certain size. Once is enough.</summary>
    public void PrepareEnablePos(float size)
    {
        if (EnablePosList.Count > 0)
            return;

        for (var zone = 0; zone < GetZoneCount; zone++)
        {
            var (center, radius) = (GetZoneCenterPos(zone), GetZoneRadius(zone));
            for (var y = center.Y - radius + size; y < center.Y + radius - size; y += size)
                for (var x = center.X - radius + size; x < center.X + radius - size; x += size)
                {
                    var farthest = new Vector2(MathF.Abs(x - center.X) + size, MathF.Abs(y - center.Y) + size);
                    var point = new Vector2(x, y);
                    if (farthest.Length() <= radius && Physics2D.FindIn(Area2D.Box(point, new Vector2(size))) == null)
                        EnablePosList.Add(point);
                }
        }

        EnablePosList.Shuffle();
    }
}
