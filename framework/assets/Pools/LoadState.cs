namespace War.Base;

public enum LoadState
{
    NONE = 0,
    LOADING = 1,
    LOADED = 2,
    LOADFAILED = 3,

    /// <summary>Cleared: the next request begins anew.</summary>
    STOP = 4,
}
