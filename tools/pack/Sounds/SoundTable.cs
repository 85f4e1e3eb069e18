using System.Text.Json.Nodes;

namespace Pack.Sounds;

/// <summary>Names for sounds that are made elsewhere: each line puts a sound at a path of the table's folder.</summary>
internal static class SoundTable
{
    public const string FileName = "sounds.csv";

    private const string Head = "name,sound";

    public static void Convert(Job job)
    {
        var lines = job.ReadText(job.Source).Split('\n', StringSplitOptions.TrimEntries);
        if (lines[0] != Head)
            throw new SourceException(job.Source, 1, $"the first line must be \"{Head}\"");

        for (var i = 1; i < lines.Length; i++)
            if (lines[i] != "")
                Place(job, lines[i].Split(','), i + 1);
    }

    private static void Place(Job job, string[] entry, int line)
    {
        if (entry.Length != 2 || Path.GetExtension(entry[0]) is not (".wav" or ".ogg" or ".mp3"))
            throw new SourceException(job.Source, line, "a line holds a name, with the ending of a sound file, and a sound");
        if (!Array.Exists([".sound", ".music", Path.GetExtension(entry[1])], ending => job.Has(Path.ChangeExtension(entry[1], ending))))
            throw new SourceException(job.Source, line, $"there is no sound \"{entry[1]}\"");

        job.Write($"{job.Folder}/{entry[0]}", new JsonObject { ["Sound"] = entry[1] });
    }
}
