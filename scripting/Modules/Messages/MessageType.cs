namespace Scripting;

/// <summary>The numbers are those of descriptors.</summary>
internal enum FieldKind
{
    Double = 1,
    Float = 2,
    Int64 = 3,
    UInt64 = 4,
    Int32 = 5,
    Fixed64 = 6,
    Fixed32 = 7,
    Bool = 8,
    String = 9,
    Message = 11,
    Bytes = 12,
    UInt32 = 13,
    Enum = 14,
    SFixed32 = 15,
    SFixed64 = 16,
    SInt32 = 17,
    SInt64 = 18,
}

internal enum WireType
{
    Varint = 0,
    Fixed64 = 1,
    Bytes = 2,
    StartGroup = 3,
    EndGroup = 4,
    Fixed32 = 5,
}

/// <summary>The fields of a message, by which it is written and read.</summary>
internal sealed class MessageType(string name)
{
    public string Name => name;

    public List<MessageField> Fields { get; } = [];

    public Dictionary<int, MessageField> ByNumber { get; } = [];

    /// <summary>True for the pairs of a map.</summary>
    public bool IsMapEntry { get; set; }

    public void Add(MessageField field)
    {
        Fields.Add(field);
        ByNumber[field.Number] = field;
    }
}

internal sealed class MessageField
{
    public required string Name { get; init; }

    public required int Number { get; init; }

    /// <summary>0 until it is known whether a named type is a message or an enum.</summary>
    public FieldKind Kind { get; set; }

    public string TypeName { get; init; } = "";

    /// <summary>Whether somebody has been told that the named type isn't there.</summary>
    public bool IsMissed { get; set; }

    public bool IsRepeated { get; init; }

    /// <summary>Whether its numbers are written together.</summary>
    public bool IsPacked { get; init; }

    /// <summary>Whether a missing one is known to be missing. Others have the default when missing.</summary>
    public bool HasPresence { get; init; }

    public string? Default { get; init; }

    public MessageType? Message { get; set; }

    public Dictionary<string, int>? Enum { get; set; }

    public bool IsMap => Message is { IsMapEntry: true };

    public WireType Wire => Kind switch
    {
        FieldKind.Double or FieldKind.Fixed64 or FieldKind.SFixed64 => WireType.Fixed64,
        FieldKind.Float or FieldKind.Fixed32 or FieldKind.SFixed32 => WireType.Fixed32,
        FieldKind.String or FieldKind.Bytes or FieldKind.Message => WireType.Bytes,
        _ => WireType.Varint,
    };
}
