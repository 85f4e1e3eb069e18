using Engine;

namespace Bridges;

/// <summary>Stays when the scene is loaded anew.</summary>
public sealed class BraskKeepAcrossScenes : Component
{
    protected override void OnCreate() => Scene.Keep(Object);
}

/// <summary>Names objects in a file of its own, by two lists of the same length.</summary>
public sealed class OutlineRefersSO : DataAsset
{
    public string description = "";
    public List<string> names = [];
    public List<EngineObject?> nodes = [];

    /// <summary>Null if there is none of that name.</summary>
    public EngineObject? Get(string name) => Get(names.IndexOf(name) + 1);

    /// <param name="index">From 1, as scripts count.</param>
    public EngineObject? Get(int index) => index >= 1 && index <= nodes.Count ? nodes[index - 1] : null;

    /// <summary>Forgets the names of what is gone.</summary>
    public void ClearEmpty()
    {
        if (names.Count != nodes.Count)
        {
            Log.Error("not same count!");
            return;
        }

        for (var i = nodes.Count - 1; i >= 0; i--)
        {
            if (nodes[i] != null)
                continue;

            names.RemoveAt(i);
            nodes.RemoveAt(i);
        }
    }
}
