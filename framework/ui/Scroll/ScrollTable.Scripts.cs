using Engine;
using Scripting;
using War.Script;

namespace War.UI;

// The functions that scripts give to a table.
public sealed partial class ScrollTable
{
    private const float OutOfSight = -10_000;

    /// <summary>Code that gives the functions below when they are first needed, unless scripts have set their own.</summary>
    public static string DataInsertStr { get => Now.DataInsertStr; set => Now.DataInsertStr = value; }

    public static string DataRemoveStr { get => Now.DataRemoveStr; set => Now.DataRemoveStr = value; }

    public static string DataGetLenStr { get => Now.DataGetLenStr; set => Now.DataGetLenStr = value; }

    /// <summary>How all tables put a record among their data: it gets the record, its place from 1 on, and the table.</summary>
    public static Action<object?, int, ScrollTable>? onDataInsert { get => Now.OnDataInsert; set => Now.OnDataInsert = value; }

    /// <summary>How they take one out: it gets the data, its place, and the table.</summary>
    public static Action<ScriptTable, int, ScrollTable>? onDataRemove { get => Now.OnDataRemove; set => Now.OnDataRemove = value; }

    /// <summary>How they count their data.</summary>
    public static Func<ScriptTable, int>? onGetLen { get => Now.OnGetLen; set => Now.OnGetLen = value; }

    private static State Now => Statics<State>.Now;

    /// <summary>Fills an item with a record.</summary>
    public Action<ScrollItem, int, ScriptTable?>? onItemRender { get; set; }

    /// <summary>The same for C# code.</summary>
    public Action<ScrollItem, int, ScriptTable?>? onItemRenderCS { get; set; }

    /// <summary>Told before an item is destroyed.</summary>
    public Action<ScrollItem, int>? onItemDispose { get; set; }

    /// <summary>Told when an item gets another record. Without it, the item is out of sight until it has been filled.</summary>
    public Action<ScrollItem, int, ScriptTable?>? onPreRender { get; set; }

    public Action? onItemRenderComplete { get; set; }

    /// <summary>If it isn't 0, others call the functions, so that they can catch their errors: …</summary>
    public int reportError { get; set; }

    /// <summary>… "onItemRender" and "onItemDispose" of this table, which is the global "scroll_table_report" if scripts set none, …</summary>
    public ScriptTable? scrollReport { get; set; }

    /// <summary>… or these.</summary>
    public Action<ScrollItem, int, ScriptTable?, object?>? onItemRenderReport { get; set; }

    public Action<ScrollItem, int, object?>? onItemDisposeReport { get; set; }

    private static int Count(ScriptTable? data)
    {
        if (data == null)
            return 0;

        if (onGetLen == null)
        {
            data.State.Run(DataGetLenStr, "Init");
            onGetLen = data.State.Globals.Find<Func<ScriptTable, int>>(nameof(onGetLen));
        }

        return onGetLen!(data);
    }

    private static T? Make<T>(string code, string name)
        where T : Delegate => (LuaEnvironment.LuaState?.Run(code, name)[0] as ScriptFunction)?.As<T>();

    private void FindReports()
    {
        scrollReport ??= LuaEnvironment.LuaState?.Globals.Find<ScriptTable>("scroll_table_report");
        if (scrollReport?.Find<Func<int, int>>("getCanReportScrollView") is { } canReport)
            reportError = canReport(reportError);
    }

    private void ForgetScripts()
    {
        records = scrollReport = null;
        (onItemRenderReport, onItemDisposeReport) = (null, null);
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
        (onItemRenderReport ??= scrollReport?.Find<Action<ScrollItem, int, ScriptTable?, object?>>("onItemRender"))?.Invoke(item, index, record, onItemRender);

    public void CallLuaFunctionDispose(ScrollItem item, int index) =>
        (onItemDisposeReport ??= scrollReport?.Find<Action<ScrollItem, int, object?>>("onItemDispose"))?.Invoke(item, index, onItemDispose);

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

    private sealed class State
    {
        public string DataInsertStr =
            "return function(data,index,script)\r\n      if script.data==nil then script.data={} end\r\n      table.insert(script.data,index,data)\r\nend";
        public string DataRemoveStr = "return function(data,index,script)\r\n      table.remove(data,index)\r\nend";
        public string DataGetLenStr = "onGetLen = function(data)\r\n      return data and #data\r\nend";
        public Action? OnScrollToComplete;
        public Action<object?, int, ScrollTable>? OnDataInsert;
        public Action<ScriptTable, int, ScrollTable>? OnDataRemove;
        public Func<ScriptTable, int>? OnGetLen;
    }
}
