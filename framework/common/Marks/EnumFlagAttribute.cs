namespace War.Common;

/// <summary>Marks a field whose enum values can be combined, for those who write templates.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class EnumFlagAttribute : Attribute;
