using System.Diagnostics;
using System.Globalization;
using System.Text;
using Engine;

namespace War.Script;

/// <summary>A figure, with the lowest and the highest that it has been.</summary>
public sealed class ProfValue
{
    public long current;
    public long min = 9999;
    public long max;
}

/// <summary>A button that opens a panel of figures: frames, memory, drawing.</summary>
public sealed partial class ProfileStatsScript : Component
{
    /// <summary>The frames of the present measurement, and the seconds that they took.</summary>
    [NotStored]
    public int m_fpsCount;

    [NotStored]
    public float m_fpsDeltaTime;

    [NotStored]
    public int fps;

    [NotStored]
    public string statsText = "";

    [NotStored]
    public Dictionary<string, ProfValue> profValues = [];

    private const int FramesMeasured = 60;
    private const long Megabyte = 1024 * 1024;

    private static readonly Process process = Process.GetCurrentProcess();

    private readonly StringBuilder text = new(500);
    private Func<string, double>? countScripts;

    public ProfValue UpdateValue(string key, long value, StringBuilder sb)
    {
        if (!profValues.TryGetValue(key, out var known))
            profValues[key] = known = new ProfValue();
        (known.current, known.min, known.max) = (value, Math.Min(known.min, value), Math.Max(known.max, value));
        sb.AppendLine(CultureInfo.InvariantCulture, $"{key}:[{known.current}, {known.min}, {known.max}]");
        return known;
    }

    public void UpdateFps()
    {
        m_fpsCount++;
        m_fpsDeltaTime += Time.Step;
        if (m_fpsCount % FramesMeasured != 0)
            return;

        fps = m_fpsDeltaTime > 0 ? (int)MathF.Ceiling(FramesMeasured / m_fpsDeltaTime) : 0;
        (m_fpsCount, m_fpsDeltaTime) = (1, 0);
    }

    protected override void OnEnable() => DrawCounts.IsOn = true;

    protected override void OnDisable() => DrawCounts.IsOn = false;

    protected override void OnStart() => AddPanel();

    protected override void OnUpdate()
    {
        UpdateFps();
        text.Clear();
        text.AppendLine("-------------FPS---------------");
        UpdateValue("targetFrameRate", Time.TargetFrameRate, text);
        UpdateValue("FPS", fps, text);
        text.AppendLine("-------------Profiler------------");
        AddMemory();
        text.AppendLine("-------------Render------------");
        UpdateValue("Material Changes", DrawCounts.MaterialChanges, text);
        UpdateValue("Draw Calls", DrawCounts.Calls, text);
        UpdateValue("Vertices", DrawCounts.Vertices, text);
        statsText = text.ToString();
        ShowText();
    }

    /// <summary>In megabytes.</summary>
    private void AddMemory()
    {
        process.Refresh();
        var (reserved, allocated) = (process.PrivateMemorySize64, Math.Min(process.WorkingSet64, process.PrivateMemorySize64));
        UpdateValue("HeapReserved", GC.GetGCMemoryInfo().TotalCommittedBytes / Megabyte, text);
        UpdateValue("HeapUsed", GC.GetTotalMemory(forceFullCollection: false) / Megabyte, text);
        UpdateValue("NativeReserved", reserved / Megabyte, text);
        UpdateValue("NativeUnused", (reserved - allocated) / Megabyte, text);
        UpdateValue("NativeAllocated", allocated / Megabyte, text);

        countScripts ??= LuaEnvironment.LuaState?.Globals.Find<Func<string, double>>("collectgarbage");
        UpdateValue("LuaMemory", (long)((countScripts?.Invoke("count") ?? 0) / 1024), text);
    }
}
