using static War.Common.EN_DATATYPE_ID;

namespace War.Common;

/// <summary>Makes a script's table of each record. Arrays in it count from 0.</summary>
internal sealed class CLuaRecordBuilder
{
    private readonly ILuaInstance lua;
    private readonly CStreamReader area;
    private readonly SharedData texts;
    private readonly Step[] steps;

    public CLuaRecordBuilder(ILuaInstance lua, CStructElement layout, Rows rows)
    {
        (this.lua, area, texts) = (lua, rows.Area, rows.Texts);
        steps = [.. layout.Fields.Select(StepFor)];

        // Also keeps a damaged file from promising records without end.
        if (rows.Count > 0 && (rows.Length != layout.Length || rows.Length == 0))
            throw new DataSetException($"{layout.Name} 记录长度异常  {rows.Length} != {layout.Length}");
    }

    private enum Form
    {
        Value,
        StaticArray,
        DynamicArray,
    }

    public void PushRecord()
    {
        lua.lua_newtable();
        var record = lua.lua_gettop();
        foreach (var step in steps)
        {
            lua.lua_pushstring(step.Name);
            Push(step);
            lua.lua_settable(record);
        }
    }

    private static Step StepFor(CStructFieldElement field)
    {
        var type = field.ValueType;
        if (field.IsStaticArray)
            return type is not (en_DATATYPE_DATA or en_DATATYPE_MAX)
                ? new Step(field.Name, Form.StaticArray, type, field.Count)
                : throw new DataSetException($"__SelectMethod 类型发生未预期情况. 发现非基础类型的静态数组 pFieldType={field.Type.Name}");
        if (field.Type.IsBaseType && type != en_DATATYPE_DATA)
            return new Step(field.Name, Form.Value, type);

        // The pointer of "data" tells that there are many; small numbers stay numbers here.
        var items = field.Type.IsBaseType ? field.Type : field.Type.Fields.Find(static inner => inner.Name == "data")?.Type;
        return items?.Type switch
        {
            null => throw new DataSetException($"__SelectMethod 类型发生未预期情况. 预期的动态数组类型不带data字段.  pFieldType={field.Type.Name}"),
            en_DATATYPE_DATA or en_DATATYPE_MAX => throw new DataSetException($"__SelectMethod 类型发生未预期情况. 发现非基础类型的动态数组 pFieldType={field.Type.Name}"),
            en_DATATYPE_STRING => throw new DataSetException("动态不支持字符串类型"),
            var item => new Step(field.Name, Form.DynamicArray, item.Value),
        };
    }

    private void Push(Step step)
    {
        switch (step.Form)
        {
            case Form.Value:
                PushValue(step.Type, area);
                break;
            case Form.StaticArray:
                PushItems(step.Type, area, step.Count);
                break;
            case Form.DynamicArray:
                var items = texts.FindArray(area.ReadUINT32(), CStructFieldElement.LengthOf(step.Type), out var count);
                lua.lua_newtable();
                lua.lua_pushstring("count");
                lua.lua_pushnumber(count);
                lua.lua_settable(-3);
                lua.lua_pushstring("data");
                PushItems(step.Type, items, count);
                lua.lua_settable(-3);
                break;
        }
    }

    private void PushItems(EN_DATATYPE_ID type, CStreamReader from, int count)
    {
        lua.lua_newtable();
        for (var i = 0; i < count; i++)
        {
            lua.lua_pushnumber(i);
            PushValue(type, from);
            lua.lua_settable(-3);
        }
    }

    private void PushValue(EN_DATATYPE_ID type, CStreamReader from)
    {
        if (type == en_DATATYPE_STRING)
            lua.lua_pushstring(texts.ReadSTRING(from.ReadUINT32()));
        else
            lua.lua_pushnumber(ReadNumber(type, from));
    }

    private static double ReadNumber(EN_DATATYPE_ID type, CStreamReader from) => type switch
    {
        en_DATATYPE_INT8 => (sbyte)from.ReadUINT8(),
        en_DATATYPE_INT16 => (short)from.ReadUINT16(),
        en_DATATYPE_INT32 => (int)from.ReadUINT32(),
        en_DATATYPE_INT64 => (long)from.ReadUINT64(),
        en_DATATYPE_UINT8 => from.ReadUINT8(),
        en_DATATYPE_UINT16 => from.ReadUINT16(),
        en_DATATYPE_UINT32 => from.ReadUINT32(),
        en_DATATYPE_UINT64 => from.ReadUINT64(),
        en_DATATYPE_FLOAT => BitConverter.UInt32BitsToSingle(from.ReadUINT32()),
        en_DATATYPE_DOUBLE => BitConverter.UInt64BitsToDouble(from.ReadUINT64()),
        _ => throw new InvalidOperationException($"{type} is no number."),
    };

    private readonly record struct Step(string Name, Form Form, EN_DATATYPE_ID Type, int Count = 1);
}
