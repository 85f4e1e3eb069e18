namespace War.Common;

/// <summary>The table files of a data set, by their numbers.</summary>
internal sealed class CFileManager
{
    private CDataChunk?[] chunks = [];

    public int GetFileNums() => chunks.Length;

    public CDataChunk GetDataChunk(int iFileID) =>
        chunks.ElementAtOrDefault(iFileID) ?? throw new DataSetException($"指定的数据文件不存在, id = {iFileID}");

    public void LoadFileList(IResObject2 pFileInfoNode, string strBinDataDirectory, IExternalFileSystem pFileSystem)
    {
        chunks = new CDataChunk?[pFileInfoNode.GetSubObjectCount()]; // after an error, those that are missing stay so
        for (var i = 0; i < chunks.Length; i++)
        {
            var info = new TDataFileInfo(pFileInfoNode.GetSubObjectByIndex(i)!);
            Check(info);
            var path = strBinDataDirectory == "" ? info.strBinFileName : $"{strBinDataDirectory}/{info.strBinFileName}";
            if (!pFileSystem.IsFileExist(path))
                throw new DataSetException($"加载数据文件发生错误.  FileID:{info.iFileID}   Reason:{path}文件不存在");
            chunks[info.iFileID] = new CDataChunk(info, path, pFileSystem);
        }
    }

    private void Check(TDataFileInfo info)
    {
        if (info.iFileID < 0 || info.iFileID >= chunks.Length)
            throw new DataSetException($"文件ID异常.  iFileID:{info.iFileID}  > {chunks.Length}");
        if (chunks[info.iFileID] != null)
            throw new DataSetException($"存在多个ID相同的数据块.  iFileID:{info.iFileID}");
        if (info.strBinFileName == "")
            throw new DataSetException("bin文件名为NULL");
        if (!FileEd.StaysBelow(info.strBinFileName))
            throw new DataSetException($"bin文件名不在数据目录内  {info.strBinFileName}");
    }
}
