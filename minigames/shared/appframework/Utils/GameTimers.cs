using System.Globalization;
using Engine;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;

/// <summary>Calls methods again and again, each at most once a frame. A method has one timer.</summary>
public sealed class GameTimers : BaseManager<GameTimers>
{
    private const float MostLeft = 0.03f; // what is later than that isn't made up for

    private readonly Dictionary<Action<object?>, TimerEntry> items = [];
    private readonly List<Action<object?>> due = [];

    /// <summary>How often the method that is being called will be called again; 0 also for those without an end.</summary>
    public int repeat { get; private set; }

    /// <summary>Adds a timer in real time, or starts it over.</summary>
    /// <param name="interval">In seconds.</param>
    /// <param name="repeat">How often; 0 is for ever.</param>
    public void Add(float interval, int repeat, Action<object?> callback, object? param = null) => Set(interval, repeat, isReal: true, callback, param);

    /// <summary>The same in game time.</summary>
    public void AddIgnoreTimeScale(float interval, int repeat, Action<object?> callback) => Set(interval, repeat, isReal: false, callback, null);

    public void AddUpdate(Action<object?> callback, object? param = null) => Add(0, 0, callback, param);

    public bool Exists(Action<object?> callback) => items.ContainsKey(callback);

    public void Remove(Action<object?> callback) => items.Remove(callback);

    protected override void OnUpdate()
    {
        due.Clear();
        foreach (var (callback, item) in items)
        {
            item.Elapsed += item.IsReal ? Time.RealStep : Time.Step;
            if (item.Elapsed >= item.Interval)
                due.Add(callback);
        }

        foreach (var callback in due)
            if (items.TryGetValue(callback, out var item) && item.Elapsed >= item.Interval) // another one may have removed it, or started it over
                Call(callback, item);
    }

    private void Set(float interval, int repeat, bool isReal, Action<object?>? callback, object? param)
    {
        if (callback == null) // as from a script
            Log.Warning(string.Create(CultureInfo.InvariantCulture, $"timer callback is null, {interval},{repeat}"));
        else
            items[callback] = new TimerEntry { Interval = interval, Repeat = repeat, IsReal = isReal, Param = param };
    }

    private void Call(Action<object?> callback, TimerEntry item)
    {
        item.Elapsed -= item.Interval;
        if (item.Elapsed > MostLeft)
            item.Elapsed = 0;
        if (item.Repeat > 0 && --item.Repeat == 0)
            items.Remove(callback);
        repeat = item.Repeat;
        try
        {
            callback(item.Param);
        }
        catch (Exception error) // the other timers go on
        {
            items.Remove(callback);
            Log.Error(error, $"a timer of {item.Interval} seconds, {item.Repeat} calls left");
        }
    }

    private sealed class TimerEntry
    {
        public float Interval;
        public int Repeat;
        public bool IsReal;
        public object? Param;
        public float Elapsed;
    }
}
