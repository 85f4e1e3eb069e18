namespace War.Common;

/// <summary>
/// Random numbers that servers draw as well, so every bit of them is fixed. The whole state can be kept and set again.
/// One thread at a time may draw.
/// </summary>
public class RandomCore
{
    public uint x;
    public uint y;
    public uint z;
    public uint w;

    private const uint Spread = 1812433253;
    private const uint FloatBits = 0x7FFFFF;

    /// <summary>One bit more than 1 / 2^23, so that the largest number comes to exactly 1.</summary>
    private static readonly float floatUnit = BitConverter.UInt32BitsToSingle(0x34000001);

    public RandomCore(uint seed) => SetSeed(seed);

    public State state
    {
        get => new() { x = x, y = y, z = z, w = w };
        set => (x, y, z, w) = (value.x, value.y, value.z, value.w);
    }

    /// <summary>From 0 to 1, both included, by the lower bits of a number.</summary>
    public static float GetFloatFromInt(uint value) => (value & FloatBits) * floatUnit;

    public static byte GetByteFromInt(uint value) => (byte)(value >> 15);

    public void SetSeed(uint seed)
    {
        x = seed;
        y = (x * Spread) + 1;
        z = (y * Spread) + 1;
        w = (z * Spread) + 1;
    }

    /// <summary>The seed itself only until the first number is drawn.</summary>
    public uint GetSeed() => x;

    public uint Get()
    {
        var mixed = x ^ (x << 11);
        mixed ^= mixed >> 8;
        (x, y, z, w) = (y, z, w, mixed ^ w ^ (w >> 19));
        return w;
    }

    public float GetFloat() => GetFloatFromInt(Get());

    /// <summary>From -1 to 1.</summary>
    public float GetSignedFloat()
    {
        var number = GetFloat();
        return number + number - 1;
    }

    public struct State
    {
        public uint x;
        public uint y;
        public uint z;
        public uint w;
    }
}
