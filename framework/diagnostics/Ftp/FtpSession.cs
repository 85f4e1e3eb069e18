using FluentFTP;

namespace War.Base;

/// <summary>A connection to the server of an address like "ftp://host:21/folder/file".</summary>
internal sealed class FtpSession : FtpClient
{
    public FtpSession(string address, string user, string password)
        : base(ServerOf(address).Host, user, password, ServerOf(address).Port)
    {
        Config.RetryAttempts = 1;
        Config.UploadDataType = Config.DownloadDataType = FtpDataType.Binary;
        Config.SelfConnectMode = FtpSelfConnectMode.Always;
        Path = PathOf(address);
    }

    /// <summary>What the address names, seen from the folder in which a login begins.</summary>
    public string Path { get; }

    public void Store(Stream content)
    {
        if (UploadStream(content, Path, FtpRemoteExists.NoCheck) != FtpStatus.Success)
            throw new IOException("The server hasn't taken the file.");
    }

    /// <summary>What may be logged of an address.</summary>
    public static string WithoutLogin(string address) => address[(address.LastIndexOf('@') + 1)..];

    public static string PathOf(string address)
    {
        var path = Split(address) is [_, var rest] ? rest : "";
        if (path.AsSpan().ContainsAny('\r', '\n', '\0'))
            throw new ArgumentException("A path on a server has no line ends; a second command could stand behind them.");
        return path;
    }

    private static Uri ServerOf(string address) => new("ftp://" + Split(address)[0].Split('@')[^1]);

    private static string[] Split(string address) => address.Replace("ftp://", "").Split('/', 2);
}
