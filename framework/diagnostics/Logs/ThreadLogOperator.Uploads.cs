using Engine;
using War.Script;

namespace War.Base;

public partial class ThreadLogOperator
{
    private const int PostTimeLimit = 10;

    /// <summary>Uploads a file and waits for it.</summary>
    public override void SendFileToFtp(string filePath, string url, string ftpUserName, string ftpPassworld)
    {
        try
        {
            using var file = OpenShared(filePath);
            using var server = new FtpSession(url, ftpUserName, ftpPassworld);
            server.Store(file);
        }
        catch (Exception error) // the disk, the address, the network, the server
        {
            Log.Error(error, $"{filePath} to {FtpSession.WithoutLogin(url)}");
        }
    }

    public override void WebPostBytes(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback) =>
        WebPostBytesWithField(uri, fileName, data, size, callback, "file");

    /// <summary>Posts a form with one file. The callback gets the request when it has succeeded or failed.</summary>
    public override void WebPostBytesWithField(string uri, string fileName, byte[] data, int size, Action<WebRequest>? callback, string filedName) =>
        MainThread.Post(() =>
        {
            var request = WebRequest.PostForm(uri, new FormPart(filedName, data, fileName));
            request.TimeLimit = PostTimeLimit;
            _ = SendAndTell(request, callback);
        });

    private static async Task SendAndTell(WebRequest request, Action<WebRequest>? callback)
    {
        await request.Send();
        Guarded.Call(callback, request);
    }
}
