using Engine;

namespace War.Base;

/// <summary>A piece of a download.</summary>
public sealed class EngineWebRequestReceiveArgs(byte[] data, int length) : EventArgs
{
    public byte[] data { get; } = data;

    public int length { get; } = length;
}

/// <summary>Tells listeners how a download goes, on the main thread.</summary>
public sealed class EngineWebDownloadHandler : IReceiver
{
    public event Action? CompleteEvent;

    public event Action<int>? ReceiveDownloadLengthEvent;

    public event EventHandler<EngineWebRequestReceiveArgs>? ReceiveDataEvent;

    public void OnLength(long length) => ReceiveDownloadLengthEvent?.Invoke((int)Math.Min(length, int.MaxValue));

    public bool OnData(byte[] data)
    {
        ReceiveDataEvent?.Invoke(this, new EngineWebRequestReceiveArgs(data, data.Length));
        return true;
    }

    public void OnEnd() => CompleteEvent?.Invoke();
}
