using System.Text;
using Engine;
using Engine.Tests;
using War.Base;

namespace Framework.Tests;

public sealed class PrintTests : EngineTest
{
    [Fact]
    public void Texts_and_bytes_are_told_apart()
    {
        Assert.Equal((12, 0, 0), (StringEx.ToInt("12"), StringEx.ToInt("x"), StringEx.ToInt("")));
        Assert.True(StringEx.CEndsWith("a.lua", ".lua"));
        Assert.False(StringEx.CEndsWith("a.lua", ""));
        Assert.Equal("7 of 9", StringEx.Format("{0} of {1}", 7, 9));

        Assert.True(StringEx.IsUTF8Bytes([0x41, 0xC3, 0xA9]));
        Assert.False(StringEx.IsUTF8Bytes([0xC3, 0x41]));
        Assert.False(StringEx.IsUTF8Bytes([0xFE, 0x80]));
        Assert.Throws<FormatException>(static () => StringEx.IsUTF8Bytes([0xC3]));
        Assert.Equal(Encoding.Unicode, StringEx.GetEncode([0xFF, 0xFE, 0x41, 0]));
        Assert.Null(StringEx.GetEncode([0x80]));
    }

    [Fact]
    public void Lines_are_printed_with_their_values()
    {
        var lines = new List<string>();
        void Note(LogLine line) => lines.Add($"{line.Kind}: {line.Text}");
        Log.Written += Note;
        StringEx.print(this, "a", null, 3);
        ObjEx.Print(this, ["a", null, 3]);
        ObjEx.WarningPrint(this, "a");
        LogHelpBase.LogErrorFormat("{0} of {1}", 1, 2);
        LogHelpBase.Instance.Log("first");
        LogHelpBase.Instance.Log("second");
        LogHelpBase.Instance.PrintAll();
        Log.Written -= Note;

        Assert.Equal(["Log: 0:a\tnull\t3", "Log: a null 3 ", "Warning: a"], lines[..3]);
        Assert.Matches(@"^Error: \d+-1 of 2$", lines[^2]);
        Assert.Matches(@"^Warning: LogHelp:second==now:.+ lastItvl:[\d.E-]+ since_start:[\d.E-]+\nLogHelp:first==", lines[^1]);
    }

    [Fact]
    public void Without_timing_lines_errors_are_still_printed()
    {
        var lines = new List<string>();
        void Note(LogLine line) => lines.Add(line.Text);
        _ = (new DebugLoggerOverride(), LogHelpBase.mTimeSinceStartMiliSecond); // the clock tells when it starts
        Log.Written += Note;
        LogHelpBase.bPrintT = false;
        LogHelpBase.LogMessage("time");
        LogHelpBase.LogError("trouble");
        Log.Written -= Note;
        Assert.Matches(@"^\d\d:\d\d\.\d{3}←\d+-trouble$", Assert.Single(lines));
    }

    [Fact]
    public void Stopwatches_go_on_or_are_forgotten()
    {
        Assert.Equal(-1, ObjEx.StopWatch(this, "never"));
        Assert.True(ObjEx.TimeWatch(this, "load"));
        Assert.True(ObjEx.StopWatch(this, "load", isCountTime: true) >= 0);
        Assert.Matches(@"^times: load:[\d.E-]+s\n$", ObjEx.GetWatchStr(clearAll: true, "times: "));
        Assert.Equal(-1, ObjEx.StopWatch(this, "load"));

        ObjEx.TimeSnapshoot(this, "one");
        ObjEx.TimeSnapshoot(this, "two");
        Assert.Matches(@"^one\t[\d.E-]+s\ntwo\t[\d.E-]+s\n$", ObjEx.GetSnapshoots(this, null, ""));
        Assert.Equal("", ObjEx.GetSnapshoots(this, null, ""));
    }
}
