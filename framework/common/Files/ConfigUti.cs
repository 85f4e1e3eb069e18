public static class ConfigUti
{
    /// <summary>Makes the folder in which a file shall lie.</summary>
    public static void CheckDir(string path)
    {
        if (Path.GetDirectoryName(path) is { Length: > 0 } folder)
            Directory.CreateDirectory(folder);
    }
}
