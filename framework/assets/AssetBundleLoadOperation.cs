using Engine;

namespace War.Base;

/// <summary>A load that is looked after in every frame.</summary>
public abstract class AssetBundleLoadOperation
{
    public virtual float progress => 0;

    /// <returns>Whether it must be called again in the next frame.</returns>
    public abstract bool Update();

    public abstract bool IsDone();
}

/// <summary>Loads a scene when its bundle and those it needs are there.</summary>
public sealed class AssetBundleLoadLevelOperation(string assetbundleName, string? levelName, bool isAdditive) : AssetBundleLoadOperation
{
    private string? m_DownloadingError;
    private Task? m_Request;

    public override bool Update()
    {
        var loaded = AssetBundleManager.GetLoadedAssetBundle(assetbundleName, out m_DownloadingError, checkAB: true);
        if (loaded == null)
            return m_DownloadingError == null;

        var level = string.IsNullOrEmpty(levelName) ? Path.GetFileNameWithoutExtension(loaded.m_AssetBundle!.Scenes.FirstOrDefault("")) : levelName;
        try
        {
            m_Request = Scene.Load(level, isAdditive);
        }
        catch (ArgumentException error)
        {
            m_DownloadingError = error.Message;
        }

        return false;
    }

    public override bool IsDone()
    {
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
