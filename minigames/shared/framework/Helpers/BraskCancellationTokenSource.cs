namespace BraskG;

public sealed class BraskCancellationTokenSource : CancellationTokenSource;

/// <summary>Nothing that can be cancelled is never cancelled.</summary>
public static class BraskCancellationTokenSourceEX
{
    public static bool IsOK(this BraskCancellationTokenSource? cts) => !cts.IsCancel();

    public static bool IsCancel(this BraskCancellationTokenSource? cts) => cts is { IsCancellationRequested: true };

    public static CancellationToken GetToken(this BraskCancellationTokenSource? cts) => cts?.Token ?? CancellationToken.None;
}
