namespace Pack.Solids;

/// <summary>A colour as vertices hold it.</summary>
internal readonly record struct Rgba(byte R, byte G, byte B, byte A = 255)
{
    /// <summary>Reads "#rrggbb".</summary>
    public static Rgba Parse(string hex)
    {
        var bytes = Convert.FromHexString(hex.AsSpan(1));
        return new Rgba(bytes[0], bytes[1], bytes[2]);
    }
}
