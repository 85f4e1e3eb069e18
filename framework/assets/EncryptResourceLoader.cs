namespace War.Base;

/// <summary>A bundle that can't be opened as it is stored, and what has become of it.</summary>
/// <param name="isEncry">Whether it is encrypted as a whole, in one of two ways.</param>
/// <param name="isSingleEncrypt">Whether only some of its bytes are turned over.</param>
public sealed class EncryptResourceLoader(string assetBundleName, string assetBundlePath, bool isEncry, bool isSingleEncrypt)
{
    public readonly string assetBundleName = assetBundleName;
    public readonly bool isEncry = isEncry;
    public readonly bool isSingleEncrypt = isSingleEncrypt;
    public string? assetBundlePath = assetBundlePath;

    /// <summary>Where a plain copy is to be written, if anywhere.</summary>
    public string? assetBundleCachePath;

    /// <summary>What has been downloaded already, if anything; in the end the plain bundle.</summary>
    public byte[]? bytes;

    /// <summary>Why there is no bundle.</summary>
    public volatile string? error;

    /// <summary>The bundle is there. One that needn't be decrypted is also done, without bytes, when its file can't be read.</summary>
    public volatile bool isDone;

    public void Dispose()
    {
        isDone = false;
        assetBundlePath = error = null;
        bytes = null;
    }
}
