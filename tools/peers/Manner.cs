namespace Peers;

/// <summary>How a resource server answers, if not as it should.</summary>
public sealed record Manner
{
    /// <summary>Milliseconds before it answers.</summary>
    public int LateMs { get; init; }

    /// <summary>In place of 200.</summary>
    public int? Status { get; init; }

    /// <summary>What it sends in place of the file.</summary>
    public byte[]? Lie { get; init; }

    /// <summary>Ends the connection after so many bytes of the file.</summary>
    public int? CutAfter { get; init; }

    /// <summary>Sends nothing more after so many bytes, and keeps the connection.</summary>
    public int? StallAfter { get; init; }

    /// <summary>Sends a thousandth of the file, or at least a byte, and waits so long.</summary>
    public int PauseMs { get; init; }

    /// <summary>Goes on after the file with zeros, without end, and doesn't tell a length.</summary>
    public bool NeverEnds { get; init; }

    public bool IgnoresRanges { get; init; }

    /// <summary>Doesn't tell how long the file is, which ends with the connection.</summary>
    public bool HidesLength { get; init; }

    public bool SendsChunks { get; init; }

    public string Type { get; init; } = "application/octet-stream";
}
