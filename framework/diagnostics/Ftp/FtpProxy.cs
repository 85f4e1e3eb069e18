using Engine;
using FluentFTP;

namespace War.Base;

/// <summary>
/// Works in one folder of an FTP server, one connection for each call, and waits for it. A failure goes to the error sink
/// and comes back as false, 0 or null.
/// </summary>
public class FtpProxy
{
    private readonly string ftpServerIP;
    private readonly string ftpUserID;
    private readonly string ftpPassword;
    private string ftpRemotePath;

    public FtpProxy(string FtpServerIP, string FtpRemotePath, string FtpUserID, string FtpPassword)
    {
        ftpServerIP = FtpServerIP;
        ftpRemotePath = FtpRemotePath;
        ftpUserID = FtpUserID;
        ftpPassword = FtpPassword;
        ftpURI = $"{(FtpServerIP.StartsWith("ftp") ? "" : "ftp://")}{FtpServerIP}/{(FtpRemotePath != "" ? FtpRemotePath + "/" : "")}";
    }

    /// <summary>The folder, with a slash at its end.</summary>
    public string ftpURI { get; protected set; }

    public bool Upload(string filename) => Try("Upload Error --> ", () =>
    {
        using var file = new FileStream(filename, FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        using var server = Connect(Path.GetFileName(filename));
        server.Store(file);
    });

    public bool Upload(string filename, byte[] buff) => Try("Upload Error --> ", () =>
    {
        using var server = Connect(filename);
        server.Store(new MemoryStream(buff));
    });

    /// <summary>Fetches a file of the folder. The local one is replaced when all of it is there, and only then.</summary>
    public virtual bool Download(string filePath, string fileName)
    {
        try
        {
            Fetch(filePath, fileName);
            return true;
        }
        catch (Exception error)
        {
            StringEx.PrintThread(this, "ftp Download", FtpSession.WithoutLogin(ftpURI) + fileName, error);
            Report("Download Error --> " + error.Message);
            return false;
        }
    }

    public bool Delete(string fileName) => Try("Delete Error --> ", "  文件名:" + fileName, () =>
    {
        using var server = Connect(fileName);
        server.DeleteFile(server.Path);
    });

    /// <summary>The folder's entries as the server writes them, or null.</summary>
    public string[]? GetFilesDetailList() => List()?.Select(static entry => entry.Input).ToArray();

    /// <summary>The names in the folder, or null.</summary>
    /// <param name="mask">As in "ab*": only what begins with the part before the star.</param>
    public string[]? GetFileList(string mask)
    {
        string[]? names = null;
        Try("GetFileList Error --> ", () =>
        {
            using var server = Connect();
            names = server.GetNameListing(server.Path).Select(static name => name.Split('/')[^1]).ToArray();
        });
        var start = mask.Trim() is "" or "*.*" ? "" : mask.Split('*')[0];
        return names?.Where(name => name.StartsWith(start, StringComparison.Ordinal)).ToArray();
    }

    /// <summary>The names of the folders in it, and an empty one behind them.</summary>
    public string[] GetDirectoryList()
    {
        var entries = List() ?? throw new IOException($"{FtpSession.WithoutLogin(ftpURI)} can't be listed.");
        return [.. entries.Where(static entry => entry.Type == FtpObjectType.Directory).Select(static entry => entry.Name), ""];
    }

    public bool DirectoryExist(string RemoteDirectoryName) => GetDirectoryList().Contains(RemoteDirectoryName.Trim());

    public bool FileExist(string RemoteFileName)
    {
        var names = GetFileList("*.*") ?? throw new IOException($"{FtpSession.WithoutLogin(ftpURI)} can't be listed.");
        return names.Contains(RemoteFileName.Trim());
    }

    public bool MakeDir(string dirName) => Try("MakeDir Error --> ", () =>
    {
        using var server = Connect(dirName);
        server.CreateDirectory(server.Path, force: false);
    });

    /// <summary>In bytes; 0 if there is no such file.</summary>
    public long GetFileSize(string filename)
    {
        var size = 0L;
        Try("GetFileSize Error --> ", () =>
        {
            using var server = Connect(filename);
            size = server.GetFileSize(server.Path, 0);
        });
        return size;
    }

    public bool ReName(string currentFilename, string newFilename) => Try("ReName Error --> ", () =>
    {
        using var server = Connect(currentFilename);
        server.Rename(server.Path, FtpSession.PathOf(ftpURI + newFilename));
    });

    public bool MovieFile(string currentFilename, string newDirectory) => ReName(currentFilename, newDirectory);

    /// <summary>Goes into a folder: one of the server's or, if it isn't the root, one below the present.</summary>
    public void GotoDirectory(string DirectoryName, bool IsRoot)
    {
        ftpRemotePath = IsRoot || ftpRemotePath == "" ? DirectoryName : $"{ftpRemotePath}/{DirectoryName}";
        ftpURI = $"ftp://{ftpServerIP.Replace("ftp://", "")}/{ftpRemotePath}/";
    }

    protected virtual void Report(string message) => Insert_Standard_ErrorLog.Insert("FtpWeb", message);

    protected void Fetch(string filePath, string fileName) => SafeFile.Write(filePath, file =>
    {
        using var server = Connect(fileName);
        if (!server.DownloadStream(file, server.Path))
            throw new IOException("The server hasn't given the file.");
    });

    protected bool Try(string what, Action action) => Try(what, "", action);

    private bool Try(string what, string detail, Action action)
    {
        try
        {
            action();
            return true;
        }
        catch (Exception error) // the edge to the network: whatever fails there is a result
        {
            Report(what + error.Message + detail);
            return false;
        }
    }

    private FtpSession Connect(string name = "") => new(ftpURI + name, ftpUserID, ftpPassword);

    private FtpListItem[]? List()
    {
        FtpListItem[]? entries = null;
        Try("GetFilesDetailList Error --> ", () =>
        {
            using var server = Connect();
            entries = server.GetListing(server.Path, FtpListOption.ForceList);
        });
        return entries;
    }
}

/// <summary>Where the FTP clients tell their errors. It is there to be replaced by a script.</summary>
public static class Insert_Standard_ErrorLog
{
    public static void Insert(string x, string y)
    {
    }
}
