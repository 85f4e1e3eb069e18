using System.Reflection;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>What a build of the framework was told, see its project.</summary>
internal static class BuildSetting
{
    public static string Get(string name) =>
        typeof(BuildSetting).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().FirstOrDefault(setting => setting.Key == name)?.Value ?? "";
}
