using System.Text.Json;

namespace Pack.Bundles;

/// <summary>Finds the assets that a file names.</summary>
internal static class References
{
    /// <param name="known">The paths of all assets.</param>
    /// <returns>Nothing for a file that isn't JSON with comments.</returns>
    public static List<string> Find(byte[] file, HashSet<string> known)
    {
        var found = new List<string>();
        var reader = new Utf8JsonReader(file, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        try
        {
            while (reader.Read())
                if (reader.TokenType == JsonTokenType.String && reader.GetString() is { } text)
                    found.AddRange(Meanings(text).Where(known.Contains));
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            found.Clear();
        }

        return [.. found.Distinct()];
    }

    /// <summary>
    /// A picture can stand for the sprite beside it, shaders are named without their ending, and a mixer's groups with their own
    /// path behind the mixer's.
    /// </summary>
    private static string[] Meanings(string text) => [text, Path.ChangeExtension(text, ".sprite"), text + ".shader", text.Split(".mixer/")[0] + ".mixer"];
}
