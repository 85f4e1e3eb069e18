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

    /// <summary>Tells that an item is going to show another record.</summary>
    public void PreRender(ScrollItem item, int index)
    {
        if (onPreRender != null)
            onPreRender(item, index + 1, GetDataFromIndex(index));
        else
            onLocalPreRender(item, index);
    }

    /// <summary>Brings an item out of sight until it has been filled.</summary>
    public void onLocalPreRender(ScrollItem item, int index) =>
        item.Transform.LocalPosition = item.Transform.LocalPosition with { X = OutOfSight };

    /// <summary>Has an item filled by the function that catches errors.</summary>
    /// <param name="index">Counts from 1, as that of the next method.</param>
    public void CallLuaFunctionItem(ScrollItem item, int index, ScriptTable? record) =>
        reports?.Find<Action<ScrollItem, int, ScriptTable?, object?>>("onItemRender")?.Invoke(item, index, record, onItemRender);

    public void CallLuaFunctionDispose(ScrollItem item, int index) =>
        reports?.Find<Action<ScrollItem, int, object?>>("onItemDispose")?.Invoke(item, index, onItemDispose);

    private void Fill(ScrollItem item, int record)
    {
        var content = GetDataFromIndex(record);
        if (reportError != 0)
            CallLuaFunctionItem(item, record + 1, content);
        else
            onItemRender?.Invoke(item, record + 1, content);
        onItemRenderCS?.Invoke(item, record + 1, content);
    }

    /// <summary>Tells that an item is going to be destroyed.</summary>
    public void ItemDispose(ScrollItem item, int index)
    {
        if (reportError != 0)
            CallLuaFunctionDispose(item, index + 1);
        else
            onItemDispose?.Invoke(item, index + 1);
    }
}
