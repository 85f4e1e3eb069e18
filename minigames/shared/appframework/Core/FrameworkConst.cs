namespace VeskBrainTeaser.Plugins.Morvane.QeltCore;

public static class FrameworkConst
{
    public const string FrameworkVersion = "210826";
    public const string YES = "1";
    public const string NO = "0";

    /// <summary>Forgets a value, see <see cref="Sdk.BaseCenter{T}.MergeDiffInfo"/>.</summary>
    public const string NULL = "null";
}
