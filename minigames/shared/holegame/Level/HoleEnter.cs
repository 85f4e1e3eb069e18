using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace HoleGame;

/// <summary>The entry of a game in which a hole swallows things and throws them at a boss.</summary>
public abstract class HoleEnter<T> : MiniGameEntry<T> where T : HoleEnter<T>, new()
{
    // The same as those of other games, for hosts that know them by these names.
    public static float feffectVolume { get => effectVolume; set => effectVolume = value; }

    public static float fbgmVolume { get => bgmVolume; set => bgmVolume = value; }

    /// <summary>The game's folder in "casualgame".</summary>
    protected abstract string Folder { get; }

    protected override bool IsWonBySuspending => true;

    /// <summary>The same as <see cref="MiniGameEntry.Resume"/>, for hosts that know it by this name.</summary>
    public void SetStatePlay() => Resume();

    protected override IEnumerator<Wait> Build(int level)
    {
        var game = Load<SceneObject>($"casualgame/{Folder}/template/levelcomponents/game.template");
        var field = Load<SceneObject>($"casualgame/{Folder}/template/levelcomponents/level{level}.template");
        var texts = Load<TextAsset>(TinyLang.GetAbPath(Folder));
        yield return game;
        yield return field;
        yield return texts;

        ReadTexts(texts);
        GameManager.Getinstance.Begin(level);
        Log.Info($"当前关卡ID：{level}");
        SetEnvironment(LevelData.GetData());
        CreateRoot(game.Asset).Get<LevelEnter>().Init(field.Asset, Success, Fail);
    }

    protected override void OnDecided(bool won) => Rocker.bfinish = true;

    /// <summary>Before the level comes to life. The client's own settings come back by themselves.</summary>
    protected virtual void SetEnvironment(Levels row)
    {
    }
}
