using System.Numerics;

namespace Engine;

/// <summary>
/// Values for a shader, by the names that it gives them: numbers, colours, vectors, arrays of them, and textures.
/// Names that a shader doesn't know do no harm.
/// </summary>
public sealed class ShaderValues
{
    internal const string MainTexture = "_MainTex";

    private readonly Dictionary<string, Vector4> numbers = [];
    private readonly Dictionary<string, Vector4[]> arrays = [];
    private readonly Dictionary<string, ShaderTexture> textures = [];

    public bool IsEmpty => numbers.Count + arrays.Count + textures.Count == 0;

    /// <summary>Names of all values, in no certain order.</summary>
    public IEnumerable<string> Names => [.. numbers.Keys, .. arrays.Keys, .. textures.Keys];

    /// <summary>Counts the changes.</summary>
    internal int Version { get; private set; }

    public bool Has(string name) => numbers.ContainsKey(name) || arrays.ContainsKey(name) || textures.ContainsKey(name);

    public void Set(string name, float number) => Set(name, new Vector4(number, 0, 0, 0));

    public void Set(string name, Color color) => Set(name, new Vector4(color.R, color.G, color.B, color.A));

    public void Set(string name, Vector4 vector)
    {
        numbers[name] = vector;
        Version++;
    }

    public void Set(string name, ReadOnlySpan<Vector4> vectors)
    {
        if (arrays.TryGetValue(name, out var old) && old.Length == vectors.Length)
            vectors.CopyTo(old);
        else
            arrays[name] = vectors.ToArray();
        Version++;
    }

    /// <summary>Sets a matrix, as an array of its four rows.</summary>
    public void Set(string name, in Matrix4x4 matrix) => Set(name, [matrix.X, matrix.Y, matrix.Z, matrix.W]);

    /// <summary>Sets a texture, and leaves its tiling and offset.</summary>
    public void Set(string name, Texture? texture) => Set(name, GetPlacedTexture(name) with { Texture = texture });

    public void Set(string name, ShaderTexture texture)
    {
        textures[name] = texture;
        Version++;
    }

    /// <summary>0 if it was never set; the same goes for the others.</summary>
    public float GetNumber(string name) => GetVector(name).X;

    public Color GetColor(string name)
    {
        var vector = GetVector(name);
        return new Color(vector.X, vector.Y, vector.Z, vector.W);
    }

    public Vector4 GetVector(string name) => numbers.GetValueOrDefault(name);

    public ReadOnlySpan<Vector4> GetVectors(string name) => arrays.GetValueOrDefault(name);

    public Texture? GetTexture(string name) => textures.GetValueOrDefault(name).Texture;

    public ShaderTexture GetPlacedTexture(string name) =>
        textures.TryGetValue(name, out var texture) ? texture : new ShaderTexture(null);

    public void Remove(string name)
    {
        if (numbers.Remove(name) | arrays.Remove(name) | textures.Remove(name))
            Version++;
    }

    public void Clear()
    {
        numbers.Clear();
        arrays.Clear();
        textures.Clear();
        Version++;
    }

    /// <summary>Takes over all values of another set.</summary>
    public void CopyFrom(ShaderValues other)
    {
        foreach (var (name, value) in other.numbers)
            numbers[name] = value;
        foreach (var (name, value) in other.arrays)
            arrays[name] = [.. value];
        foreach (var (name, value) in other.textures)
            textures[name] = value;
        Version++;
    }

    internal bool TryGet(string name, out Vector4 value) => numbers.TryGetValue(name, out value);

    internal bool TryGet(string name, out ShaderTexture value) => textures.TryGetValue(name, out value);
}

/// <summary>A texture, repeated as often as the tiling says, and moved by fractions of itself.</summary>
public record struct ShaderTexture(Texture? Texture)
{
    public Texture? Texture = Texture;
    public Vector2 Tiling = Vector2.One;
    public Vector2 Offset;
}
