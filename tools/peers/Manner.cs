namespace Peers;

/// <summary>What a resource server can send without end.</summary>
public enum Endless
{
    Nothing,

    /// <summary>Zeros after the file, whose length it doesn't tell.</summary>
    Body,

    /// <summary>Lines of the answer's head.</summary>
    Head,

    /// <summary>Lines after a file in chunks.</summary>
    Trailer,

    /// <summary>Answers that only say that another one follows.</summary>
    Continues,

    /// <summary>Other addresses for the file.</summary>
    Redirects,
}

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

    /// <summary>Sends a piece of the file and waits so long.</summary>
    public int PauseMs { get; init; }

    /// <summary>The bytes of such a piece; a thousandth of the file if it isn't told.</summary>
    public int? Piece { get; init; }

    /// <summary>What it goes on with for ever.</summary>
    public Endless Endless { get; init; }

    public bool IgnoresRanges { get; init; }

    /// <summary>Doesn't tell how long the file is, which ends with the connection.</summary>
    public bool HidesLength { get; init; }

    public bool SendsChunks { get; init; }

    public string Type { get; init; } = "application/octet-stream";
}
