/// <summary>What a member is called where people edit it.</summary>
[AttributeUsage(AttributeTargets.All)]
public sealed class EnumLabelAttribute(string label, params int[] order) : Attribute
{
    public string label = label;
    public int[] order = order;
}
