using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>How often the player has lost the same level.</summary>
[OutlivesGame]
internal sealed class Losses
{
    private (Type Game, int Level) lost;
    private int count;

    public static int Of(ProtectLevel level) => Statics<Losses>.Now is var now && now.lost == KeyOf(level) ? now.count : 0;

    public static void Add(ProtectLevel level) => (Statics<Losses>.Now.count, Statics<Losses>.Now.lost) = (Of(level) + 1, KeyOf(level));

    private static (Type Game, int Level) KeyOf(ProtectLevel level) => (level.GetType(), level.levelId);
}
