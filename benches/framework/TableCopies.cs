/*
 * Times the copying of a data table into a table of Lua. AreQuick writes a description and a
 * binary file to a temporary folder, opens both as a data set and takes the quickest of five
 * copies. Description and Write belong together: the order and width of the fields in one must
 * match the bytes of the other.
 */
using System.Diagnostics;
using Scripting;
using War.Common;
using War.Script;

namespace Framework.Bench;

/// <summary>A table of 100,000 records with eight fields, copied into a script's table.</summary>
internal static class TableCopies
{
    private const int Records = 100_000;
    private const double Most = 1;

    private const string Description = """
        <root>
            <FileInfo><file BIN_FILE_NAME="things" STRCUT_NAME="Thing"/></FileInfo>
            <StructDefine><Thing>
                <f NAME="id" FIELD_TYPE="int32"/><f NAME="kind" FIELD_TYPE="int32"/><f NAME="price" FIELD_TYPE="int32"/><f NAME="level" FIELD_TYPE="int32"/>
                <f NAME="size" FIELD_TYPE="float"/><f NAME="name" FIELD_TYPE="string"/><f NAME="prizes" FIELD_TYPE="TInt32Array"/><f NAME="path" FIELD_TYPE="int16" FIELD_COUNT="4"/>
            </Thing></StructDefine>
        </root>
        """;

    public static bool AreQuick()
    {
        var folder = Directory.CreateTempSubdirectory("tables").FullName;
        File.WriteAllText(folder + "/set.dsr", Description);
        Write(folder + "/things");
        var data = CBaseToolsExporter.CreateBaseToolsLib().CreateDataCenter();
        if (!data.OpenDataSet(folder + "/set.dsr", folder, null))
            throw new InvalidOperationException(data.GetLastError());

        // The best counts: other programs take the processor too, and the runtime compiles the better code meanwhile.
        var time = Enumerable.Range(0, 5).Min(_ => Measure(data));
        Directory.Delete(folder, recursive: true);
        Console.WriteLine($"a table of {Records} records for scripts: {time:F2} s (promised: under {Most} s)");
        return time < Most;
    }

    private static double Measure(IDataCenterLite data)
    {
        // A new state for each run, made before the clock starts, so that no run inherits the
        // tables of the one before.
        using var scripts = new ScriptState();
        // A failed export throws, so that half a copy is never taken for a quick one.
        scripts.SetFunction("export", state => data.ExportDataToLua(new GameSchemeMgr.LuaInstance(state), -1, 0) ? 0 : throw new InvalidOperationException(data.GetLastError()));
        var start = Stopwatch.GetTimestamp();
        // The copy counts records from 1 and Write from 0, so the last one, 100000, is named
        // 'thing 99999'. The check makes sure that the export got that far.
        scripts.Run("local all = {}; export(all); assert(all[0][2][100000].name == 'thing 99999')");
        return Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    private static void Write(string path)
    {
        using var file = new BinaryWriter(File.Create(path));
        file.Write(0xFFEEDDBB);
        file.Write(0);
        file.Write((ushort)0);
        // The bytes of one record: four ints, a float, two offsets and eight bytes for the four
        // shorts of the path. A new field changes this sum.
        file.Write(36);
        file.Write(Records);
        file.Write(new byte[33]);

        // Names and prizes lie behind the records, 24 bytes for each: 12 of name, then three ints.
        // Record 3 therefore points to 72 for its name and 84 for its prizes.
        const int SharedLength = 24;
        for (var i = 0; i < Records; i++)
        {
            foreach (var number in (ReadOnlySpan<int>)[i, i % 7, i * 3, i / 100])
                file.Write(number);
            file.Write(i / 8f);
            file.Write(i * SharedLength);
            file.Write(i * SharedLength + 12);
            file.Write(0L);
        }

        // Must run in the same order as the loop above, whose offsets are already written.
        for (var i = 0; i < Records; i++)
        {
            // Written as characters, because a string would get its length in front. Zeros fill
            // the name to 12 bytes; the longest, 'thing 99999', has 11, so at least one zero ends
            // it.
            file.Write($"thing {i}".PadRight(12, '\0').ToCharArray());
            // The number of prizes comes first, then the two prizes.
            foreach (var number in (ReadOnlySpan<int>)[2, i, i + 1])
                file.Write(number);
        }
    }
}
