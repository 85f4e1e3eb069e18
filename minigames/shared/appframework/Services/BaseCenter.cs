using System.Diagnostics.CodeAnalysis;
using Engine;
using Vesk.MiniGameBase;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;

/// <summary>What a service, as one for adverts, is reached by. Each kind has operations of its own.</summary>
public abstract class ISDK
{
    public bool IsDefault { get; internal set; }

    public virtual void OnEnter()
    {
    }

    public virtual void OnApplicationPause(bool pause)
    {
    }

    public virtual void OnApplicationFocus(bool focus)
    {
    }

    public virtual void OnApplicationQuit()
    {
    }

    public virtual void Clear()
    {
    }
}

/// <summary>What went wrong with a service; where there is none, all is well.</summary>
public sealed record Error(int m_domain, int m_code, string m_description = "", int m_nativeCode = 0);

/// <summary>The one place for all services of a kind. The first that is added is asked, unless another becomes the default.</summary>
public abstract class BaseCenter<T> where T : BaseCenter<T>, new()
{
    private readonly Dictionary<string, string> otherInfo = [];
    private readonly Dictionary<string, string> sdkInfo = [];

    [AllowNull]
    public static T Instance
    {
        get => Statics<State>.Now.Instance ??= new T();
        private set => Statics<State>.Now.Instance = value;
    }

    protected List<ISDK> Services { get; } = [];

    public void AddSDK(ISDK sdk)
    {
        Services.Add(sdk);
        sdk.IsDefault = Services.Count == 1;
    }

    /// <summary>Makes the first service of exactly that class the default, if there is one.</summary>
    public void SetDefault(Type type)
    {
        var chosen = Services.Find(sdk => sdk.GetType() == type);
        if (chosen == null)
            return;

        foreach (var sdk in Services)
            sdk.IsDefault = sdk == chosen;
    }

    public ISDK? GetDefault() => Services.Find(static sdk => sdk.IsDefault);

    public string GetOtherInfo(string key) => otherInfo.GetValueOrDefault(key, "");

    public string GetSDKInfo(string key) => sdkInfo.GetValueOrDefault(key, "");

    public virtual void SetOtherInfo(string key, string value) => otherInfo[key] = value;

    /// <summary>Takes over what a service reports; "null" forgets what was known.</summary>
    public void MergeDiffInfo(IReadOnlyDictionary<string, string> diff)
    {
        foreach (var (key, value) in diff)
            if (value != FrameworkConst.NULL || !sdkInfo.Remove(key))
                sdkInfo[key] = value;
    }

    public void Clear()
    {
        otherInfo.Clear();
        Services.ForEach(static sdk => sdk.Clear());
    }

    public void Destroy()
    {
        Clear();
        Instance = null;
    }

    public virtual void OnEnter() => Services.ForEach(static sdk => sdk.OnEnter());

    public virtual void OnApplicationPause(bool pause) => Services.ForEach(sdk => sdk.OnApplicationPause(pause));

    public virtual void OnApplicationFocus(bool focus) => Services.ForEach(sdk => sdk.OnApplicationFocus(focus));

    public virtual void OnApplicationQuit() => Services.ForEach(static sdk => sdk.OnApplicationQuit());

    [OutlivesGame]
    private sealed class State
    {
        public T? Instance;
    }
}
