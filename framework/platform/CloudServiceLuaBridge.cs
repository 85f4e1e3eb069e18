/*
 * Passes each token, message and start signal at once to the handlers set for it; nothing is
 * stored, so what comes before there is a handler is lost.
 */
using Engine;

namespace War.Script;

/// <summary>Brings scripts the messages that are pushed to the device.</summary>
public static class CloudServiceLuaBridge
{
    /// <summary>
    /// Setting it replaces the handlers there are, while RegisterTokenHandler adds one to them.
    /// </summary>
    public static Action<string>? HandleTokenReceived { get => Now.Token; set => Now.Token = value; }

    /// <summary>Gets title, body, sender, link and data.</summary>
    public static Action<string, string, string, string, string>? HandleMessageReceived { get => Now.Message; set => Now.Message = value; }

    /// <summary>
    /// No method registers for this one; use += to keep the handlers already there.
    /// </summary>
    public static Action? HandleStart { get => Now.Started; set => Now.Started = value; }

    private static State Now => Statics<State>.Now;

    public static void RegisterTokenHandler(Action<string> handler) => HandleTokenReceived += handler;

    /// <summary>
    /// A handler registered twice is called twice.
    /// </summary>
    public static void RegisterMessageHandler(Action<string, string, string, string, string> handler) => HandleMessageReceived += handler;

    public static void OnTokenReceived(string token) => HandleTokenReceived?.Invoke(token);

    public static void OnMessageReceived(string title, string body, string from, string link, string data) => HandleMessageReceived?.Invoke(title, body, from, link, data);

    public static void Start() => HandleStart?.Invoke();

    private sealed class State
    {
        public Action<string>? Token;
        public Action<string, string, string, string, string>? Message;
        public Action? Started;
    }
}
