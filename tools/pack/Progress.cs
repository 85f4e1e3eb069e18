using System.Diagnostics;

namespace Pack;

/// <summary>Tells every second how far the work is; where nobody looks on, with a line a minute.</summary>
internal sealed class Progress : IDisposable
{
    private readonly ManualResetEventSlim done = new();
    private readonly Thread teller; // a thread of its own, since the work takes all others

    public Progress()
    {
        teller = new Thread(Tell) { IsBackground = true };
        teller.Start();
    }

    public int Percent { get; set; }

    public void Dispose()
    {
        done.Set();
        teller.Join();
    }

    private void Tell()
    {
        var isSeen = !Console.IsOutputRedirected;
        var watch = Stopwatch.StartNew();
        while (!done.Wait(TimeSpan.FromSeconds(isSeen ? 1 : 60)))
        {
            var line = $"Packing: {Percent} %, {watch.Elapsed.TotalSeconds:0} s";
            if (isSeen)
                Console.Write($"\r{line} ");
            else
                Console.Error.WriteLine(line);
        }

        if (isSeen)
            Console.Write($"\r{"",40}\r");
    }
}
