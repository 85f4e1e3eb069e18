using System.Text.Json;
using Engine;

namespace Pack.Bundles;

/// <summary>Finds the assets that files name.</summary>
/// <param name="known">The paths of all assets.</param>
internal sealed class References(HashSet<string> known)
{
    private readonly HashSet<string> folders = [.. known.Select(FolderOf).Where(static folder => folder != "")];

    /// <returns>
    /// The assets and, as "(line): problem", the files that aren't in the folders where they are looked for. Nothing for a file that isn't
    /// JSON with comments.
    /// </returns>
    public (List<string> Found, List<string> Missing) Find(byte[] file)
    {
        var (found, missing) = (new List<string>(), new List<string>());
        var reader = new Utf8JsonReader(file, new JsonReaderOptions { CommentHandling = JsonCommentHandling.Skip, AllowTrailingCommas = true });
        try
        {
            while (reader.Read())
            {
                if (reader.TokenType != JsonTokenType.String || reader.GetString() is not { } text)
                    continue;

                var meant = Array.FindAll(Meanings(text), known.Contains);
                found.AddRange(meant);
                if (meant.Length == 0 && Path.GetExtension(text) != "" && folders.Contains(FolderOf(text)))
                    missing.Add($"({file.AsSpan(0, (int)reader.TokenStartIndex).Count((byte)'\n') + 1}): there is no \"{text}\"{Spelling.Guess(text, known)}");
            }
        }
        catch (Exception error) when (error is JsonException or InvalidOperationException)
        {
            return ([], []);
        }

        return ([.. found.Distinct()], missing);
    }

    /// <summary>With the slash behind it; "" for what lies in none.</summary>
    private static string FolderOf(string path) => path[..(path.LastIndexOf('/') + 1)];

    /// <summary>
    /// A picture can stand for the sprite beside it, shaders are named without their ending, and a mixer's groups with their own
    /// path behind the mixer's.
    /// </summary>
    private static string[] Meanings(string text) => [text, Path.ChangeExtension(text, ".sprite"), text + ".shader", text.Split(".mixer/")[0] + ".mixer"];
}
