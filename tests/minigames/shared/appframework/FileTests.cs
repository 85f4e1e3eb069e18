using ICSharpCode.SharpZipLib.Zip;
using Microsoft.Data.Sqlite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;

namespace MiniGames.Tests.AppFramework;

public sealed class FileTests : FrameworkTest
{
    public sealed class Record : ISerializableData
    {
        public const int Worst = 0;

        public int Best;

        public int Version = 1;

        public bool IsSaved { get; private set; }

        public override int GetDataVersion() => Version;

        protected override void OnSerializeResult(bool isSuccess) => IsSaved = isSuccess;
    }

    private sealed class Moody : IStatic
    {
        public static bool IsWell { get; set; }

        public void Parse() => _ = IsWell ? 0 : throw new IOException("not now");
    }

    [Fact]
    public void A_table_that_could_not_be_read_is_read_again()
    {
        Moody.IsWell = false;
        for (var time = 0; time < 2; time++)
            Assert.Throws<IOException>(StaticPool.Get<Moody>);
        Moody.IsWell = true;
        Assert.Same(StaticPool.Get<Moody>(), StaticPool.Get<Moody>());
    }

    [Fact]
    public void A_view_is_no_table_since_its_rows_may_never_end()
    {
        var path = Path.Combine(Updates, "fruit.db");
        DatabaseFile.Write(path, "basket", [["id"]]);
        using (var database = new SqliteConnection($"Data Source={path};Pooling=False"))
        {
            database.Open();
            using var command = database.CreateCommand();
            command.CommandText = "create view fruit as with recursive all_fruit(id) as (select 1 union all select id + 1 from all_fruit) select * from all_fruit";
            command.ExecuteNonQuery();
        }

        var reader = SQLiteStaticReader.Create("fruit.db");
        Assert.True(reader.OpenTable("fruit"));
        Assert.Equal(0, reader.GetTableRowCount());
    }

    [Fact]
    public void Tables_take_values_as_they_are()
    {
        DatabaseFile.Write(Path.Combine(Updates, "fruit.db"), "fruit", [["id", "name", "price"], ["7", "apple", "3"], ["8", "o'range \"1\"", "4"]]);
        var reader = SQLiteStaticReader.Create("fruit.db");
        Assert.True(reader.OpenTable("fruit"));
        Assert.Equal(2, reader.GetTableRowCount());

        Assert.True(reader.ReadAtIndex("fruit", 1));
        Assert.Equal((2, 8, "o'range \"1\"", 4, 0, ""), (reader.GetRow(), reader.NextIntColumn(), reader.NextTextColumn(), reader.NextIntColumn(), reader.NextIntColumn(), reader.NextTextColumn()));
        Assert.True(reader.ReadByKey("fruit", "name", "o'range \"1\""));
        Assert.True(reader.ReadByComboKey("fruit", new Dictionary<string, string> { ["id"] = "7", ["price"] = "3" }) && reader.ReadNextRow() && !reader.ReadNextRow());
        Assert.True(reader.PreReadAtIndex("fruit", 0, 1) && reader.ReadNextRow() && reader.ReadNextRow() && !reader.ReadNextRow());

        Assert.False(reader.ReadByKey("fruit", "id", "0' or '1'='1"));
        Assert.False(reader.ReadByKey("fruit", "id = 7 or id", "0"));
        Assert.False(reader.ReadAtIndex("fruit; drop table fruit", 0));
        Assert.False(SQLiteStaticReader.Create("../fruit.db").OpenTable("fruit"));

        SQLite.PauseAll();
        Assert.False(reader.ReadAtIndex("fruit", 0));
        SQLite.ResumAll();
        Assert.True(reader.ReadAtIndex("fruit", 0));
    }

