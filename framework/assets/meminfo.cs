using System.Globalization;
using Engine;

namespace War.Base;

#pragma warning disable CS8981 // scripts know them by these names

/// <summary>What Linux tells of the memory, in kilobytes.</summary>
public struct meminf
{
    public int memtotal;
    public int memfree;
    public int active;
    public int inactive;
    public int cached;
    public int swapcached;
    public int swaptotal;
    public int swapfree;
    public int memavailable;
}

public static class meminfo
{
    public static meminf minf
    {
        get => Statics<State>.Now.Read;
        set => Statics<State>.Now.Read = value;
    }

    /// <summary>What programs can still get, in megabytes.</summary>
    public static int getAvailableMem() => minf.memavailable / 1024;

    /// <param name="useCache">Whether what was read last will do.</param>
    /// <returns>Whether the figures are known.</returns>
    public static bool getMemInfo(bool useCache = false) => useCache ? getAvailableMem() != 0 : getMemInfoAndroid();

    public static bool getMemInfoAndroid()
    {
        const string file = "/proc/meminfo";
        if (!File.Exists(file))
            return false;

        var read = new Dictionary<string, int>();
        foreach (var line in File.ReadLines(file))
            if (line.ToLowerInvariant().Split(':') is [var name, var value])
                read[name] = int.TryParse(value.Replace("kb", ""), NumberStyles.Integer, CultureInfo.InvariantCulture, out var number) ? number : 0;

        minf = new meminf
        {
            memtotal = read.GetValueOrDefault("memtotal"),
            memfree = read.GetValueOrDefault("memfree"),
            active = read.GetValueOrDefault("active"),
            inactive = read.GetValueOrDefault("inactive"),
            cached = read.GetValueOrDefault("cached"),
            swapcached = read.GetValueOrDefault("swapcached"),
            swaptotal = read.GetValueOrDefault("swaptotal"),
            swapfree = read.GetValueOrDefault("swapfree"),
            memavailable = read.GetValueOrDefault("memavailable"),
        };
        return true;
    }

    private sealed class State
    {
        public meminf Read;
    }
}
