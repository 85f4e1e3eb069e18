using System.Reflection;

namespace War.Common;

/// <summary>What is decided when the client is built: see Framework.csproj.</summary>
internal static class BuildSettings
{
    public static string Get(string name) =>
        typeof(BuildSettings).Assembly.GetCustomAttributes<AssemblyMetadataAttribute>().First(setting => setting.Key == name).Value!;
}
