namespace War.Common;

/// <summary>The stack of a script state, on which an export works. Places count from 1, or from -1 at the top.</summary>
public interface ILuaInstance
{
    int lua_gettop();

    void lua_settop(int iTop);

    void lua_newtable();

    void lua_pop(int iNum);

    /// <summary>Takes a key from the top and pushes what the table has there.</summary>
    void lua_gettable(int iTab);

    /// <summary>Takes a value and, below it, a key from the top, and stores them in the table.</summary>
    void lua_settable(int iTab);

    void lua_pushnumber(int i);

    void lua_pushnumber(double i);

    void lua_pushstring(string s);

    bool lua_isnil(int iPos);

    bool lua_istable(int iPos);
}

/// <summary>
/// Fills a script's table T: T[file][1][index] are an index's entries, T[file][2] the records, each from 1; T[file].iRecordLen
/// is the length that the description tells.
/// </summary>
internal sealed class CExportDataToLua(CStructElementMgr structs, ILuaInstance lua, int iTablePos)
{
    private const int Indexes = 1;
    private const int Records = 2;

    private readonly int target = iTablePos < 0 ? iTablePos + lua.lua_gettop() + 1 : iTablePos;

    public void ExportIndex(TDataFileInfo file, int index, Rows rows)
    {
        if (index >= file.arrIndexStruct.Count)
            throw new DataSetException($"{file.iFileID} 号文件对应的不存在{index}号索引, 请检查数据文件的索引项.  file:{file.strBinFileName}");

        const string error = "__PushIndicesArea失败, 栈顶对象类型不是table";
        var top = lua.lua_gettop();
        try
        {
            PushFile(file.iFileID);
            PushTable(Indexes, error);
            PushOrMake(index);
            Check(error);
            Fill(file, file.arrIndexStruct[index], rows);
        }
        finally
        {
            lua.lua_settop(top);
        }
    }

    public void ExportRecords(TDataFileInfo file, Rows rows)
    {
        var top = lua.lua_gettop();
        try
        {
            PushFile(file.iFileID);
            lua.lua_pushstring("iRecordLen");
            lua.lua_pushnumber(file.dwRecordLen);
            lua.lua_settable(-3);
            PushTable(Records, "__PushDataArea失败, 栈顶对象类型不是table");
            Fill(file, file.strStructName, rows);
        }
        finally
        {
            lua.lua_settop(top);
        }
    }

    private void PushFile(int file)
    {
        lua.lua_pushnumber(file);
        lua.lua_gettable(target);
        if (lua.lua_isnil(-1))
        {
            lua.lua_pop(1);
            Make(target, file);
            Make(lua.lua_gettop(), Indexes);
            lua.lua_pop(1);
            Make(lua.lua_gettop(), Records);
            lua.lua_pop(1);
        }

        Check("创建文件时校验失败, 栈顶对象类型不是table");
    }

    /// <summary>Pushes what the table at the top has there.</summary>
    private void PushTable(int key, string error)
    {
        lua.lua_pushnumber(key);
        lua.lua_gettable(-2);
        Check(error);
    }

    private void PushOrMake(int key)
    {
        lua.lua_pushnumber(key);
        lua.lua_gettable(-2);
        if (!lua.lua_isnil(-1))
            return;

        lua.lua_pop(1);
        Make(lua.lua_gettop(), key);
    }

    /// <summary>Stores an empty table in another, and leaves it at the top.</summary>
    private void Make(int table, int key)
    {
        lua.lua_pushnumber(key);
        lua.lua_newtable();
        lua.lua_settable(table);
        lua.lua_pushnumber(key);
        lua.lua_gettable(table);
    }

    private void Check(string error)
    {
        if (!lua.lua_istable(-1))
            throw new DataSetException(error);
    }

    private void Fill(TDataFileInfo file, string structName, Rows rows)
    {
        var layout = structs.GetStructByName(structName)
            ?? throw new DataSetException($"{file.iFileID} 号文件对应的结构定义{structName}不存在. ");
        var builder = new CLuaRecordBuilder(lua, layout, rows);
        var table = lua.lua_gettop();
        for (var i = 1; i <= rows.Count; i++)
        {
            lua.lua_pushnumber(i);
            builder.PushRecord();
            lua.lua_settable(table);
        }
    }
}