    [Theory]
    [InlineData("../out.txt", false)]
    [InlineData("a/../../out.txt", false)]
    [InlineData("..\\out.txt", false)]
    [InlineData("C:/out.txt", false)]
    [InlineData("a/b.txt", true)]
    public void Archives_stay_in_their_folder(string name, bool isGood)
    {
        var archive = Path.Combine(Updates, "a.zip");
        using (var output = new ZipOutputStream(File.Create(archive)))
        {
            output.PutNextEntry(new ZipEntry(name) { Size = 2 });
            output.Write("hi"u8);
        }

        var folder = Path.Combine(Updates, "inside");
        Assert.Equal(isGood, ZipHelper.UnzipFile(archive, folder));
        Assert.Equal(isGood, File.Exists(Path.Combine(folder, "a/b.txt")));
        Assert.Empty(Directory.GetFiles(Path.GetDirectoryName(Updates)!, "out.txt", SearchOption.AllDirectories));
    }

    [Fact]
    public void A_damaged_archive_leaves_the_files_that_are_there()
    {
        var file = Path.Combine(Updates, "box/a.txt");
        ResourceLoad.SaveFile(new byte[100_000], file);
        var archive = Path.Combine(Updates, "box.zip");
        Assert.True(ZipHelper.Zip([Path.Combine(Updates, "box")], archive, level: 0));
        File.WriteAllBytes(archive, File.ReadAllBytes(archive)[..50_000]);
        Assert.False(ZipHelper.UnzipFile(archive, Updates));
        Assert.Equal(100_000, new FileInfo(file).Length);
        Assert.Single(Directory.GetFiles(Path.GetDirectoryName(file)!));
    }

    [Fact]
    public void Folders_are_packed_with_a_password()
    {
        ResourceLoad.SaveFile("hi"u8.ToArray(), Path.Combine(Updates, "box/inner/a.txt"));
        var archive = Path.Combine(Updates, "box.zip");
        Assert.True(ZipHelper.Zip([Path.Combine(Updates, "box")], archive, "secret"));
        Assert.False(ZipHelper.UnzipFile(archive, Path.Combine(Updates, "wrong"), "sesame"));
        Assert.True(ZipHelper.UnzipFile(archive, Path.Combine(Updates, "right"), "secret"));
        Assert.Equal("hi", File.ReadAllText(Path.Combine(Updates, "right/box/inner/a.txt")));
    }

    [Fact]
    public void Files_of_an_archive_are_copied_to_the_player()
    {
        ResourceLoad.SaveFile("hi"u8.ToArray(), Path.Combine(Updates, "box/inner/a.txt"));
        var path = Path.Combine(Updates, "box.zip");
        Assert.True(ZipHelper.Zip([Path.Combine(Updates, "box")], path));
        using var archive = new ObbReader(path, "jar/assets");
        Assert.Equal(["box/inner/a.txt", ""], new[] { "jar/assets\\box/inner/a.txt", "box" }.Select(archive.PathTransform));
        Assert.Equal("hi"u8.ToArray(), archive.ReadAll("jar/assets/box/inner/a.txt"));

        var copy = Path.Combine(Updates, "copy.txt");
        Assert.True(archive.CopyFile("jar/assets/box/inner/a.txt", copy));
        Assert.True(archive.CopyFile("jar/assets/box/inner/a.txt", "update/copy2.txt"));
        Assert.True(File.Exists(copy) && File.Exists(Path.Combine(Updates, "copy2.txt")));
        Assert.True(archive.CopyDirectory("jar/assets/box/inner", "update/all"));
        Assert.True(File.Exists(Path.Combine(Updates, "all/box/inner/a.txt")));
        Assert.False(archive.CopyFile("jar/assets/box/none.txt", copy) || archive.CopyDirectory("", "update") || archive.CopyFile("jar/assets/box/inner/a.txt", Path.Combine(Path.GetTempPath(), "a.txt")));
    }

    [Fact]
    public void Changed_records_are_kept()
    {
        DataPool.Get<Record>().Best = 5;
        DataPool.Get<Record>().IsDataDirty = true;
        DataPool.CheckSerialize();
        DataPool.Clear();
        Assert.Equal(5, DataPool.Get<Record>().Best);

        var newer = new Record { Version = 2 };
        newer.Deserialize();
        Assert.Equal(0, newer.Best);

        newer.Serialize();
        Assert.True(newer.IsSaved);
        File.Delete(newer.filePath);
        Directory.CreateDirectory(newer.filePath); // so that it can't be saved
        newer.Serialize();
        Assert.False(newer.IsSaved);
    }
}
