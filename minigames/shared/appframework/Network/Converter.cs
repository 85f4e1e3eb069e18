using System.Buffers.Binary;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Network.RPC;

/// <summary>The order of a number's bytes: between this machine's own and the one that messages have.</summary>
public static class Converter
{
    public static short GetBigEndian(short value) => BitConverter.IsLittleEndian ? BinaryPrimitives.ReverseEndianness(value) : value;

    public static int GetBigEndian(int value) => BitConverter.IsLittleEndian ? BinaryPrimitives.ReverseEndianness(value) : value;

    public static long GetBigEndian(long value) => BitConverter.IsLittleEndian ? BinaryPrimitives.ReverseEndianness(value) : value;

    public static float GetBigEndian(float value) => BitConverter.Int32BitsToSingle(GetBigEndian(BitConverter.SingleToInt32Bits(value)));

    public static short GetLittleEndian(short value) => BitConverter.IsLittleEndian ? value : BinaryPrimitives.ReverseEndianness(value);

    public static int GetLittleEndian(int value) => BitConverter.IsLittleEndian ? value : BinaryPrimitives.ReverseEndianness(value);

    public static long GetLittleEndian(long value) => BitConverter.IsLittleEndian ? value : BinaryPrimitives.ReverseEndianness(value);

    public static float GetLittleEndian(float value) => BitConverter.Int32BitsToSingle(GetLittleEndian(BitConverter.SingleToInt32Bits(value)));
}
