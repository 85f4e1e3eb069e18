using System.Globalization;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.SampleFrame02;

namespace VeskBrainTeaser.Scripts.CSharp.Data.Static;

/// <summary>A table in a text. It is there some time after it was first asked for.</summary>
public abstract class TextStatic(string name) : IStatic
{
    private List<List<string>> rows = [];

    /// <summary>Whether the host has answered.</summary>
    public bool IsRead { get; private set; }

    public int Count => Math.Max(0, rows.Count - 1);

    public void Parse() => ResMgr.Instance.LoadAsync<TextAsset>(name, Take);

    protected List<string> Row(int number) => rows[number];

    protected virtual void OnRead()
    {
    }

    private void Take(TextAsset? text)
    {
        if (text != null)
            rows = MyReadCSV.ReadAB(text);
        else
            Log.Error($"The table \"{name}\" is missing.");
        IsRead = true;
        OnRead();
    }
}

/// <summary>Which levels there are, with the keys of their texts.</summary>
public sealed class LevelStatic() : TextStatic("level")
{
    /// <param name="key">From 1.</param>
    public LevelStaticItem GetByKey(int key) => new(Row(key));
}

public sealed class LevelStaticItem(List<string> cells)
{
    public int Id => int.Parse(cells[0], CultureInfo.InvariantCulture);

    /// <summary>The number in the name of its template.</summary>
    public int Level => int.Parse(cells[1], CultureInfo.InvariantCulture);

    public string Tips => I18nUtil.Get(cells[2]);

    public string EndEffect => cells[3];

    public string EndTips => I18nUtil.Get(cells[4]);

    public string Title => I18nUtil.Get(cells[5]);
}

/// <summary>The game's texts, with one column for each language.</summary>
public sealed class I18nStatic() : TextStatic("i18n")
{
    /// <param name="index">From 1.</param>
    public I18nStaticItem Get(int index) => new(Row(index));

    protected override void OnRead() => I18nUtil.Instance.init();
}

public sealed class I18nStaticItem(List<string> cells)
{
    public string Key => cells[1];

    public string ZhCn => cells[2];

    public string EnUs => cells[3];

    public string EsEs => cells[6];

    public string PtPt => cells[9];
}
