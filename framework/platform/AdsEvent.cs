/// <summary>What happens to an advertisement that is watched for a reward.</summary>
public sealed class AdsEvent
{
    public event Action<object?>? OnAdLoaded;

    public event Action<object?, string>? OnAdFailedToLoad;

    public event Action<object?>? OnAdOpening;

    public event Action<object?, string>? OnAdFailedToShow;

    public event Action<object?>? OnRewardGranted;

    public event Action<object?>? OnAdClosed;

    /// <summary>
    /// Stands apart from OnRewardGranted: neither raises the other, so a subscriber to both hears
    /// twice if both are invoked for one reward.
    /// </summary>
    public event Action<object?, string>? OnRewardGrantedNew;

    /// <summary>
    /// Only this class can raise its events, so others do it through these methods. The handlers
    /// run in turn on the caller's thread before the method returns; without handlers nothing
    /// happens.
    /// </summary>
    public void InvokeOnAdLoaded(object? ad) => OnAdLoaded?.Invoke(ad);

    public void InvokeOnAdFailedToLoad(object? ad, string error) => OnAdFailedToLoad?.Invoke(ad, error);

    public void InvokeOnAdOpening(object? ad) => OnAdOpening?.Invoke(ad);

    public void InvokeOnAdFailedToShow(object? ad, string error) => OnAdFailedToShow?.Invoke(ad, error);

    public void InvokeOnRewardGranted(object? ad) => OnRewardGranted?.Invoke(ad);

    public void InvokeOnAdClosed(object? ad) => OnAdClosed?.Invoke(ad);

    public void InvokeOnRewardGrantedNew(object? ad, string value) => OnRewardGrantedNew?.Invoke(ad, value);
}
