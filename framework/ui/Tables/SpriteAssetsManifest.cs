using Engine;

namespace War.UI;

/// <summary>A part of a large table of sprites, which stands in a bundle of its own.</summary>
public class SpriteSubAssets : DataAsset, IStoredHooks
{
    [Stored]
    private List<Sprite> m_SpriteList = [];

    [Stored]
    private string m_Source = "";

    private Dictionary<string, Sprite> byName = [];

    /// <summary>The name of the whole table.</summary>
    public string Source
    {
        get => m_Source;
        set => m_Source = value;
    }

    public Sprite? GetSpriteByName(string name) => byName.GetValueOrDefault(name);

    public Sprite GetSpriteByIndex(int index) => m_SpriteList[index];

    public int GetSpriteCount() => m_SpriteList.Count;

    public void Initialize(string source, List<Sprite> sprites)
    {
        m_Source = source;
        m_SpriteList = [];
        byName = [];
        foreach (var sprite in sprites)
        {
            if (byName.TryAdd(Assets.NameOf(sprite), sprite))
                m_SpriteList.Add(sprite);
            else
                Log.Error("SpriteSubAssets里不能存在同名资源：" + Assets.NameOf(sprite));
        }
    }

    public void AfterRead()
    {
        byName = [];
        for (var i = 0; i < m_SpriteList.Count; i++)
        {
            if (m_SpriteList[i] != null)
                byName[Assets.NameOf(m_SpriteList[i])] = m_SpriteList[i];
            else
                Log.Error($"{m_Source}SpriteSubAssets index: {i} None");
        }
    }
}

/// <summary>Knows in which bundle each sprite of a large table is.</summary>
public class SpriteAssetsManifest : DataAsset, IStoredHooks
{
    [Stored]
    private List<AssetDependence> m_Assets = [];

    private Dictionary<string, Table> tables = [];

    /// <param name="subAssetsAb">The bundles of the parts, in their order.</param>
    public void SetManifest(string source, List<SpriteSubAssets> subAssets, List<string> subAssetsAb)
    {
        RemoveManifest(source);
        var table = tables[source] = new Table();
        for (var part = 0; part < subAssets.Count; part++)
        {
            for (var i = 0; i < subAssets[part].GetSpriteCount(); i++)
            {
                var name = Assets.NameOf(subAssets[part].GetSpriteByIndex(i));
                var record = new AssetDependence { AssetName = name, From = subAssetsAb[part], Source = source, Index = i };
                if (!table.ByName.TryAdd(name, record))
                {
                    Log.Error($"{source}里不能存在同名资源：{name}");
                    continue;
                }

                table.ByIndex[i] = record;
                m_Assets.Add(record);
            }
        }
    }

    public void RemoveManifest(string source)
    {
        if (tables.Remove(source))
            m_Assets.RemoveAll(record => record.Source == source);
    }

    public bool HasManifest(string source) => tables.ContainsKey(source);

    public string? GetSpriteFrom(string source, string name) => tables.GetValueOrDefault(source)?.ByName.GetValueOrDefault(name)?.From;

    /// <param name="index">The place in its part; the last part that has such a place counts.</param>
    public string? GetSpriteFromByIndex(string source, int index) => tables.GetValueOrDefault(source)?.ByIndex.GetValueOrDefault(index)?.From;

    public void AfterRead()
    {
        tables = [];
        foreach (var record in m_Assets)
        {
            if (!tables.TryGetValue(record.Source, out var table))
                tables[record.Source] = table = new Table();
            table.ByName[record.AssetName] = table.ByIndex[record.Index] = record;
        }
    }

    /// <summary>Where a sprite is.</summary>
    public sealed class AssetDependence
    {
        public string AssetName = "";

        /// <summary>The bundle.</summary>
        public string From = "";

        /// <summary>The table.</summary>
        public string Source = "";

        /// <summary>The place in its part of the table.</summary>
        public int Index;
    }

    private sealed class Table
    {
        public Dictionary<string, AssetDependence> ByName { get; } = [];

        public Dictionary<int, AssetDependence> ByIndex { get; } = [];
    }
}
