using System.Text;
using Engine;
using Engine.Tests;
using War.Base;
using War.Battle;

namespace Battle.Tests;

/// <summary>A stage with twelve places, actors without looks, and a player who is told a battle line by line.</summary>
public abstract class BattleTest : EngineTest
{
    protected BattleTest()
    {
        Scene.Create("Loader").Add<AssetBundleManager>();
        AssetBundleManager.AssetBundleManifestObject = new BundleManifest();
        SceneObjectPool.Initialize();
        Write("engine.json", """{ "SortingLayers": ["Default", "Hud", "HeroLayer1", "HudLayer1", "Jumpout"] }""");

        var places = Enumerable.Range(0, 12).ToList();
        AddBundle("stage.template", $$"""
            { "namespace": "War.Battle", "name": "Stage",
              "BattleComponentHub": { "battleCamera": "/Camera", "input": "/", "actorManager": "/", "weaponManager": "/", "hudManager": "/Huds" },
              "BattleInput": {}, "BattleActorManager": { "nodeList": [{{string.Join(", ", places.Select(static place => $"\"/Node/{place}\""))}}] }, "BattleLayoutDescriptor": {},
              "BattleWeaponManager": { "leftWeapon": "/Weapon", "rightWeapon": "/Weapon" },
              "children": [
                { "name": "Camera", "Camera": {} }, { "name": "Mask" }, { "name": "CanvasTalkingBubble", "Canvas": {} },
                { "name": "Weapon", "Director": {}, "SoundSource": {}, "BattleActorNode": {} },
                { "name": "Huds", "Canvas": {}, "CanvasScaler": {}, "BattleHudManager": {}, "children": [{{string.Join(", ", places.Select(static place => $$"""{ "name": "{{place}}", "UiRect": {}, "BattleHud": {} }"""))}}] },
                { "name": "Node", "children": [{{string.Join(", ", places.Select(static place => $$"""{ "name": "{{place}}", "Director": {}, "SoundSource": {}, "BattleActorNode": { "flags": "ManualBound", "bounds": [-1, -1, 0, 1, 1, 0], "Hud": "/Huds/{{place}}" } }"""))}}] }] }
            """);
        AddBundle("actor.template", """{ "namespace": "War.Battle", "name": "Actor", "CardConfig": { "size": [2, 2] } }""");

        var player = Scene.Create("Battle");
        Scene.Create("DimPlane", player).Add<DimPlaneRenderer>();
        Player = player.Add<BattlePlayer>();
        player.Add<BattleAssistant>();
        Player.RegisterBattleEventHandler(Diary.Add);
        Player.RegisterRoundEventHandler(round => Diary.Add($"round {round}"));
        Player.RegisterOnLuaCallbackHandler(Diary.Add);
        Player.RegisterOnRoleDeadHandler(id => Diary.Add($"{id} dies"));
        Player.BattleBegin("stage.template");
    }

    protected BattlePlayer Player { get; }

    protected List<string> Diary { get; } = [];

    public override void Dispose()
    {
        SceneObjectPool.Destroy();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static void AddBundle(string name, string text)
    {
        var writer = new BundleWriter();
        writer.Add(name, Encoding.UTF8.GetBytes(text));
        AssetBundleManager.AddLoadedAssetBundle(name, "", Bundle.Open(writer.ToBytes())!);
    }

    /// <summary>A skill of two seconds with events, as in "OnHit 0 at 0.5".</summary>
    protected static void AddSkill(string name, params string[] events)
    {
        var tracks = events.Select(static line => line.Split(' ')).Select(static words =>
            $$"""{ "type": "EventTrack", "segment": {{(words[0] == "OnHit" ? words[1] : "0")}}, "Clips": [{ "Start": {{words[^1]}}, "Duration": 0.1, "Asset": { "type": "EventClip", "template": { "eventName": "{{words[0]}}", "param": "{{words[1]}}" } } }] }""");
        AddBundle(name + ".timeline", $$"""{ "namespace": "War.Battle", "Tracks": [{ "type": "GenericTrack", "Clips": [{ "Duration": 2 }] }, {{string.Join(", ", tracks)}}] }""");
    }

    protected void AddFighter(uint id, int place, double hp = 100)
    {
        Player.RegisterActor(id, place, "actor.template");
        Player.SetActorHudData(id, hp, 0, hp, 100, 1, "", false, 1, false);
    }

    protected void Load()
    {
        Player.Load();
        Play.Run(0.5f);
    }

    protected BattleHud HudOf(uint id) => Player.GetRole(id, true)!.node!.Hud!;
}
