using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.Common;

public enum HintType
{
    STRING,

    /// <summary>The hint is the path of a picture.</summary>
    IMAGE,

    /// <summary>The puzzle shows it itself.</summary>
    OTHER,
}

/// <summary>A level's texts in one language.</summary>
public sealed class LevelInfo
{
    /// <summary>The number in the name of its template.</summary>
    public int Index { get; init; }

    /// <summary>The last words.</summary>
    public string TAG { get; init; } = "";

    public string Hint { get; init; } = "";

    public string Title { get; init; } = "";

    /// <summary>For a level in the dark.</summary>
    public Color TitleColor { get; set; } = new(0.15f, 0.18f, 0.37f);

    public string EndEffect { get; init; } = "";

    public HintType hintType { get; init; }
}

/// <summary>What is known of the levels, in each language that has been used.</summary>
public sealed class LevelConfig : BaseManager<LevelConfig>
{
    private static readonly int[] dark = [9, 13];

    private readonly Dictionary<LanguageType, List<LevelInfo>> infos = [];

    public List<LevelInfo> Infos(LanguageType language)
    {
        if (infos.TryGetValue(language, out var known))
            return known;

        var table = StaticPool.Get<LevelStatic>();
        return infos[language] = [.. Enumerable.Range(1, table.Count).Select(key => Describe(table.GetByKey(key), language))];
    }

    private static LevelInfo Describe(LevelStaticItem row, LanguageType language)
    {
        var hint = row.Tips;
        var info = new LevelInfo
        {
            Index = row.Level,
            TAG = row.EndTips,
            Hint = hint,
            Title = row.Title,
            EndEffect = row.EndEffect,
            hintType = language != LanguageType.en_us && hint.Contains("help") ? HintType.IMAGE : hint.Contains("other") ? HintType.OTHER : HintType.STRING,
        };
        if (dark.Contains(info.Index))
            info.TitleColor = Color.White;
        return info;
    }
}
