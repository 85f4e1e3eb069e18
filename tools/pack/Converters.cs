using System.Text.Json;
using Pack.Pictures;
using Pack.Rigs;
using Pack.Solids;
using Pack.Sounds;
using Pack.Tables;

namespace Pack;

/// <summary>Who makes what of which files.</summary>
internal static class Converters
{
    // Those that take longest begin, so that no processor waits for them in the end.
    private static readonly (string Ending, Action<Job> Convert)[] byEnding =
    [
        (".music", SoundFile.ConvertMusic),
        (".svg", PictureFolder.Convert),
        (".rig", RigAsset.Convert),
        (".solid", SolidAsset.Convert),
        (".sound", SoundFile.ConvertSound),
        (SoundTable.FileName, SoundTable.Convert),
        (DataSet.Folder, DataSet.Convert),
        (".csv", CopyTable),
        ("", Copy),
    ];

    /// <summary>JSON that is played as it is written.</summary>
    private static readonly string[] jsonEndings = [".template", ".scene", ".data", ".json", ".clip", ".controller", ".timeline", ".material", ".mixer", ".atlas"];

    public static List<Job> Plan(Folders folders)
    {
        var files = folders.Files.Where(static path => Path.GetExtension(path) != ".md").ToLookup(EndingOf);
        return byEnding.SelectMany(kind => Group(kind.Ending, files[kind.Ending])
            .Select(group => new Job(group.Key, [.. group.Order(StringComparer.Ordinal)], kind.Convert, folders))).ToList();
    }

    /// <summary>Or the name of a file, or the folder of tables that belong together.</summary>
    private static string EndingOf(string path)
    {
        if (path.StartsWith(DataSet.Folder, StringComparison.Ordinal))
            return DataSet.Folder;

        var ending = Path.GetFileName(path) == SoundTable.FileName ? SoundTable.FileName : Path.GetExtension(path);
        return Array.Exists(byEnding, kind => kind.Ending == ending) ? ending : "";
    }

    private static IEnumerable<IGrouping<string, string>> Group(string ending, IEnumerable<string> files) =>
        files.GroupBy(path => ending switch
        {
            ".svg" => $"{Path.GetDirectoryName(path)}/*.svg",
            DataSet.Folder => DataSet.Folder + "*.csv",
            _ => path,
        });

    /// <summary>Most of what is copied is only opened when somebody plays that level, so it is looked through here.</summary>
    private static void Copy(Job job)
    {
        job.Write(job.Source, job.Read(job.Source));
        if (jsonEndings.Contains(Path.GetExtension(job.Source)))
            job.ReadJson<JsonElement>(job.Source);
    }

    /// <summary>A remark may stand above the names of the columns, which may tell their types.</summary>
    private static void CopyTable(Job job)
    {
        Copy(job);
        var lines = CsvFile.Read(job, job.Source).SkipWhile(static line => line.Cells.Count == 1).ToList();
        if (lines.Find(line => line.Cells.Count != lines[0].Cells.Count) is { } wrong)
            throw new SourceException(job.Source, wrong.Number, $"{wrong.Cells.Count} cells for {lines[0].Cells.Count} columns");
        if (lines is [{ Number: 1, Cells: var head }, ..] && head.Any(static cell => cell.Contains(':')))
            DataSet.Read(job, job.Source);
    }
}
