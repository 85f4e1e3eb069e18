using Engine;

namespace War.Script;

/// <summary>A piece of music that was asked for.</summary>
public sealed class StuClipAsset
{
    /// <summary>Its bundle.</summary>
    public string abName = "";

    public int id;
    public SoundClip? mClipObj;
    public bool isLoading;

    /// <summary>Who gets the clip: the last to have asked.</summary>
    public Action<object?>? callback;

    /// <summary>Set by those who don't want it any more while it is loading.</summary>
    public bool isDisposed;
}
