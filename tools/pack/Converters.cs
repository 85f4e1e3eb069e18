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
        ("", Copy),
    ];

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

    private static void Copy(Job job) => job.Write(job.Source, job.Read(job.Source));
}
