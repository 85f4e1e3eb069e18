using Engine;

namespace TamvoLot;

/// <summary>The skins that there are, and which of them the player has chosen.</summary>
public sealed class Store : Component
{
    public List<StoreProduct> products = [];

    /// <summary>The ids of those that can be used from the start.</summary>
    public List<int> unlocked = [];

    private static Store instance = null!;

    public static bool IsUnlocked(int id) => instance.unlocked.Contains(id);

    /// <summary>The chosen one, or else the first of that type.</summary>
    public static StoreProduct? GetSelectedProduct(ProductType type)
    {
        var id = type == ProductType.Character ? GameController.CarsSkinId : GameController.EnvironmentSkinId;
        var ofType = instance.products.FindAll(product => product.productType == type);
        return ofType.Find(product => product.id == id) is var chosen && chosen != null ? chosen : ofType.FirstOrDefault();
    }

    protected override void OnCreate() => instance = this;
}
