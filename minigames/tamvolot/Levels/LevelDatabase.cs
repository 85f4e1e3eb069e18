using System.Numerics;
using Engine;

namespace TamvoLot;

/// <summary>All levels, and the kinds of things that they are made of.</summary>
public sealed class LevelDatabase : DataAsset
{
    public List<Level> levels = [];
    public List<Obstacle> obstacles = [];
    public List<MovableObject> movableObjects = [];

    public int LevelsCount => levels.Count;

    public int ObstaclesCount => obstacles.Count;

    public int MovableObjectsCount => movableObjects.Count;

    public Level GetLevel(int index) => levels[index];

    public Obstacle GetObstacle(int index) => obstacles[index];

    public MovableObject GetMovableObject(int index) => movableObjects[index];
}

public enum Season
{
    Summer,
    Autumn,
    Winter,
    Beach, // a summer by the sea
}

/// <summary>What stands where on a lot of square cells. Rows count from the far edge.</summary>
public sealed class Level : DataAsset
{
    /// <summary>In cells.</summary>
    public Vector2 size = new(15, 15);

    /// <summary>In which the lot and all that grows around it are painted.</summary>
    public Season season;

    public List<ObstacleData> obstacles = [];
    public List<MovableObjectData> movableObjects = [];

    public int ObstaclesCount => obstacles.Count;

    public List<MovableObjectData> MovableObjects => movableObjects;

    public Vector2 Size => size;

    public ObstacleData GetObstacle(int index) => obstacles[index];
}

/// <summary>A kind of obstacle.</summary>
public sealed class Obstacle : DataAsset
{
    /// <summary>In cells, across and along.</summary>
    public Vector2 size = Vector2.One;
}

/// <summary>A kind of car.</summary>
public sealed class MovableObject : DataAsset
{
    /// <summary>Its place in a car skin.</summary>
    public int index;

    /// <inheritdoc cref="Obstacle.size"/>
    public Vector2 size = Vector2.One;

    public SceneObject? MovableTemplate
    {
        get
        {
            var skin = GameController.CharacterSkinProduct;
            return skin != null ? skin.GetMovableObject(index) : null;
        }
    }
}

/// <summary>An obstacle of a level. It turns about its cell, by whole quarters.</summary>
public record struct ObstacleData
{
    public Obstacle obstacle;
    public Vector2 position;
    public int angle;
}

/// <summary>A car of a level; at 0 degrees its front is at the far side.</summary>
public record struct MovableObjectData
{
    public MovableObject movableObject;
    public Vector2 position;
    public int angle;
}
