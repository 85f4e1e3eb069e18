using Engine;
using War.Common;

/// <summary>Tags by which resources are gathered for export.</summary>
public class ResTag : Component
{
    public string cTag = "mini";
    public List<ResTagItem> tags = [];
    public string parseList = "";
    public string? parsefile;

    public List<string> GetTags() => [.. tags.Select(static item => item.tag)];

    public static string ToJson(object obj) => Json.Write(obj);

    public static T? ToObj<T>(string json) where T : class => Json.Read<T>(json);
}

public class ResTagItem
{
    public string tag = "";
    public List<EngineObject> adds = [];
    public List<string> list = [];
    public List<string> clist = [];

    public void ClearAddList() => adds = [];

    public void ClearList() => list = [];

    // Only where resources are gathered do these three find and write anything.
    public void addList()
    {
    }

    public string? ExportTag() => Export("");

    public string? Export(string path) => null;

    /// <summary>Copies the list, a line for each entry.</summary>
    public void ExportClipBoard()
    {
        Clipboard.Text = string.Concat(list.Select(static entry => entry + "\n"));
        Log.Info("已经添加到粘贴板");
    }

    /// <summary>Adds what was copied, cut at the blanks.</summary>
    public void ImportClipBoard() => list.AddRange(ComposedText.Of(Clipboard.Text).Split(' '));
}
