using System.Net;
using System.Net.Mail;
using System.Text;
using Engine;

namespace War.Script;

/// <summary>Sends mail, as the logs of a player who has trouble.</summary>
public static class SmtpClass
{
    /// <summary>Waits until the server has the mail. It must encrypt the connection, since it gets the password.</summary>
    /// <param name="AttachFile">The paths of texts, by the names that they get.</param>
    /// <returns>Whether it was sent.</returns>
    public static bool SendMail(string mailSvr, string addr, string account, string pwd, List<string>? ReciveAddrList, string Subject, string Content, Dictionary<string, string>? AttachFile) =>
        SendMail(mailSvr, 25, addr, account, pwd, ReciveAddrList, Subject, Content, AttachFile);

    internal static bool SendMail(string mailSvr, int port, string addr, string account, string pwd, List<string>? ReciveAddrList, string Subject, string Content, Dictionary<string, string>? AttachFile)
    {
        if (ReciveAddrList is null or [])
            return false;

        try
        {
            using var client = new SmtpClient(mailSvr, port) { EnableSsl = true, Credentials = new NetworkCredentialHost(account, pwd, mailSvr) };
            using var message = new MailMessage { From = new MailAddress(addr), Subject = Subject, Body = Content, SubjectEncoding = Encoding.UTF8, BodyEncoding = Encoding.UTF8 };
            foreach (var receiver in ReciveAddrList)
                message.To.Add(receiver);
            foreach (var (name, path) in AttachFile ?? [])
                message.Attachments.Add(Attachment.CreateAttachmentFromString(Read(path), name));
            client.Send(message);
            return true;
        }
        catch (Exception error) // of an address, a file or the server
        {
            Log.Error(error, "mail to " + mailSvr);
            return false;
        }
    }

    /// <summary>Others may be writing the file, as logs.</summary>
    private static string Read(string path)
    {
        using var reader = new StreamReader(new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.ReadWrite | FileShare.Delete));
        return reader.ReadToEnd();
    }

    /// <summary>Gives the same name and password whoever asks.</summary>
    public sealed class NetworkCredentialHost(string account, string pwd, string dom) : ICredentialsByHost
    {
        public NetworkCredential GetCredential(string host, int port, string authType) => new(account, pwd, dom);
    }
}
