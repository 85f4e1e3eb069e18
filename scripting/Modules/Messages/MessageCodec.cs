using System.Globalization;
using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// Turns script tables into encoded messages and back. Integers and enum values are integers in scripts, maps are tables by
/// key, and repeated fields are lists. When reading, lists are never missing, and neither are fields with a default.
/// </summary>
internal static class MessageCodec
{
    public const int MostDepth = 100;

    public static void Write(nint L, int table, MessageType type, WireWriter writer, int depth = 0)
    {
        if (depth > MostDepth || lua_checkstack(L, 20) == 0)
            throw new WrongValueException(0, $"{type.Name} is nested too deeply");
        if (lua_type(L, table) != LuaType.Table)
            throw new WrongValueException(0, $"{type.Name} needs a table, got {FromScript.NameOf(L, table)}");

        foreach (var field in type.Fields)
        {
            ToScript.Text(L, field.Name);
            TableAccess.Get(L, table);
            if (lua_type(L, -1) != LuaType.Nil)
                WriteField(L, lua_gettop(L), field, writer, depth);
            Pop(L);
        }
    }

    /// <summary>Pushes the table of a message.</summary>
    public static void Read(nint L, MessageType type, ReadOnlySpan<byte> message, int depth = 0)
    {
        if (depth > MostDepth || lua_checkstack(L, 20) == 0)
            throw new InvalidDataException($"{type.Name} is nested too deeply");

        lua_createtable(L, 0, type.Fields.Count);
        var table = lua_gettop(L);
        foreach (var field in type.Fields)
            SetDefault(L, table, field);

        var reader = new WireReader(message);
        while (!reader.IsAtEnd)
        {
            var (number, wire) = reader.ReadTag();
            if (!type.ByNumber.TryGetValue(number, out var field) || (wire != field.Wire && !(field.IsRepeated && wire == WireType.Bytes)))
            {
                reader.Skip(number, wire);
                continue;
            }

            ToScript.Text(L, field.Name);
            if (field.IsRepeated)
            {
                lua_rawget(L, table);
                ReadItems(L, field, wire, ref reader, depth);
                Pop(L);
            }
            else
            {
                ReadValue(L, field, ref reader, depth);
                lua_rawset(L, table);
            }
        }
    }

    private static void WriteField(nint L, int place, MessageField field, WireWriter writer, int depth)
    {
        if (!field.IsRepeated)
        {
            if (field.HasPresence || !IsZero(L, place))
                WriteTagged(L, place, field, writer, depth);
            return;
        }

        if (field.IsMap)
        {
            WriteMap(L, place, field, writer, depth);
            return;
        }

        var count = TableAccess.Length(L, place);
        var isPacked = field.IsPacked && field.Wire != WireType.Bytes && count > 0;
        if (isPacked)
            writer.WriteTag(field.Number, WireType.Bytes);
        var start = writer.Length;
        for (var i = 1; i <= count; i++)
        {
            lua_pushinteger(L, i);
            TableAccess.Get(L, place);
            if (isPacked)
                WriteValue(L, place + 1, field, writer, depth);
            else
                WriteTagged(L, place + 1, field, writer, depth);
            Pop(L);
        }

        if (isPacked)
            writer.InsertLength(start);
    }

    private static void WriteMap(nint L, int place, MessageField field, WireWriter writer, int depth)
    {
        lua_pushvalue(L, place);
        TableAccess.Call(L, Slot.Keys, 1, 1);
        var keys = place + 1;
        for (var i = 1; i <= (int)lua_rawlen(L, keys); i++)
        {
            lua_rawgeti(L, keys, i);
            lua_pushvalue(L, -1);
            TableAccess.Get(L, place);
            writer.WriteTag(field.Number, WireType.Bytes);
            var start = writer.Length;
            WriteTagged(L, keys + 1, field.Message!.Fields[0], writer, depth);
            WriteTagged(L, keys + 2, field.Message.Fields[1], writer, depth);
            writer.InsertLength(start);
            lua_settop(L, keys);
        }

        Pop(L);
    }

    private static void WriteTagged(nint L, int place, MessageField field, WireWriter writer, int depth)
    {
        writer.WriteTag(field.Number, field.Wire);
        WriteValue(L, place, field, writer, depth);
    }

