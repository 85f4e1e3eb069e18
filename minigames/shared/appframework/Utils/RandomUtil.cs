using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>Chance that can be repeated: the same start gives the same numbers, also on the game's server.</summary>
public static class RandomUtil
{
    private static State Now => Statics<State>.Now;

    /// <summary>The first must be at least 2, the others 8, 16 and 128.</summary>
    public static void SetStartSeed(uint z1, uint z2, uint z3, uint z4) => (Now.Z1, Now.Z2, Now.Z3, Now.Z4) = (z1, z2, z3, z4);

    public static (uint Z1, uint Z2, uint Z3, uint Z4) GetSeed() => (Now.Z1, Now.Z2, Now.Z3, Now.Z4);

    /// <summary>From 0 to one below the limit; 0 if that is 0.</summary>
    public static int GetRandom(uint ulMax) => ulMax == 0 ? 0 : (int)(lfsr113() % ulMax);

    public static uint lfsr113()
    {
        var now = Now;
        now.Z1 = ((now.Z1 << 18) & 0xFFF80000) ^ (((now.Z1 << 6) ^ now.Z1) >> 13);
        now.Z2 = ((now.Z2 << 2) & 0xFFFFFFE0) ^ (((now.Z2 << 2) ^ now.Z2) >> 27);
        now.Z3 = ((now.Z3 << 7) & 0xFFFFF800) ^ (((now.Z3 << 13) ^ now.Z3) >> 21);
        now.Z4 = ((now.Z4 << 13) & 0xFFF00000) ^ (((now.Z4 << 3) ^ now.Z4) >> 12);
        return now.Z1 ^ now.Z2 ^ now.Z3 ^ now.Z4;
    }

    [OutlivesGame]
    private sealed class State
    {
        public uint Z1 = 5;
        public uint Z2 = 13;
        public uint Z3 = 29;
        public uint Z4 = 137;
    }
}
