using Engine;

namespace TamvoLot;

/// <summary>What is only there in some seasons.</summary>
public sealed class Seasonal : Component
{
    public List<Season> seasons = [];
}
