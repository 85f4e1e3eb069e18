using System.Text;

namespace War.Common;

/// <summary>Where data sets begin.</summary>
public static class CBaseToolsExporter
{
    public static IBaseToolsLib CreateBaseToolsLib() => new CBaseToolsLib();
}

public interface IBaseToolsLib
{
    IResScript2 CreateResScript(uint dwStartID);

    IDataCenterLite CreateDataCenter();
}

/// <summary>A data set: a description, and the tables that it names.</summary>
public interface IDataCenterLite
{
    /// <summary>Why the last call returned false.</summary>
    string GetLastError();

    /// <summary>Reads the description. Tables are read when they are exported, but have to be there.</summary>
    /// <param name="strBinDataDirectory">Where the tables are; "" for beside the description.</param>
    /// <param name="pFileSystem">Null for the files of this computer.</param>
    bool OpenDataSet(string strDataSetFile, string strBinDataDirectory, IExternalFileSystem? pFileSystem);

    /// <summary>Copies a table into a script's table. What came before an error stays there.</summary>
    /// <param name="iFileID">Below 0 for all tables.</param>
    bool ExportDataToLua(ILuaInstance pLuaInstance, int iTablePos, int iFileID);
}

internal sealed class CBaseToolsLib : IBaseToolsLib
{
    // Descriptions and tables may be in GBK.
    static CBaseToolsLib() => Encoding.RegisterProvider(CodePagesEncodingProvider.Instance);

    public IResScript2 CreateResScript(uint dwStartID) => new CResScript2(dwStartID);

    public IDataCenterLite CreateDataCenter() => new CDataCenterLite(this);
}

internal sealed class CDataCenterLite(IBaseToolsLib library) : IDataCenterLite
{
    private readonly CStructElementMgr structs = new();
    private readonly CFileManager files = new();
    private string lastError = "";

    public string GetLastError() => lastError;

    public bool OpenDataSet(string strDataSetFile, string strBinDataDirectory, IExternalFileSystem? pFileSystem) => Try(() =>
    {
        var source = pFileSystem ?? new CDefaultFileSystem();
        var script = library.CreateResScript(0);
        if (!script.LoadResScript(strDataSetFile, source))
            throw new DataSetException(script.GetLastError());

        files.LoadFileList(FindNode(script, "FileInfo"), strBinDataDirectory, source);
        structs.LoadStruct(FindNode(script, "StructDefine"));
    });

    public bool ExportDataToLua(ILuaInstance pLuaInstance, int iTablePos, int iFileID) => Try(() =>
    {
        var exporter = new CExportDataToLua(structs, pLuaInstance, iTablePos);
        if (iFileID >= 0)
            files.GetDataChunk(iFileID).ExportTo(exporter);
        else
            for (var i = 0; i < files.GetFileNums(); i++)
                files.GetDataChunk(i).ExportTo(exporter);
    });

    private static IResObject2 FindNode(IResScript2 script, string name) =>
        script.GetResObjectRoot().GetSubObjectByName(name) ?? throw new DataSetException($"数据集文件损坏, 找不到{name}结点");

    private bool Try(Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error) when (error is DataSetException or FormatException or OverflowException)
        {
            lastError = error.Message;
            return false;
        }
    }
}