    private static void WriteValue(nint L, int place, MessageField field, WireWriter writer, int depth)
    {
        try
        {
            switch (field.Kind)
            {
                case FieldKind.Double:
                    writer.WriteFixed64(BitConverter.DoubleToUInt64Bits(FromScript.Double(L, place)));
                    break;
                case FieldKind.Float:
                    writer.WriteFixed32(BitConverter.SingleToUInt32Bits(FromScript.Float(L, place)));
                    break;
                case FieldKind.Fixed64 or FieldKind.SFixed64:
                    writer.WriteFixed64((ulong)FromScript.Long(L, place));
                    break;
                case FieldKind.Fixed32 or FieldKind.SFixed32:
                    writer.WriteFixed32((uint)FromScript.Long(L, place));
                    break;
                case FieldKind.SInt32 or FieldKind.SInt64:
                    var number = FromScript.Long(L, place);
                    writer.WriteVarint((ulong)((number << 1) ^ (number >> 63)));
                    break;
                case FieldKind.Bool:
                    writer.WriteVarint(FromScript.Bool(L, place) ? 1u : 0);
                    break;
                case FieldKind.UInt32:
                    writer.WriteVarint((uint)FromScript.Long(L, place));
                    break;
                case FieldKind.Enum when lua_type(L, place) == LuaType.String:
                    var name = FromScript.Text(L, place)!;
                    writer.WriteVarint(field.Enum!.TryGetValue(name, out var value) ? (ulong)value : throw new WrongValueException(place, $"has no value {name}"));
                    break;
                case FieldKind.String or FieldKind.Bytes:
                    writer.WriteBytes(FromScript.Bytes(L, place));
                    break;
                case FieldKind.Message:
                    var start = writer.Length;
                    Write(L, place, field.Message!, writer, depth + 1);
                    writer.InsertLength(start);
                    break;
                default:
                    writer.WriteVarint((ulong)FromScript.Long(L, place));
                    break;
            }
        }
        catch (WrongValueException error) when (error.Place != 0)
        {
            throw new WrongValueException(0, $"{field.Name}: {error.Message}");
        }
    }

    private static bool IsZero(nint L, int place) => lua_type(L, place) switch
    {
        LuaType.Number => FromScript.Double(L, place) == 0,
        LuaType.Boolean => lua_toboolean(L, place) == 0,
        LuaType.String => lua_rawlen(L, place) == 0,
        _ => false,
    };

    private static void SetDefault(nint L, int table, MessageField field)
    {
        if (field.HasPresence && !field.IsRepeated && field.Default == null)
            return;

        ToScript.Text(L, field.Name);
        if (field.IsRepeated)
            lua_createtable(L, 0, 0);
        else
            PushDefault(L, field);
        lua_rawset(L, table);
    }

    private static void PushDefault(nint L, MessageField field)
    {
        switch (field.Kind)
        {
            case FieldKind.String or FieldKind.Bytes:
                ToScript.Text(L, field.Default ?? "");
                break;
            case FieldKind.Bool:
                ToScript.Bool(L, field.Default == "true");
                break;
            case FieldKind.Double or FieldKind.Float:
                ToScript.Double(L, double.TryParse(field.Default, CultureInfo.InvariantCulture, out var number) ? number : 0);
                break;
            case FieldKind.Enum:
                ToScript.Long(L, field.Enum!.GetValueOrDefault(field.Default ?? "", field.Enum!.Values.FirstOrDefault()));
                break;
            case FieldKind.Message:
                lua_pushnil(L);
                break;
            default:
                ToScript.Long(L, long.TryParse(field.Default, out var integer) ? integer : 0);
                break;
        }
    }

    /// <summary>Adds to the list or map at the top.</summary>
    private static void ReadItems(nint L, MessageField field, WireType wire, ref WireReader reader, int depth)
    {
        var list = lua_gettop(L);
        if (field.IsMap)
        {
            Read(L, field.Message!, reader.ReadBytes(), depth + 1);
            ToScript.Text(L, "key");
            lua_rawget(L, list + 1);
            ToScript.Text(L, "value");
            lua_rawget(L, list + 1);
            TableAccess.Set(L, list);
            Pop(L);
            return;
        }

        if (wire == field.Wire)
        {
            ReadValue(L, field, ref reader, depth);
            lua_rawseti(L, list, (long)lua_rawlen(L, list) + 1);
            return;
        }

        var packed = new WireReader(reader.ReadBytes());
        while (!packed.IsAtEnd)
        {
            ReadValue(L, field, ref packed, depth);
            lua_rawseti(L, list, (long)lua_rawlen(L, list) + 1);
        }
    }

    private static void ReadValue(nint L, MessageField field, ref WireReader reader, int depth)
    {
        switch (field.Kind)
        {
            case FieldKind.Double:
                ToScript.Double(L, BitConverter.UInt64BitsToDouble(reader.ReadFixed64()));
                break;
            case FieldKind.Float:
                ToScript.Double(L, BitConverter.UInt32BitsToSingle(reader.ReadFixed32()));
                break;
            case FieldKind.Fixed64 or FieldKind.SFixed64:
                ToScript.ULong(L, reader.ReadFixed64());
                break;
            case FieldKind.Fixed32:
                ToScript.Long(L, reader.ReadFixed32());
                break;
            case FieldKind.SFixed32:
                ToScript.Long(L, (int)reader.ReadFixed32());
                break;
            case FieldKind.SInt32 or FieldKind.SInt64:
                var folded = reader.ReadVarint();
                ToScript.Long(L, (long)(folded >> 1) ^ -(long)(folded & 1));
                break;
            case FieldKind.Bool:
                ToScript.Bool(L, reader.ReadVarint() != 0);
                break;
            case FieldKind.UInt32:
                ToScript.Long(L, (uint)reader.ReadVarint());
                break;
            case FieldKind.Int32 or FieldKind.Enum:
                ToScript.Long(L, (int)reader.ReadVarint());
                break;
            case FieldKind.String or FieldKind.Bytes:
                ToScript.Bytes(L, reader.ReadBytes());
                break;
            case FieldKind.Message:
                Read(L, field.Message!, reader.ReadBytes(), depth + 1);
                break;
            default:
                ToScript.ULong(L, reader.ReadVarint());
                break;
        }
    }
}
