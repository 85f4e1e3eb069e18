using System.Globalization;
using Engine;

namespace lib_Tarnvo;

/// <summary>A box for any value: its JSON form, and what scripts get where the same box is used again and again.</summary>
public interface IObjWrap
{
    object? GetObj();

    void SetObj(object? value);
}

/// <inheritdoc cref="IObjWrap"/>
public sealed class ObjWrap<T> : IObjWrap
{
    public T? obj;

    public object? GetObj() => obj;

    /// <param name="value">Numbers may be those of scripts, which know no others than long and double.</param>
    public void SetObj(object? value) =>
        obj = (T?)(value is long or double && default(T) is int or long or float or double ? Convert.ChangeType(value, typeof(T), CultureInfo.InvariantCulture) : value);
}

public record struct Vector2Int(int x, int y)
{
    public static Vector2Int operator +(Vector2Int a, Vector2Int b) => new(a.x + b.x, a.y + b.y);

    public static Vector2Int operator -(Vector2Int a, Vector2Int b) => new(a.x - b.x, a.y - b.y);

    public static Vector2Int operator *(Vector2Int a, int factor) => new(a.x * factor, a.y * factor);
}

public record struct Vector3Int(int x, int y, int z)
{
    public static Vector3Int operator +(Vector3Int a, Vector3Int b) => new(a.x + b.x, a.y + b.y, a.z + b.z);

    public static Vector3Int operator -(Vector3Int a, Vector3Int b) => new(a.x - b.x, a.y - b.y, a.z - b.z);

    public static Vector3Int operator *(Vector3Int a, int factor) => new(a.x * factor, a.y * factor, a.z * factor);
}

/// <summary>A colour in bytes.</summary>
public record struct Color32(byte r, byte g, byte b, byte a)
{
    public readonly Color ToColor() => new(r / 255f, g / 255f, b / 255f, a / 255f);
}
