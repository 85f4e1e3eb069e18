using Engine;

namespace TamvoLot;

public enum ProductType
{
    Character,
    Environment,
}

/// <summary>Something that the player can choose in place of another of its type.</summary>
public abstract class StoreProduct : DataAsset
{
    public int id;
    public ProductType productType;

    public abstract bool IsUnlocked { get; }

    public abstract bool CanBeUnlocked { get; }

    public abstract void Unlock();
}

public class CharacterSkinProduct : StoreProduct
{
    public override bool IsUnlocked => Store.IsUnlocked(id);

    public override bool CanBeUnlocked
    {
        get
        {
            Log.Info("[Store] Add unlock condition check here.");
            return true;
        }
    }

    public override void Unlock() => Log.Info("[Store] Add coins reducing or something related here.");
}

/// <summary>Holds the place of one that doesn't exist yet.</summary>
public sealed class CommingSoonProduct : StoreProduct
{
    public override bool IsUnlocked => false;

    public override bool CanBeUnlocked => false;

    public override void Unlock()
    {
    }
}

/// <summary>How all movables look, so that one level can be played with any skin.</summary>
public sealed class CarSkinProduct : CharacterSkinProduct
{
    public List<SceneObject> movableObjects = [];

    public SceneObject? GetMovableObject(int index) => index >= 0 && index < movableObjects.Count ? movableObjects[index] : null;
}

/// <summary>How the lot, its surroundings and the obstacles look.</summary>
public sealed class EnvironmentSkinProduct : CharacterSkinProduct
{
    public SceneObject SkinTemplate = null!;

    /// <summary>One for each kind of obstacle.</summary>
    public List<ObstacleModels> ObstacleModels = [];
}

public struct ObstacleModels
{
    public SceneObject obstacleTemplate;
}
