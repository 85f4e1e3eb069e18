using War.Base;

namespace FtpTest1;

/// <summary>Like <see cref="FtpProxy"/>, but downloads into a folder and with errors of its own.</summary>
public class FtpWeb : FtpProxy
{
    public FtpWeb(string FtpServerIP, string FtpRemotePath, string FtpUserID, string FtpPassword)
        : base(FtpServerIP, FtpRemotePath, FtpUserID, FtpPassword) =>
        ftpURI = $"ftp://{FtpServerIP}/{FtpRemotePath}/";

    public override bool Download(string filePath, string fileName) => Try("Download Error --> ", () => Fetch(filePath + "//" + fileName, fileName));

    protected override void Report(string message) => Insert_Standard_ErrorLog.Insert("FtpWeb", message);
}

public static class Insert_Standard_ErrorLog
{
    public static void Insert(string x, string y)
    {
    }
}
