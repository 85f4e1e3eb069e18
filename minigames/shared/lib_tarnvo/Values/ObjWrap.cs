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

    public void SetObj(object? value) => obj = (T?)value;
}

public record struct Vector2Int(int x, int y);

public record struct Vector3Int(int x, int y, int z);

/// <summary>A colour in bytes.</summary>
public record struct Color32(byte r, byte g, byte b, byte a)
{
    public readonly Color ToColor() => new(r / 255f, g / 255f, b / 255f, a / 255f);
}
