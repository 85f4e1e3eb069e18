using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace TowerMerge;

public sealed class TowerMergeEnter : MiniGameEntry<TowerMergeEnter>
{
    private const string Table = "casualgame/towermerge/data/static/level.csv";

    public override string gameType => "128";

    /// <summary>The record that the host has kept, or "".</summary>
    public string GetServerDataStr { get; set; } = "";

    /// <summary>Gets the record to be kept.</summary>
    public Action<string>? SendDataCallBack { get; set; }

    /// <summary>Before the level starts over, the host may put the latest record into <see cref="GetServerDataStr"/>.</summary>
    public Action? GetDataCallBack { get; set; }

    public void Save(Tower_SaveData saveData)
    {
        var text = Json.Write(saveData);
        Log.Info("设置游戏数据" + text);
        SendDataCallBack?.Invoke(text);
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        var texts = Load<TextAsset>(TinyLang.GetAbPath("towermerge"));
        yield return texts;
        ReadTexts(texts);

        var levels = Load<TextAsset>(Table);
        yield return levels;
        var table = LevelStatic.Read(levels.Asset.Text);
        _ = table.Get(level - 1) ?? throw new InvalidDataException($"{Table} has no level {level}.");
        StaticPool.destory();
        StaticPool.GetInstance().Register(table);

        var map = Load<SceneObject>("casualgame/towermerge/template/scene/map.template");
        var place = Load<SceneObject>($"casualgame/towermerge/template/scene/{PlaceOf(level)}.template");
        yield return map;
        yield return place;
        Scene.Create(place.Asset, CreateRoot(map.Asset));
        var settings = Tower_Setting.Instance;
        var isNew = string.IsNullOrEmpty(GetServerDataStr);
        var record = isNew ? null : Json.Read<Tower_SaveData>(GetServerDataStr);
        settings.LoadData(record);
        if (record == null && !isNew)
            settings.SaveData = null; // what can't be read may be a server's excuse: nothing is to replace the record
        settings.LevelIndex = level - 1;
        (settings.Close, settings.Reset) = (Close, Reset);
    }

    /// <summary>Each row of the camp's levels has its own.</summary>
    private static string PlaceOf(int level) => level switch { <= 4 => "wood", <= 8 => "beach", _ => "snow" };

    protected override object[] ResultOf(bool won) => [won, won ? 100 : 0];

    protected override void OnDecided(bool won) => Tower_Setting.Instance.Save();

    protected override bool ResetLevel()
    {
        GetDataCallBack?.Invoke();
        return false;
    }
}
