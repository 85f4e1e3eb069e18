using Engine;

namespace War.Base;

/// <summary>A load that is looked after in every frame. As a routine, it goes on until it is done.</summary>
public abstract class AssetBundleLoadOperation : IEnumerator<Wait>
{
    public virtual float progress => 0;

    public object? Current => null;

    Wait IEnumerator<Wait>.Current => Wait.Frame;

    /// <returns>Whether it must be called again in the next frame.</returns>
    public abstract bool Update();

    public abstract bool IsDone();

    public bool MoveNext() => !IsDone();

    public void Reset()
    {
    }

    void IDisposable.Dispose()
    {
    }
}

/// <summary>Loads a scene when its bundle and those it needs are there.</summary>
public sealed class AssetBundleLoadLevelOperation(string assetbundleName, string? levelName, bool isAdditive) : AssetBundleLoadOperation
{
    public string m_AssetBundleName = assetbundleName;
    public string? m_LevelName = levelName;
    public bool m_IsAdditive = isAdditive;
    public string? m_DownloadingError;
    public Task? m_Request;

    public override bool Update()
    {
        if (m_Request != null)
            return false;

        var loaded = AssetBundleManager.GetLoadedAssetBundle(m_AssetBundleName, out m_DownloadingError, checkAB: true);
        if (loaded == null)
        {
            if (AssetBundleManager.GetLoadState(m_AssetBundleName) is null or { IsDispose: true, IsIdle: true })
                m_DownloadingError ??= $"{m_AssetBundleName} can not load: it has no name, or was released before it came";
            return m_DownloadingError == null;
        }

        var level = string.IsNullOrEmpty(m_LevelName) ? Path.GetFileNameWithoutExtension(loaded.m_AssetBundle!.Scenes.FirstOrDefault("")) : m_LevelName;
        try
        {
            m_Request = Scene.Load(level, m_IsAdditive);
        }
        catch (ArgumentException error)
        {
            m_DownloadingError = error.Message;
        }

        return false;
    }

    public override bool IsDone()
    {
        m_DownloadingError ??= m_Request?.Exception?.InnerException?.Message;
        if (m_DownloadingError == null)
            return m_Request?.IsCompleted == true;

        Log.Error(m_DownloadingError);
        return true;
    }
}

/// <summary>For a client that runs without bundles.</summary>
public sealed class AssetBundleLoadLevelSimulationOperation : AssetBundleLoadOperation
{
    public override float progress => 1;

    public override bool Update() => false;

    public override bool IsDone() => true;
}
