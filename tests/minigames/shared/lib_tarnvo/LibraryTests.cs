using System.Numerics;
using Engine;
using Engine.Tests;
using lib_Tarnvo;
using Scripting;
using War.Script;

namespace MiniGames.Tests.lib_tarnvo;

/// <summary>The components on which games written in scripts stand, with the scripts' own module for them.</summary>
public sealed class LibraryTests : EngineTest
{
    private readonly Dictionary<string, string> modules = [];
    private readonly ScriptState scripts;

    public LibraryTests()
    {
        scripts = LuaEnvironment.LuaState!;
        scripts.Loaders.Add(name => modules.TryGetValue(name, out var text) ? System.Text.Encoding.UTF8.GetBytes(text) : Content.FindScript(name));
        scripts.Run("log = {}");
    }

    private string Said => (string)scripts.Run("return table.concat(log, ' ')")[0]!;

    [Fact]
    public void Objects_get_their_components_and_find_each_other()
    {
        modules["car"] = """
            local Car = {}
            Car._DefineList = { [0] = { name = "wheels", type = Client.System.Int32 }, [2] = { name = "driver", type = Client.Engine.SceneObject } }
            function Car:OnEnable() log[#log + 1] = "on" end
            function Car:Start() log[#log + 1] = math.tointeger(self.wheels) .. self.driver.Name .. self.node:GetLuaCompInParent("road").name .. town.name end
            function Car:OnDestroy() log[#log + 1] = "gone" end
            return Car
            """;
        modules["road"] = "return { name = 'road' }";
        modules["town"] = "return { name = 'town', Start = function(self) log[#log + 1] = 'begins' end, Ring = function(bound) log[#log + 1] = bound.Object.Name end }";
        var town = Begin("""
            {
                "name": "Town", "LuaSceneSingleton": { "luaName": "town", "CallLuaFunctionStr": "Ring" },
                "children": [{ "name": "Road", "LuaNode": { "luaName": "road" }, "children": [
                    { "name": "Ann", "LuaNode": { "luaName2": "car" }, "LuaData": { "SerializedObjValues": [{ "key": "driver", "value": "/Road/Ann" }], "SerializedValues": [{ "key": "unknown", "jsonStr": "1" }, { "key": "wheels", "jsonStr": "4" }] } },
                    { "name": "Bob", "active": false, "LuaNode": { "luaName": "car" } },
                ] }],
            }
            """);
        Assert.Equal("on begins 4Annroadtown", Said);

        var road = town.GetChild("Road");
        Assert.NotNull(road.GetLuaCompInChildren("car"));
        Assert.Single(road.GetLuaCompsInChildren("car")); // Bob is asleep
        Assert.Null(road.GetLuaComp("car"));
        Assert.NotNull(road.GetLuaComp());
        Assert.Null(road.Get<LuaNode>().GetLuaCompInParent("road")); // who asks isn't found

        town.Get<LuaSceneSingleton>().CallLuaFunction();
        var copy = Scene.Create(road.GetChild("Ann"), road);
        Assert.NotNull(copy.GetLuaComp("car")); // at once, since the game has begun
        copy.Destroy();
        Play.RunFrames();
        Assert.Equal("on begins 4Annroadtown Town(Clone) on 4Ann(Clone)roadtown gone", Said);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Whatever_is_one_of_its_kind_is_there_for_all_others()
    {
        modules["car"] = "return { OnEnable = function() log[#log + 1] = town.name end }";
        modules["town"] = "return { name = 'town' }";
        Begin("""{ "name": "Country", "children": [{ "name": "Car", "LuaNode": { "luaName": "car" } }, { "name": "Town", "LuaSceneSingleton": { "luaName": "town" } }] }""");
        Assert.Equal("town", Said);
    }

    [Fact]
    public void Pools_have_the_names_that_a_file_gives_them()
    {
        Write("ball.template", """{ "name": "Ball" }""");
        Write("pools.data", """{ "type": "BraskG.BraskReferSo", "data": [{ "key": "toy", "sceneObject": "ball.template" }] }""");
        Begin("""{ "name": "Meadow", "BraskPoolMgr": { "poolRefer": "pools.data" } }""");
        Assert.Equal("Ball(Clone)", BraskGame.PoolObject("toy")!.Name);
        Assert.Equal("Ball", Assets.Get<BraskG.BraskReferSo>("pools.data").Get<SceneObject>("toy")!.Name);
    }

    [Fact]
    public void Scripts_find_the_managers_of_their_game()
    {
        modules["shop"] = """
            local Shop, Game = {}, Client.lib_Tarnvo.BraskGame
            function Shop:Start()
                local config, row = Game.GetMgrByName("ConfigMgr"), {}
                config:SetLuaValue(config:ConvertCSVtoDataTable("goods\r\nname,price\r\nstring,int\r\npear,3\r\n"), 1, row)
                log[#log + 1] = row.name .. math.tointeger(row.price) .. math.tointeger(Game.GetMgrByName("CameraMgr").initPos.Z)
                local texts = Game.GetMgrByName("BraskLocalizeMgr")
                texts:InitFromLua()
                texts:RewriteFromLua("hello", "Welcome")
                log[#log + 1] = texts:GetTranslate("hello")
                Game.GetMgrByName("VibrationMgr"):PlayPreset(Client.BraskG.HapticType.Success)
                Game.Instance.curLevel = self.node.Object:Add(Client.lib_Tarnvo.BraskLevel)
            end
            return Shop
            """;
        Write("hello.csv", "remark\nkey,en\nhello,Hello\n");
        var shop = Begin("""
            { "name": "Shop", "ConfigMgr": {}, "BraskLocalizeMgr": { "LanguageCsv": "hello.csv" }, "VibrationMgr": {}, "FpsMgr": {}, "UIMgr": { "screenCanvas": "/Screen" }, "LuaNode": { "luaName": "shop" }, "children": [
                { "name": "Rig", "CameraMgr": { "mainCam": "/Rig/Eye" }, "children": [{ "name": "Eye", "Transform": { "LocalPosition": [0, 0, -7] }, "Camera": {} }] },
                { "name": "Screen", "Canvas": {}, "children": [{ "name": "Label", "UiRect": {}, "Text": {}, "BraskLocalizer": { "key": "hello" } }] },
            ] }
            """);
        Assert.Equal("pear3-7 Welcome", Said);
        Assert.Equal("Hello", shop.GetChild("Screen/Label").Get<Text>().Content);
        Assert.Equal(shop.GetChild("Rig/Eye").Get<Camera>(), shop.GetChild("Screen").Get<Canvas>().Camera);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Sounds_are_played_by_whatever_players_the_game_has()
    {
        Begin("""{ "name": "Shop", "BraskPoolMgr": {}, "BraskSfxMgr": {} }""");
        BraskGame.WarmPool("SpanSoundVfx", Scene.Create("Player").Add<SoundSource>(), 1);
        var sounds = Scene.Get<BraskSfxMgr>();
        sounds.dict["ping"] = new SoundClip(new short[441]);
        Assert.NotNull(sounds.PlaySfx("ping"));
    }

    public static TheoryData<object, string> Texts => new()
    {
        { "some text", "some text" },
        { true, "True" },
        { -7, "-7" },
        { 1.25f, "1.25" },
        { new Vector2(0.125f, 2), "(0.125, 2)" }, // with all digits
        { new Vector3(1, -2.5f, 3), "(1, -2.5, 3)" },
        { new Vector3Int(1, 2, 3), "(1, 2, 3)" },
        { new Color(1, 0.5f, 0), "RGBA(1.000, 0.500, 0.000, 1.000)" },
        { new Color32(255, 128, 0, 255), "RGBA(255, 128, 0, 255)" },
        { new Rect(1, 2, 3, 4), """{"obj":{"x":1,"y":2,"width":3,"height":4}}""" },
    };

    [Theory]
    [MemberData(nameof(Texts))]
    public void Values_survive_as_text(object value, string text)
    {
        Assert.Equal(text, LuaData.ValueToJson(value));
        Assert.Equal(value, LuaData.JsonToValue(text, value.GetType()));
    }

    [Fact]
    public void Scripts_can_box_any_number() => Assert.Equal("6 2.5", scripts.Run("""
        local whole, part = Client.lib_Tarnvo.ObjWrap(Client.System.Int32)(), Client.lib_Tarnvo.ObjWrap(Client.System.Single)()
        whole:SetObj(6)
        whole:SetObj(whole:GetObj())
        part:SetObj(2.5)
        return math.tointeger(whole.obj) .. " " .. part.obj
        """)[0]);

    [Theory]
    [InlineData("Vector2Int(3, 4) - V.Vector2Int(1, 1) + V.Vector2Int(0, 1) * 2", "(2, 5)")]
    [InlineData("Vector3Int(3, 4, 5) - V.Vector3Int(1, 1, 1) + V.Vector3Int(0, 1, 0) * 2", "(2, 5, 4)")]
    public void Scripts_calculate_with_whole_places(string sum, string result) =>
        Assert.Equal(result, scripts.Run($"V = Client.lib_Tarnvo return V.LuaData.ValueToJson(V.{sum})")[0]);

    [Theory]
    [InlineData("1", typeof(bool))]
    [InlineData("(1, 2)", typeof(Vector3))]
    [InlineData("RGBA(300, 0, 0, 0)", typeof(Color32))]
    [InlineData("", typeof(Vector2))]
    public void Other_texts_are_errors(string text, Type type) => Assert.Throws<FormatException>(() => LuaData.JsonToValue(text, type));

    [Fact]
    public void Messages_reach_the_functions_that_a_script_has()
    {
        modules["spot"] = """
            local Spot = {}
            for _, name in ipairs { "OnMouseDown", "OnMouseTap", "OnViewEnter", "OnPointerClick", "OnPointerDown", "OnPreRender", "OnDrawVector" } do
                Spot[name] = function(self) if log[#log] ~= name then log[#log + 1] = name end end
            end
            return Spot
            """;
        Begin("""
            { "name": "Spot", "children": [
                { "name": "Eye", "tag": "MainCamera", "Transform": { "LocalPosition": [0, 0, -10] }, "Camera": {}, "LuaNode": { "luaName": "spot" }, "LuaNodeEvent_Render": {} },
                { "name": "Ball", "SpriteRenderer": {}, "CircleCollider2D": { "Radius": 1 }, "LuaNode": { "luaName": "spot" }, "LuaNodeEvent_Mouse": {}, "LuaNodeEvent_Visibility": {}, "LuaNodeEvent_VectorDrawer": { "hasMainCam": true } },
                { "name": "Screen", "Canvas": {}, "GraphicRaycaster": {}, "children": [
                    { "name": "Button", "UiRect": { "AnchorOffset": [0, -400], "SizeDelta": [100, 100] }, "Image": {}, "LuaNode": { "luaName": "spot" }, "LuaNodeEvent_PointerClick": { "hasOnPointerClick": true } },
                ] },
            ] }
            """);
        Play.RunFrames(2);
        scripts.Run("log = {}");
        Play.Press(new Vector2(360, 640));
        Play.Release();
        Play.Tap("Spot(Clone)/Screen/Button");
        Assert.Equal("OnMouseDown OnMouseTap OnPointerClick", Said.Replace("OnPreRender ", "").Replace(" OnPreRender", ""));
        Assert.Empty(Play.Errors);
    }

    /// <summary>A door holds whoever comes, until it is switched off. Cars mind no doors.</summary>
    [Fact]
    public void A_door_holds_a_body_until_it_opens()
    {
        var world = Scene.Create(Template("""
            {
                "namespace": "lib_Tarnvo", "name": "World",
                "children": [
                    { "name": "Door", "layer": "L15", "Transform": { "LocalPosition": [0, 0, 3] }, "BoxCollider3D": { "IsTrigger": true, "Size": [8, 1, 0.5] } },
                    { "name": "Duck", "SphereCollider3D": { "Radius": 0.2 }, "Body3D": { "GravityScale": 0, "LinearDrag": 4 }, "SingleMove": { "rigidbody": "/Duck", "isMove": true } },
                    { "name": "Car", "tag": "Enemy", "Transform": { "LocalPosition": [2, 0, 0] }, "SphereCollider3D": { "Radius": 0.2 }, "Body3D": { "GravityScale": 0, "LinearDrag": 4 }, "SingleMove": { "rigidbody": "/Car", "isMove": true } },
                ],
            }
            """));
        var duck = world.GetChild("Duck").Transform;
        Play.Run(seconds: 4);
        Assert.Equal(3, duck.Position.Z, 0.05f);
        Assert.InRange(world.GetChild("Car").Transform.Position.Z, 8, 10.5f); // 2.5 a second

        world.GetChild("Door").Active = false;
        Play.Run(seconds: 1);
        Assert.InRange(duck.Position.Z, 4.5f, 5.6f);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_mirror_changes_an_animation_only_when_a_script_does()
    {
        var figure = Scene.Create("Figure").Add<Animation>();
        var clip = new AnimationClip { Name = "walk" };
        figure.Clips = [clip];
        figure.Play("walk");
        var feet = Scene.Create("Feet").Add<SyncParameterNode>();
        var motion = new MotionStateSync(new ClipState(figure, clip));
        feet.sync = motion;
        Play.RunFrames(2);
        Assert.Equal(1, figure.Speed);

        motion.Speed = 2;
        Play.RunFrames();
        Assert.Equal(2, figure.Speed);
    }

    [Fact]
    public void A_mirror_is_up_to_date_before_scripts_change_it()
    {
        var figure = Scene.Create("Figure").Add<Animation>();
        var clip = new AnimationClip { Name = "walk" };
        figure.Clips = [clip];
        figure.Play("walk");
        var motion = new MotionStateSync(new ClipState(figure, clip));
        FrameUpdateHelper.AddOrGetHelper(figure.Object).SetLuaUpdate(_ => motion.Speed = 2);
        var feet = figure.Object.Add<SyncParameterNode>();
        (feet.sync, feet.autoUpdate) = (motion, true);
        Play.RunFrames();
        Assert.Equal(2, figure.Speed);
    }

    [Fact]
    public void Particles_tell_whom_they_hit()
    {
        modules["rain"] = "return { OnParticleCollision = function(self, other) log[#log + 1] = other.Name end }";
        Begin("""
            { "name": "World", "children": [
                { "name": "Floor", "Transform": { "LocalPosition": [0, -2, 0] }, "BoxCollider3D": { "Size": [9, 1, 9] } },
                { "name": "Cloud", "ParticleSystem": { "Loop": false, "Duration": 0.1, "Rate": 0, "Bursts": [{ "Count": 1 }], "Lifetime": 5, "StartSpeed": 0, "Gravity": 1, "InWorld": true, "Meets": ["Default"], "Shape": { "Origin": "Point" } },
                  "LuaNode": { "luaName": "rain" }, "LuaNodeEvent_Particle": {} },
            ] }
            """);
        Play.Run(seconds: 2);
        Assert.Equal("Floor", Said);
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData(1920, 1080, 8)]
    [InlineData(4, 4, 1)]
    public void Glow_has_as_many_sizes_as_the_picture_needs(int width, int height, int levels) => Assert.Equal(levels, Bloom_Opaque.LevelsFor(width, height));

    /// <summary>Brings a game of that one template to life.</summary>
    private SceneObject Begin(string text)
    {
        var root = Scene.Create("Game");
        root.Add<BraskGame>();
        root.Add<BraskGameEntry>();
        scripts.Run("require('lua_nodes').begin()");
        var level = Scene.Create(Template(text.Insert(text.IndexOf('{') + 1, "\"namespace\": \"lib_Tarnvo\", ")));
        Play.RunFrames(5);
        return level;
    }
}
