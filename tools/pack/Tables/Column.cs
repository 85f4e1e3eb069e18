using System.Globalization;
using System.Text.RegularExpressions;

namespace Pack.Tables;

/// <summary>A column of a table, as its head names it: "name", "size:float", "corners:int16[4]", "prizes:int32[]".</summary>
/// <param name="Count">How many values each cell has.</param>
/// <param name="IsList">Whether cells may have any number of values.</param>
internal sealed partial record Column(string Name, string Type, int Count, bool IsList)
{
    private static readonly Dictionary<string, int> lengths = new()
    {
        ["int8"] = 1, ["int16"] = 2, ["int32"] = 4, ["int64"] = 8, ["uint8"] = 1, ["uint16"] = 2, ["uint32"] = 4, ["uint64"] = 8,
        ["float"] = 4, ["double"] = 8, ["string"] = 4,
    };

    /// <summary>The bytes in a record, which holds only the place of a text or list.</summary>
    public int Length => IsList ? 4 : lengths[Type] * Count;

    /// <summary>The client's name for the type.</summary>
    public string FieldType => IsList ? $"T{char.ToUpperInvariant(Type[0])}{Type[1..]}Array" : Type;

    /// <exception cref="FormatException">There is no such type.</exception>
    public static Column Parse(string head)
    {
        var parts = Form().Match(head);
        var type = parts.Groups["type"] is { Success: true, Value: var told } ? told : "string";
        var isList = parts.Groups["list"].Value == "[]";
        if (!parts.Success || !lengths.ContainsKey(type) || (isList && type == "string"))
            throw new FormatException($"\"{head}\" is no column; it would be \"name\" or \"name:type\", where the type is {string.Join(", ", lengths.Keys)}, with [4] for four, or but for string with [] for any number");

        var count = parts.Groups["count"] is { Success: true, Value: var number } ? int.Parse(number, CultureInfo.InvariantCulture) : 1;
        return new Column(parts.Groups["name"].Value, type, count, isList);
    }

    public override string ToString() => Type + (IsList ? "[]" : Count > 1 ? $"[{Count}]" : "");

    [GeneratedRegex(@"^(?<name>[^:]+)(:(?<type>\w+)(?<list>\[(?<count>[1-9]\d{0,3})?\])?)?$")]
    private static partial Regex Form();
}
