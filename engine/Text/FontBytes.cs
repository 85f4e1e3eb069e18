namespace Engine;

/// <summary>The bytes of a font file, whose numbers begin with their highest byte. Reading beyond them is an error like any other.</summary>
internal readonly struct FontBytes(byte[] bytes)
{
    public int Byte(long at) =>
        at >= 0 && at < bytes.Length ? bytes[at] : throw new InvalidDataException("The font refers to bytes that it doesn't have.");

    public int Short(long at) => (short)UShort(at);

    public int UShort(long at) => (Byte(at) << 8) | Byte(at + 1);

    public long UInt(long at) => ((long)UShort(at) << 16) | (uint)UShort(at + 2);
}
