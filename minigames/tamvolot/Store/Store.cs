using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>The skins that there are, and which of them the player has chosen.</summary>
public sealed class Store : OneInLevel<Store>
{
    public List<StoreProduct> products = [];

    /// <summary>The ids of those that can be used from the start.</summary>
    public List<int> unlocked = [];

    public static bool IsUnlocked(int id) => Instance.unlocked.Contains(id);

    /// <summary>The chosen one, or else the first of that type.</summary>
    public static StoreProduct? GetSelectedProduct(ProductType type)
    {
        var id = type == ProductType.Character ? GameController.CarsSkinId : GameController.EnvironmentSkinId;
        var ofType = Instance.products.FindAll(product => product.productType == type);
        return ofType.Find(product => product.id == id) is var chosen && chosen != null ? chosen : ofType.FirstOrDefault();
    }
}
