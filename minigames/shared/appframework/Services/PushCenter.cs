namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

public abstract class PushSDK : ISDK
{
    public virtual void CancelPush(string key)
    {
    }

    public virtual void LocalPush(string key, string content, string time, int pushType, int repeatUnit)
    {
    }
}

/// <summary>Messages that the device shows while the game isn't running.</summary>
public sealed class PushCenter : BaseCenter<PushCenter>
{
    public void CancelPush(string key) => Services.OfType<PushSDK>().ToList().ForEach(sdk => sdk.CancelPush(key));

    public void LocalPush(string key, string content, string time, int pushType, int repeatUnit) =>
        Services.OfType<PushSDK>().ToList().ForEach(sdk => sdk.LocalPush(key, content, time, pushType, repeatUnit));
}

public abstract class ShareSDK : ISDK;

/// <summary>Where players tell others. It can send messages as well.</summary>
public sealed class ShareCenter : BaseCenter<ShareCenter>
{
    public void CancelPush(string key) => Services.OfType<PushSDK>().ToList().ForEach(sdk => sdk.CancelPush(key));

    public void LocalPush(string key, string content, string time, int pushType, int repeatUnit) =>
        Services.OfType<PushSDK>().ToList().ForEach(sdk => sdk.LocalPush(key, content, time, pushType, repeatUnit));
}
