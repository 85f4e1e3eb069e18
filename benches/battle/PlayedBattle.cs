/*
 * Plays one battle in the client and measures it in two ways. Bare plays it without a window, once
 * to warm up and once for the numbers; Drawn puts a TimedDrawing between game and window and
 * compares the whole time with the part spent there. Both begin with Open, which runs frames until
 * the battle is loaded.
 */
using System.Diagnostics;
using Client;
using Engine;
using War.Battle;

namespace Battle.Bench;

internal static class PlayedBattle
{
    private const int Minute = 3600; // in frames

    /// <summary>Seconds of loading, milliseconds of the frames in which most happens, and bytes of those in which nothing begins.</summary>
    public static double[] Bare()
    {
        using var play = new PlayedGame();
        var loading = Open(play);
        PlayOnce(play, static () => { }); // the runtime compiles the better code meanwhile

        var (times, bytes) = (new List<double>(), new List<double>());
        BattlePlayer.Instance!.Replay();
        var (start, before) = (0L, 0L);
        PlayOnce(play, () =>
        {
            // The action comes before each frame, so a call closes the former frame and opens the
            // next. The first call has nothing to close: 3600 calls give 3599 values.
            if (start != 0)
            {
                times.Add(Stopwatch.GetElapsedTime(start).TotalMilliseconds);
                // If times had to grow just now, that counts here too, but so rarely that the
                // median doesn't show it.
                bytes.Add(GC.GetAllocatedBytesForCurrentThread() - before);
            }

            (start, before) = (Stopwatch.GetTimestamp(), GC.GetAllocatedBytesForCurrentThread());
        });

        times.Sort();
        bytes.Sort();
        // Of 3599 sorted values, the time is the one at 3419, which at most 179 exceed, and the
        // bytes are the middle one at 1799.
        return [loading, times[times.Count * 95 / 100], bytes[bytes.Count / 2]];
    }

    /// <summary>How many times as long as the drawing alone the frames take.</summary>
    public static double[] Drawn()
    {
        using var window = new Window("Battle");
        using var play = new PlayedGame();
        Open(play);
        var drawing = new TimedDrawing(window);
        play.Drawing = drawing;
        play.Run(12);

        // The drawing's time has been adding up since the first run, so only its growth from here
        // on counts.
        var (start, before) = (Stopwatch.GetTimestamp(), drawing.Time);
        play.Run(12);
        // 12 s in all with 10 s of drawing give 1.2.
        return [Stopwatch.GetElapsedTime(start) / (drawing.Time - before)];
    }

    private static double Open(PlayedGame play)
    {
        var (start, loading) = (0L, 0.0);
        Start.Open(Options.Read(["--content", "out/bench", "--battle", "full"])!);
        BattleEvent.OnLoadingBegin += () => start = Stopwatch.GetTimestamp();
        BattleEvent.OnLoadingCompleted += () => loading = Stopwatch.GetElapsedTime(start).TotalSeconds;
        // The time stays 0 until loading is completed, and that ends the loop.
        while (loading == 0)
            play.RunFrames();
        return loading;
    }

    /// <summary>A minute, in which each suspension is ended at once.</summary>
    private static void PlayOnce(PlayedGame play, Action eachFrame)
    {
        for (var frame = 0; frame < Minute; frame++)
        {
            eachFrame();
            play.RunFrames();
            // Nobody is there to end a suspension, so the minute would pass in waiting.
            if (BattlePlayer.Instance!.GetPlayingEpisode() is EpisodeSuspend suspension)
                suspension.suspend = false;
        }
    }

    /// <summary>Knows how long the drawing takes.</summary>
    private sealed class TimedDrawing(Window window) : IDrawing
    {
        public TimeSpan Time { get; private set; }

        public void Draw(in View view, DrawList list)
        {
            var start = Stopwatch.GetTimestamp();
            window.Draw(view, list);
            Time += Stopwatch.GetElapsedTime(start);
        }

        public void Present()
        {
            var start = Stopwatch.GetTimestamp();
            window.Present();
            Time += Stopwatch.GetElapsedTime(start);
        }

        public void Read(RenderTexture texture)
        {
            var start = Stopwatch.GetTimestamp();
            window.Read(texture);
            Time += Stopwatch.GetElapsedTime(start);
        }

        /// <summary>
        /// Not timed, so whatever this takes counts as the game's own time.
        /// </summary>
        public void WarmUp(Material material) => window.WarmUp(material);

        public Texture Capture() => window.Capture();
    }
}
