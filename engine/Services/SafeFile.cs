namespace Engine;

/// <summary>Writes files whole or not at all.</summary>
public static class SafeFile
{
    public static void Write(string path, byte[] content)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        var half = $"{path}.{Guid.NewGuid():N}";
        try
        {
            using (var file = File.Create(half))
            {
                file.Write(content);
                file.Flush(flushToDisk: true);
            }

            File.Move(half, path, overwrite: true);
        }
        finally
        {
            File.Delete(half);
        }
    }
}
