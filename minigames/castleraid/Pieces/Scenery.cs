using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>Something that stands in the way.</summary>
public sealed class DrawThenArmyPlant : Component
{
    public SpriteRenderer spriteRender = null!;
    public EdgeCollider2D? edgeCollider2D;
    public string spritePath = "";
    public Vector2 size;
    public Vector2 pos;

    public void RefershSprite(Action callback) => SetSprite(spriteRender, spritePath, callback);

    public void SetSprite(SpriteRenderer renderer, string path, Action callback) => DrawThenArmyHelp.SetSprite(renderer, path, callback);

    public void SetSpriteCallback()
    {
        DrawThenArmyHelp.SetSpriteSizeAndCollider(spriteRender.Transform, size);
        if (edgeCollider2D != null)
            edgeCollider2D.Points = DrawThenArmyHelp.Outline(size);
        Transform.LocalPosition = new Vector3((size.X / 2) + pos.X, pos.Y, 0);
    }

    protected override void OnStart() => RefershSprite(SetSpriteCallback);
}

/// <summary>The ground below the grass.</summary>
public sealed class DrawThenArmyRoad : Component
{
    public SpriteRenderer roadSprite = null!;
    public Vector2 RoadSize;

    public void RefreshWay()
    {
        roadSprite.Size = RoadSize * new Vector2(1, 2);
        roadSprite.Transform.LocalPosition = new Vector3(0, RoadSize.Y / 2, 0);
    }

    protected override void OnStart() => RefreshWay();
}

/// <summary>The hedges on both sides of a road that runs to the right; turn it for one that runs up.</summary>
public sealed class DrawThenArmyRoadSide : Component
{
    private const float EdgeRadius = 3;

    public SpriteRenderer roadSideLeftSprite = null!;
    public EdgeCollider2D roadSideLeftEdgeCollider2D = null!;
    public SpriteRenderer roadSideRightSprite = null!;
    public EdgeCollider2D roadSideRightEdgeCollider2D = null!;
    public string roadLeftSpritePath = "";
    public string roadRightSpritePath = "";
    public Vector2 roadSize;
    public Vector2 roadCenter;

    public void RefreshRoadSide()
    {
        DrawThenArmyHelp.SetSprite(roadSideLeftSprite, roadLeftSpritePath, () => SetRoadSide(roadSideLeftSprite, isRight: false));
        DrawThenArmyHelp.SetSprite(roadSideRightSprite, roadRightSpritePath, () => SetRoadSide(roadSideRightSprite, isRight: true));
    }

    public void SetRoadSide(SpriteRenderer sprite, bool isRight)
    {
        var height = sprite.DrawnSize.Y;
        DrawThenArmyHelp.SetSpriteSizeAndCollider(sprite.Transform, new Vector2(roadSize.X, height));
        var aside = (roadSize.Y + height) / 2;
        sprite.Transform.LocalPosition = new Vector3(roadSize.X / 2, isRight ? -aside : aside, 0);
    }

    protected override void OnStart()
    {
        Object.Layer = roadSideLeftSprite.Object.Layer = roadSideRightSprite.Object.Layer = Layers.Find("Default");
        roadSideLeftEdgeCollider2D.Radius = roadSideRightEdgeCollider2D.Radius = EdgeRadius;
        RefreshRoadSide();
    }
}

/// <summary>Something sharp on the way.</summary>
public sealed class DrawThenArmyRoadBlock : Component
{
    public Vector2 pos;

    public void Refresh() => Transform.LocalPosition = new Vector3(pos, 0);

    protected override void OnStart() => Refresh();
}
