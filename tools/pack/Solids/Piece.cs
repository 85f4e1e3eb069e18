using System.Numerics;
using System.Text.Json.Serialization;

namespace Pack.Solids;

/// <summary>One entry of a solid's file: a shape, a group or another solid, with its place and its look.</summary>
internal sealed record Piece
{
    // What it is: one of these.
    public float[]? Box { get; init; }
    public float[]? Cylinder { get; init; }
    public float[]? Cone { get; init; }
    public float[]? Sphere { get; init; }
    public float[]? Capsule { get; init; }
    public float[]? Torus { get; init; }
    public Drawing? Lathe { get; init; }
    public Drawing? Extrude { get; init; }
    public Drawing? Tube { get; init; }
    public float[]? Grid { get; init; }
    public string? Use { get; init; }
    public Piece[]? Pieces { get; init; }

    // How the shape is made.
    public float? Bevel { get; init; }
    public float Round { get; init; }
    public float Depth { get; init; } = 0.1f;
    public float[] Radius { get; init; } = [0.05f];
    public float Fit { get; init; }
    public int Sides { get; init; }
    public float[]? Taper { get; init; }

    // Where it stands.
    public Vector3 At { get; init; }
    public Vector3 Turn { get; init; }
    public float[] Scale { get; init; } = [1];
    public string Mirror { get; init; } = "";
    public Repeat? Repeat { get; init; }

    // How it looks.
    public string? Color { get; init; }
    public float Alpha { get; init; } = 1;
    public bool Flat { get; init; }
    public bool Line { get; init; } = true;

    /// <summary>Names it as a rigid part that moves about its own place.</summary>
    public string? Part { get; init; }

    /// <summary>How a part is turned at rest, in degrees. Its shapes are drawn as if it weren't.</summary>
    public Vector3 Rest { get; init; }

    /// <summary>Turns parts of the solid that it uses, by name.</summary>
    public Dictionary<string, Vector3> Pose { get; init; } = [];

    /// <summary>What colour names mean in it, and in the solids that it uses.</summary>
    public Dictionary<string, string> Colors { get; init; } = [];
}

/// <summary>Copies in a row or round the origin, each moved on from the one before.</summary>
internal sealed record Repeat(int Count, Vector3 At = default, Vector3 Turn = default);

/// <summary>A solid's file.</summary>
internal sealed record SolidFile
{
    public string? About { get; init; }

    /// <summary>Colour names of its own, with their usual meaning.</summary>
    public Dictionary<string, string> Colors { get; init; } = [];

    /// <summary>The movements of its parts, which its template can play by name.</summary>
    public string[] Clips { get; init; } = [];

    [JsonRequired]
    public Piece[] Pieces { get; init; } = [];
}
