using Scripting;
using War.Script;

namespace War.UI;

// The functions that scripts give to a table.
public sealed partial class ScrollTable
{
    private const float OutOfSight = -10_000;

    private ScriptTable? reports;

    /// <summary>Fills an item with a record.</summary>
    public Action<ScrollItem, int, ScriptTable?>? onItemRender { get; set; }

    /// <summary>The same for C# code.</summary>
    public Action<ScrollItem, int, ScriptTable?>? onItemRenderCS { get; set; }

    /// <summary>Told before an item is destroyed.</summary>
    public Action<ScrollItem, int>? onItemDispose { get; set; }

    /// <summary>Told when an item gets another record. Without it, the item is out of sight until it has been filled.</summary>
    public Action<ScrollItem, int, ScriptTable?>? onPreRender { get; set; }

    public Action? onItemRenderComplete { get; set; }

    /// <summary>If it isn't 0, the global "scroll_table_report" calls the functions, so that it can catch their errors.</summary>
    public int reportError { get; set; }

    private void FindReports()
    {
        reports ??= LuaEnvironment.LuaState?.Globals.Find<ScriptTable>("scroll_table_report");
        if (reports?.Find<Func<int, int>>("getCanReportScrollView") is { } canReport)
            reportError = canReport(reportError);
    }

    private void ForgetScripts()
    {
        records = reports = null;
        onItemRenderCS = onPreRender = null;
        onItemDispose = null;
        onItemRenderComplete = null;
    }

    private void PreRender(ScrollItem item, int record)
    {
        if (onPreRender != null)
            onPreRender(item, record + 1, GetDataFromIndex(record));
        else
            item.Transform.LocalPosition = item.Transform.LocalPosition with { X = OutOfSight };
    }

    private void Fill(ScrollItem item, int record)
    {
        var content = GetDataFromIndex(record);
        if (reportError != 0)
            reports?.Find<Action<ScrollItem, int, ScriptTable?, object?>>("onItemRender")?.Invoke(item, record + 1, content, onItemRender);
        else
            onItemRender?.Invoke(item, record + 1, content);
        onItemRenderCS?.Invoke(item, record + 1, content);
    }

    private void TellDisposed(ScrollItem item, int slot)
    {
        if (reportError != 0)
            reports?.Find<Action<ScrollItem, int, object?>>("onItemDispose")?.Invoke(item, slot + 1, onItemDispose);
        else
            onItemDispose?.Invoke(item, slot + 1);
    }
}
