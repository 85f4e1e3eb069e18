using System.Numerics;
using BraskG;
using Engine;
using Engine.Tests;
using Scripting;

namespace MiniGames.Tests.Framework;

public sealed class NorthCameras : EffectCameraMgr<North>;

public sealed class Purse
{
    public int coins = 5;
}

public sealed class NorthTop : TopUI<North>
{
    public int Resets { get; private set; }

    protected override Transform? Player => North.Instance!.Transform;

    protected override void ResetGame() => Resets++;
}

public sealed class NorthConfig : ConfigMgr<North, Purse>
{
    protected override string SaveKey => gameVersion + ":purse";

    public void Load() => LoadPlayerConfig();
}

public sealed class FamilyTests : EngineTest
{
    [Fact]
    public void A_game_keeps_a_record_of_its_own()
    {
        Games.Open<North, NorthEntry>();
        var config = Scene.Create("Config").Add<NorthConfig>();
        config.Load();
        Assert.Null(config.playerData);
        config.playerData = new Purse { coins = 7 };
        config.SavePlayerConfig();
        config.playerData = null;
        config.Load();
        Assert.Equal(7, config.playerData!.coins);
        Assert.Contains("7", Preferences.GetText(":purse"));
    }

    [Fact]
    public void Scripts_remember_who_has_seen_the_first_tutorial()
    {
        using var scripts = new ScriptState();
        scripts.Run("""
            local config = Client.Engine.Scene.Create("Config"):Add(Client.Diva.ConfigMgr)
            config.playerData.isCompletedTutorialOne = true
            config:SavePlayerConfig()
            """);
        Assert.Equal("""{"isCompletedTutorialOne":true}""", Preferences.GetText("::playerData"));
    }

    [Fact]
    public void The_bar_above_a_game_shows_where_to_begin()
    {
        Games.Open<North, NorthEntry>();
        Scene.Create("Camera").Add<Camera>().Object.Tag = Camera.MainTag;
        var canvas = Scene.Create(Template("""
            {
                "name": "Canvas", "Canvas": {}, "GraphicRaycaster": {},
                "children": [{ "name": "Top", "UiRect": {}, "children": [
                    { "name": "Again", "UiRect": {}, "Image": {}, "Button": {} }, { "name": "Hand", "active": false, "UiRect": {} },
                ] }],
            }
            """));
        var top = canvas.GetChild("Top").Add<NorthTop>();
        (top.help, top.restartBtn) = (canvas.GetChild("Top/Hand").Transform, canvas.GetChild("Top/Again").Get<Button>());
        Play.RunFrames(3);
        top.UpdateHelpState(true);
        Assert.Equal((true, new Vector3(70, 371, 0)), (top.help.Object.Active, top.help.LocalPosition));
        Play.Tap("/Canvas(Clone)/Top/Again");
        Assert.Equal(1, top.Resets);
    }

    [Fact]
    public void A_row_becomes_members_of_a_scripts_table()
    {
        using var scripts = new ScriptState();
        var config = Scene.Create("Config").Add<NorthConfig>();
        var table = config.ConvertCSVtoDataTable("remark\r\nsize,speed,isBig,names,odd\r\nint,float,bool,string[],vector\r\n3,1.5,True,a;b,?\r\n");
        scripts.Globals.Set("row", scripts.Run("return {}")[0]);
        config.SetLuaValue(table, 1, (ScriptTable)scripts.Run("return row")[0]!);
        Assert.Equal("3 1.5 true a;b nil", scripts.Run("return table.concat({ math.floor(row.size), row.speed, tostring(row.isBig), row.names, tostring(row.odd) }, ' ')")[0]);
        config.SetLuaValue(table, 0, null);
        Assert.Equal(["not supported type : vector", "index cannot be 0"], Play.Errors);
    }

    [Fact]
    public void Cameras_shake_and_save_effects_when_frames_are_slow()
    {
        Games.Open<North, NorthEntry>();
        Play.RunFrames(3);
        var rig = Scene.Create("Rig");
        rig.Active = false;
        var eye = Scene.Create("Eye", rig);
        var bloom = eye.Add<lib_Tarnvo.Bloom_Opaque>();
        var cameras = rig.Add<NorthCameras>();
        cameras.mainCam = eye.Get<Camera>();
        rig.Active = true;
        Assert.Equal(cameras.mainCam, North.Instance!.mainCam);

        var rates = North.GetMgr<DelegateMgr<North>>()!;
        foreach (var (rate, isOn) in new[] { (45, true), (39, false), (45, false), (51, true) })
        {
            rates.Fire(rate);
            Assert.Equal(isOn, bloom.Enabled);
        }

        cameras.Shake(0.15f, 0.1f, 1);
        Play.RunFrames(3);
        cameras.Shake(0.15f, 0.1f, 1);
        Assert.NotEqual(Vector3.Zero, rig.Transform.LocalPosition);
        Play.Run(1);
        Assert.Equal(Vector3.Zero, rig.Transform.LocalPosition);
    }
}
