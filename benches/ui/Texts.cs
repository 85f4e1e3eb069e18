/*
 * Times how long a text of 2000 characters with 50 sprites takes to lay out again when a number in
 * it changes, and how much memory that costs. AreQuick has Make build the text and its atlas, and
 * Write prepare all versions. It then assigns one version per frame, and only the rounds after the
 * warm-up count. The medians must stay under 2 ms and within the size of the string itself.
 */
using System.Diagnostics;
using System.Text;
using Engine;
using War.UI.InlineSprites;

namespace Ui.Bench;

/// <summary>A long text with pictures in its lines, in which a number changes.</summary>
internal static class Texts
{
    private const int Length = 2000;
    private const int Sprites = 50;
    private const int Warmup = 600;
    private const int Rounds = 200;
    private const double MostMilliseconds = 2;

    public static bool AreQuick()
    {
        Game.Reset();
        var text = Make();
        // Written beforehand, so that building the strings counts neither as time nor as garbage.
        var versions = Enumerable.Range(0, Warmup + Rounds).Select(Write).ToArray();
        var (times, garbage) = (new double[Rounds], new long[Rounds]);
        for (var i = 0; i < versions.Length; i++)
        {
            if (i < Warmup && i % 100 == 0)
                Thread.Sleep(200); // the runtime compiles the better code meanwhile
            var bytes = GC.GetAllocatedBytesForCurrentThread();
            var start = Stopwatch.GetTimestamp();
            text.text = versions[i];
            // Reads sizes and shape at once, so that work which the assignment puts off still
            // falls within the clock.
            _ = (text.preferredWidth, text.preferredHeight, text.Shape);
            if (i >= Warmup)
                (times[i - Warmup], garbage[i - Warmup]) = (Stopwatch.GetElapsedTime(start).TotalMilliseconds, GC.GetAllocatedBytesForCurrentThread() - bytes);
            // Outside the measure, as time and bytes have been taken by now.
            Game.RunFrame(1 / 60f);
        }

        // Takes the middle of the sorted values, so that a few disturbed rounds don't decide.
        var (time, waste) = (times.Order().ElementAt(Rounds / 2), garbage.Order().ElementAt(Rounds / 2));
        // For 2000 characters this is 2000 * 2 + 32 = 4032 bytes.
        var size = (text.Content.Length * sizeof(char)) + 32; // with the head of a string
        Console.WriteLine($"a number changes in a text of {Length:N0} characters with {Sprites} sprites: {time:F2} ms and {waste:N0} bytes (promised: under {MostMilliseconds} ms and the {size:N0} bytes of the text)");
        return time < MostMilliseconds && waste <= size;
    }

    private static InlineText Make()
    {
        var canvas = Scene.Create("Canvas");
        canvas.Add<Canvas>();
        var group = new SpriteFrameGroup { Tag = "coin", Size = 30, ListSpriteFrameInfo = [new SpriteFrameInfo()] };
        var graphic = Scene.Create("Atlas", canvas).Add<SpriteGraphic>();
        graphic.m_spriteAsset = new SpriteAsset { IsStatic = true, ListSpriteGroup = [group] };
        var manager = canvas.Add<InlineManager>();
        manager._spriteGraphics.Add(graphic);
        manager.Enabled = false; // looks for atlases when it is enabled
        manager.Enabled = true;

        var text = Scene.Create("Text", canvas).Add<InlineText>();
        text.UiRect.SizeDelta = new(700, 2000);
        text.FontSize = 24;
        return text;
    }

    /// <summary>
    /// The numbers run from 1000 to 1799, all of four digits, so the versions have one length and
    /// differ only there.
    /// </summary>
    private static string Write(int number)
    {
        var text = new StringBuilder($"You have {1000 + number} coins. ");
        // The opening has 21 characters and each sentence 34, so all 50 sprites end at 1721,
        // before the cut at 2000.
        for (var i = 0; i < Sprites; i++)
            text.Append("Buy a boat for 30 [0&coin] today. ");
        while (text.Length < Length)
            text.Append("and so on ");
        return text.ToString(0, Length);
    }
}
