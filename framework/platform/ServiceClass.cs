using Engine;

namespace Android;

/// <summary>A Java class of a service. Until it has been opened, calls do nothing; what fails is logged.</summary>
internal sealed class ServiceClass(string name)
{
    private JavaObject? javaClass;

    public void Open(string? firstCall = null) => Try(() =>
    {
        var opened = JavaObject.Class(name);
        if (firstCall != null)
            opened.Call(firstCall);
        javaClass = opened;
    });

    public void Call(string method, params object?[] arguments) => Try(() => javaClass?.Call(method, arguments));

    public string? Ask(string method)
    {
        string? answer = null;
        Try(() => answer = javaClass?.Call<string>(method));
        return answer;
    }

    private void Try(Action call)
    {
        try
        {
            call();
        }
        catch (Exception error) // of whatever the other side is made of
        {
            Log.Error(error, name);
        }
    }
}
