using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>
/// Values for a shader, by the names that it gives them: numbers, colours, vectors, arrays of them, and textures.
/// Names that a shader doesn't know do no harm.
/// </summary>
public sealed class ShaderValues
{
    internal const string MainTexture = "_MainTex";

    private readonly List<Entry> entries = []; // so few that searching is quick

    public bool IsEmpty => entries.Count == 0;

    public IEnumerable<string> Names => entries.Select(static entry => entry.Name);

    public bool Has(string name) => IndexOf(name) >= 0;

    public void Set(string name, float number) => Set(name, new Vector4(number, 0, 0, 0));

    public void Set(string name, Color color) => Set(name, new Vector4(color.R, color.G, color.B, color.A));

    public void Set(string name, Vector4 vector) => Put(new Entry(name, vector));

    public void Set(string name, ReadOnlySpan<Vector4> vectors)
    {
        var old = GetVectors(name);
        if (old.Length == vectors.Length)
            vectors.CopyTo(Find(name).Vectors);
        else
            Put(new Entry(name, default, vectors.ToArray()));
    }

    /// <summary>Sets a matrix, as an array of its four rows.</summary>
    public void Set(string name, in Matrix4x4 matrix) => Set(name, [matrix.X, matrix.Y, matrix.Z, matrix.W]);

    /// <summary>Sets a texture, and leaves its tiling and offset.</summary>
    public void Set(string name, Texture? texture) => Set(name, GetPlacedTexture(name) with { Texture = texture });

    /// <summary>Sets a texture with its tiling and offset, for which it has to repeat itself.</summary>
    public void Set(string name, ShaderTexture texture)
    {
        if (texture.Texture != null && texture != new ShaderTexture(texture.Texture))
            texture.Texture.RepeatUnlessTold();
        Put(new Entry(name, default, null, texture));
    }

    /// <summary>0 if it was never set; the same goes for the others.</summary>
    public float GetNumber(string name) => GetVector(name).X;

    public Color GetColor(string name)
    {
        var vector = GetVector(name);
        return new Color(vector.X, vector.Y, vector.Z, vector.W);
    }

    public Vector4 GetVector(string name) => Find(name).Number;

    public ReadOnlySpan<Vector4> GetVectors(string name) => Find(name).Vectors;

    public Texture? GetTexture(string name) => GetPlacedTexture(name).Texture;

    public ShaderTexture GetPlacedTexture(string name) => Find(name).Texture ?? new ShaderTexture(null);

    public void Remove(string name)
    {
        if (IndexOf(name) is var index and >= 0)
            entries.RemoveAt(index);
    }

    public void Clear() => entries.Clear();

    /// <summary>Whether another set has the same value under a name, or lacks it as well.</summary>
    public bool HasSame(string name, ShaderValues other)
    {
        var (mine, its) = (Find(name), other.Find(name));
        return Has(name) == other.Has(name) && mine.Number == its.Number && mine.Texture == its.Texture && GetVectors(name).SequenceEqual(other.GetVectors(name));
    }

    /// <summary>Takes over all values of another set.</summary>
    public void CopyFrom(ShaderValues other)
    {
        foreach (var entry in other.entries)
            Put(entry with { Vectors = entry.Vectors?.ToArray() });
    }

    internal bool TryGet(string name, out Vector4 value)
    {
        var index = IndexOf(name);
        value = index >= 0 ? entries[index].Number : default;
        return index >= 0;
    }

    private int IndexOf(string name)
    {
        for (var i = 0; i < entries.Count; i++)
            if (entries[i].Name == name)
                return i;
        return -1;
    }

    private Entry Find(string name) => IndexOf(name) is var index and >= 0 ? entries[index] : default;

    private void Put(in Entry entry)
    {
        var index = IndexOf(entry.Name);
        if (index >= 0)
            CollectionsMarshal.AsSpan(entries)[index] = entry;
        else
            entries.Add(entry);
    }

    private readonly record struct Entry(string Name, Vector4 Number, Vector4[]? Vectors = null, ShaderTexture? Texture = null);
}

/// <summary>A texture, repeated as often as the tiling says, and moved by fractions of itself.</summary>
public record struct ShaderTexture(Texture? Texture)
{
    public Texture? Texture = Texture;
    public Vector2 Tiling = Vector2.One;
    public Vector2 Offset;
}
