namespace BraskG;

/// <summary>What a field is called where people edit it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class BraskFieldAttribute(string label) : Attribute
{
    public string label { get; } = label;
}

/// <summary>What the value of an enumeration is called there, and in which order values are offered.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumNameAttribute(string label, params int[] order) : Attribute
{
    public string name { get; } = label;

    public int[] order { get; } = order;
}
