namespace War.Common;

/// <summary>The types that fields are made of, by the numbers and names that descriptions know.</summary>
internal enum EN_DATATYPE_ID
{
    en_DATATYPE_INT8,
    en_DATATYPE_INT16,
    en_DATATYPE_INT32,
    en_DATATYPE_INT64,
    en_DATATYPE_UINT8,
    en_DATATYPE_UINT16,
    en_DATATYPE_UINT32,
    en_DATATYPE_UINT64,
    en_DATATYPE_FLOAT,
    en_DATATYPE_DOUBLE,
    en_DATATYPE_DATA,
    en_DATATYPE_STRING,
    en_DATATYPE_MAX,
}

/// <summary>How a record is laid out: field after field, without gaps. Or a base type, which has no fields.</summary>
/// <param name="name">As errors call it.</param>
internal sealed class CStructElement(string name, EN_DATATYPE_ID type = EN_DATATYPE_ID.en_DATATYPE_MAX)
{
    public readonly List<CStructFieldElement> Fields = [];

    public string Name => name;

    public EN_DATATYPE_ID Type => type;

    public bool IsBaseType => type != EN_DATATYPE_ID.en_DATATYPE_MAX;

    /// <summary>The bytes of a record.</summary>
    public long Length => Fields.Sum(static item => item.Length);
}

/// <param name="Count">The length of a fixed array; below 2 for single values.</param>
internal sealed record CStructFieldElement(string Name, CStructElement Type, int Count, bool IsPointer)
{
    private static readonly int[] lengths = [1, 2, 4, 8, 1, 2, 4, 8, 4, 8, 1, 4, 4];

    /// <summary>A pointer to small numbers is a text.</summary>
    public EN_DATATYPE_ID ValueType => Type.Type == EN_DATATYPE_ID.en_DATATYPE_INT8 && IsPointer ? EN_DATATYPE_ID.en_DATATYPE_STRING : Type.Type;

    public bool IsStaticArray => Count > 1;

    public long Length => (long)LengthOf(ValueType) * Math.Max(Count, 1);

    /// <summary>Of texts and arrays of any length, a record only holds the place.</summary>
    public static int LengthOf(EN_DATATYPE_ID type) => lengths[(int)type];
}
