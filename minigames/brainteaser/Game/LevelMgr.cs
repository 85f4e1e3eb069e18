using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.Common;

/// <summary>Opens and closes levels, whose templates it keeps.</summary>
public sealed class LevelMgr : BaseManager<LevelMgr>
{
    private const int MostLevels = 90; // until the table is there

    private readonly Dictionary<int, SceneObject> levels = [];
    private int wanted;

    public SceneObject? curLevel { get; private set; }

    public int MaxLevel => StaticPool.Get<LevelStatic>() is { Count: > 0 } table ? table.Count : MostLevels;

    /// <summary>Loads the level that the player is at.</summary>
    public void PreloadFirst() => Load(GameDataMgr.Instance.LevelIndex, static () => EventManager.Instance.TriggerEvent(EventDefine.LEVELLOAD));

    /// <summary>Plays a level from its beginning.</summary>
    public void Open(int index)
    {
        CloseCur();
        wanted = index;
        GameDataMgr.Instance.LevelIndex = index;
        Load(index, () =>
        {
            if (wanted != index || !levels.TryGetValue(index, out var template))
                return;

            CloseCur();
            wanted = index;
            curLevel = Scene.Create(template);
            EventManager.Instance.TriggerEvent(EventDefine.START_LEVEL);
        });
    }

    public void OpenNext()
    {
        var data = GameDataMgr.Instance;
        if (data.LevelIndex == MaxLevel)
            data.PassedIndex = MaxLevel;
        Open((data.LevelIndex % MaxLevel) + 1);
    }

    /// <summary>Moves on to the next level, if this one has been passed, without opening it.</summary>
    public void ContinueNext()
    {
        var data = GameDataMgr.Instance;
        if (data.PassedIndex >= data.LevelIndex)
            data.LevelIndex = (data.LevelIndex % MaxLevel) + 1;
    }

    public void CloseCur()
    {
        wanted = 0;
        if (curLevel != null)
            curLevel.DestroyNow();
        curLevel = null;
    }

    private void Load(int index, Action done)
    {
        if (levels.ContainsKey(index))
        {
            done();
            return;
        }

        var name = $"Level/Level{LevelConfig.Instance.Infos(Plugins.Morvane.QeltCore.ResourceManager.ResourceLoad.CurLang)[index - 1].Index}";
        ResMgr.Instance.LoadAsync<SceneObject>(name, template =>
        {
            if (template != null)
                levels[index] = template;
            else
                Log.Error("not find level");
            done();
        });
    }
}
