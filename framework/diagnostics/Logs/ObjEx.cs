using Engine;

/// <summary>Prints objects.</summary>
public static partial class ObjEx
{
    /// <summary>All texts, each with a blank behind it.</summary>
    public static string ToString(object?[]? objs) =>
        objs is not { Length: > 0 } ? "null" : string.Concat(objs.Select(static ob => (ob ?? "null") + " "));

    public static void Print(object? a, params object?[]? objs) => Log.Info(ToString(objs));

    public static void Print(object? a, object? obj) => Log.Info(TextOf(obj));

    public static void ErrorPrint(object? a, params object?[]? objs) => Log.Error(ToString(objs));

    public static void ErrorPrint(object? a, object? obj) => Log.Error(TextOf(obj));

    public static void WarningPrint(object? a, params object?[]? objs) => Log.Warning(ToString(objs));

    public static void WarningPrint(object? a, object? obj) => Log.Warning(TextOf(obj));

    private static string TextOf(object? obj) => obj?.ToString() ?? "null";
}
