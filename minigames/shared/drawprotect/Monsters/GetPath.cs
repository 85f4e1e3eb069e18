using Engine;

namespace DrawProtect;

/// <summary>The way of the monsters: its children are the places along it.</summary>
public sealed class GetPath : Component
{
    public static Transform[] wayPoint { get => Round.Now.Way; private set => Round.Now.Way = value; }

    protected override void OnCreate()
    {
        wayPoint = [.. Object.Children.Select(place => place.Transform)];
        playerpos.transPos();
    }
}

/// <summary>Its last child marks the end of the way.</summary>
public sealed class playerpos : Component
{
    public static Transform? player { get => Round.Now.End; private set => Round.Now.End = value; }

    public static void transPos()
    {
        if (player != null && GetPath.wayPoint.Length > 0)
            player.Position = GetPath.wayPoint[^1].Position;
    }

    protected override void OnCreate()
    {
        player = Object.Children[^1].Transform;
        transPos();
    }
}
