namespace Vesk.MiniGameBase;

/// <summary>A dictionary with the values of an enumeration as keys. It counts as true where there is one.</summary>
public class EnumDictionary<TKey, TValue> : Dictionary<TKey, TValue> where TKey : struct, Enum
{
    public static implicit operator bool(EnumDictionary<TKey, TValue>? dictionary) => dictionary != null;
}
