namespace War.Common;

/// <summary>All types by name: the base types, arrays of any length, and what a description defines.</summary>
internal sealed class CStructElementMgr
{
    private static readonly string[] baseNames = ["int8", "int16", "int32", "int64", "uint8", "uint16", "uint32", "uint64", "float", "double", "data", "string"];
    private static readonly string[] shownNames = ["sbyte", "short", "int", "long", "byte", "ushort", "uint", "ulong", "float", "double", "byte []", "string"];

    private readonly Dictionary<string, CStructElement> types = [];

    public CStructElementMgr()
    {
        for (var i = 0; i < baseNames.Length; i++)
            types.Add(baseNames[i], new CStructElement(shownNames[i], (EN_DATATYPE_ID)i));
        foreach (var item in baseNames[..10])
            AddArray($"T{char.ToUpperInvariant(item[0])}{item[1..]}Array", types[item]);
    }

    public CStructElement? GetStructByName(string strStructName) => types.GetValueOrDefault(strStructName);

    public void LoadStruct(IResObject2 pStructInfoNode)
    {
        for (var i = 0; pStructInfoNode.GetSubObjectByIndex(i) is { } described; i++)
        {
            var name = described.GetObjectName();
            if (types.ContainsKey(name))
                throw new DataSetException($"{name}  定义已经存在");

            // Known only when it is complete, so that none contains itself.
            var made = new CStructElement(name);
            for (var k = 0; described.GetSubObjectByIndex(k) is { } field; k++)
                AddField(made, field, k);
            types.Add(name, made);
        }
    }

    private void AddArray(string name, CStructElement item)
    {
        var array = new CStructElement(name);
        array.Fields.Add(new CStructFieldElement("count", types["int32"], 0, IsPointer: false));
        array.Fields.Add(new CStructFieldElement("data", item, 0, IsPointer: true));
        types.Add(name, array);
    }

    private void AddField(CStructElement owner, IResObject2 described, int place)
    {
        var name = described.GetPropertyString("NAME", "");
        if (name == "")
            throw new DataSetException($"{owner.Name} 结构中, 第{place}个字段的名称为空");

        var typeName = described.GetPropertyString("FIELD_TYPE", "");
        var type = GetStructByName(typeName) ?? throw new DataSetException($"{owner.Name}.{name} 数据类型异常,  Type:{typeName}  ");
        if (owner.Fields.Exists(field => field.Name == name))
            throw new DataSetException($"{owner.Name}.{name} ({typeName})无法添加到结构定义中, 请联系开发人员查证.");

        owner.Fields.Add(new CStructFieldElement(name, type, described.GetPropertyInt("FIELD_COUNT", 1), described.GetPropertyInt("IS_POINTER", 0) != 0));
    }
}
