using Engine;
using Vesk.MiniGameBase;

namespace WheelScribble;

/// <summary>A bicycle race on wheels that the player draws, and draws anew whenever the land changes.</summary>
public sealed class WheelScribbleEnter : MiniGameEntry<WheelScribbleEnter>
{
    private const string Folder = "casualgame/wheelscribble/template/levelcomponents/";

    /// <summary>Where the things of this race find each other.</summary>
    public MyGameManager Race { get; private set; } = new();

    protected override bool IsWonBySuspending => true;

    protected override IEnumerator<Wait> Build(int level)
    {
        var row = LevelData.Getdata(level);
        var game = Load<SceneObject>(Folder + "game.template");
        var scene = Load<SceneObject>($"{Folder}scene{row.cjxuhao + 1}.template");
        var end = Load<SceneObject>(Folder + "end.template");
        var rider = Load<SceneObject>($"{Folder}player{row.playxuhao + 1}.template");
        var track = Load<SceneObject>($"{Folder}newlevel{level}.template");
        var texts = Load<TextAsset>("casualgame/wheelscribble/tablecsv/lang.csv");
        yield return game;
        yield return scene;
        yield return end;
        yield return rider;
        yield return track;
        yield return texts;

        ReadTexts(texts);
        Log.Info($"当前进入得场景：{level}");
        Race = new MyGameManager { leveNum = level };
        var layer = Layers.Find("L15");
        Layers.Collisions3D[layer, layer] = false; // riders pass through each other

        var root = CreateRoot(game.Asset);
        var place = Scene.Create(scene.Asset, root).Get<Places>().Create(level);
        var parent = root.Get<WheelScribbleLevelEnter>().parentObj;
        var finish = Scene.Create(end.Asset, parent).Get<EndEffect>();
        Scene.Create(track.Asset, parent).Get<Track>().Lay(finish, place.TrackColors);
        root.Get<GameDetermine>(In.AllChildren).Place(rider.Asset, row.AIkNum > 0);
        if (place.Clothes != null)
            place.Clothes.Sample(Race.changjcaozuo.mankongzhi.Object, 0);
        Log.Info("加载关卡完成：");
    }

    protected override void OnClear() => Race = new MyGameManager();
}
