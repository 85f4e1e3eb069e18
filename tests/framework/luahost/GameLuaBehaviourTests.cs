using Engine;
using War.Base;
using War.Script;

namespace Framework.Tests;

public sealed class GameLuaBehaviourTests : HostTest
{
    [Fact]
    public void A_templates_buttons_call_its_script()
    {
        Begin("""
            Screen = {}
            function Screen:OnEnable(bound) self.owner = bound.Object.Name end
            function Screen:Start(bound)
                bound.ButtonObjDic.Play.Clicked:Add(function() self.clicks = (self.clicks or 0) + bound.longObjDic.Step.value end)
                bound.TextObjDicAry.Lines[1].Content = bound.stringObjDic.Title.value
            end
            function Screen:Update(bound) self.frames = (self.frames or 0) + 1 end
            function Screen:OnDestroy(bound) self.ended = true end
            """);
        var screen = Scene.Create(Template("""
            {
                "name": "Screen", "Canvas": {}, "GraphicRaycaster": {},
                "GameLuaBehaviour": {
                    "isStaticType": false, "isLuaHaveLifeCycle": true, "isUpdate": true,
                    "ButtonObj": [{ "name": "Play", "value": "/Play" }],
                    "TextObjAry": [{ "name": "Lines", "value": ["/Play", "/Line"] }],
                    "longObj": [{ "name": "Step", "value": 3 }],
                    "stringObj": [{ "name": "Title", "value": "Hello" }],
                },
                "children": [
                    { "name": "Play", "UiRect": { "SizeDelta": [200, 100] }, "Image": {}, "Button": {}, "Text": {} },
                    { "name": "Line", "UiRect": { "AnchorOffset": [0, 200] }, "Text": {} },
                ],
            }
            """));
        screen.Get<GameLuaBehaviour>().BindLuaTable(Get("Screen"));
        Play.RunFrames(2);
        Play.Tap("Play");
        Assert.Equal("Hello", screen.GetChild("Line").Get<Text>().Content);
        screen.Destroy();
        Play.RunFrames();

        Assert.Equal("Screen(Clone) 3 true", Get("Screen.owner .. ' ' .. math.floor(Screen.clicks) .. ' ' .. tostring(Screen.ended)"));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Screens_that_are_gone_keep_no_memory()
    {
        WriteScript("screen", """
            local Screen = {}
            function Screen:New() return setmetatable({}, { __index = self }) end
            function Screen:Awake(bound)
                self.bound, self.button = bound, bound.luaData.Button
                self.button.Clicked:Add(function() self.button = nil end)
            end
            return Screen
            """);
        Begin("");
        var template = Template("""{ "Button": {}, "GameLuaBehaviour_3": { "AwakeStartLuaSrcName": "screen", "isLuaHaveLifeCycle": true, "data": [{ "key": "Button", "sceneObject": "/:Button" }] } }""");
        CheckMemory(() => Scene.Create(template).Destroy());
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData("Engine.Button", "it.Clicked:AddIntervalListener(function() return it end, 1)")]
    [InlineData("War.UI.ScrollItem", "it.data = { it }")]
    [InlineData("Engine.Image", "local me = { it = it } local tweens = Client.Engine.Tweens me.fade = tweens.Sequence():Append(tweens.Number(0, 1, 0, function() return me end)):Call(function() return me end):Id(me)")]
    [InlineData("Engine.Image", "local me = { it = it } local tweens = Client.Engine.Tweens me.part = tweens.Number(0, 1, 9, function() return me end) me.whole = tweens.Sequence():Append(me.part) me.whole:Kill()")]
    [InlineData("Engine.Director", "it.Subject = { it }")]
    [InlineData("War.Script.LuaBehaviour", "_G.it = it it.lScript = Client.Engine.TextAsset('local it = it return { New = function() return { Start = function() return it end } end }') it:Awake() _G.it = nil")]
    public void What_scripts_have_given_to_a_component_goes_with_it(string component, string gift)
    {
        Begin("");
        CheckMemory(() => Scripts.Run($"local it = Client.Engine.Scene.Create('Thing'):Add(Client.{component}) {gift} it.Object:Destroy()"));
        Assert.Empty(Play.Errors);
    }

    [Theory]
    [InlineData("GameLuaBehaviour", "it.isStaticType, it.isLuaHaveLifeCycle = false, true it:BindLuaTable({ it = it, OnDestroy = error })")]
    [InlineData("War.Script.LuaBehaviour", "_G.it = it it.lScript = Client.Engine.TextAsset('local it = it return { New = function() return { it = it, OnDestroy = error } end }') it:Awake() _G.it = nil")]
    public void So_does_a_script_that_fails_at_the_end(string component, string script)
    {
        Begin("");
        CheckMemory(() => Scripts.Run($"local it = Client.Engine.Scene.Create('Thing'):Add(Client.{component}) {script} it.Object:Destroy()"));
        Assert.NotEmpty(Play.Errors);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_name_that_is_there_twice_or_a_missing_list_ends_the_tables_with_a_warning(bool isTwice)
    {
        Begin("function Vesk_Perfect_Base_Start() isStarted = true end");
        var thing = Scene.Create(Template("""
            { "active": false, "GameLuaBehaviour": { "isLuaHaveLifeCycle": true, "stringObj": [{ "name": "a", "value": "1" }], "doubleObj": [{ "name": "b", "value": 2 }] } }
            """));
        var bound = thing.Get<GameLuaBehaviour>();
        if (isTwice)
            bound.stringObj = [.. bound.stringObj, bound.stringObj[0]];
        else
            bound.stringObjAry = null!; // as scripts can
        thing.Active = true;
        Assert.Equal("1", bound.stringObjDic!["a"].value);
        Assert.Empty(bound.stringObjDicAry!);
        Assert.Null(bound.doubleObjDic);

        Play.RunFrames();
        Assert.Equal(true, Get("isStarted"));
    }

    [Theory]
    [InlineData("GameLuaBehaviour", "Vesk_Perfect_Base_")]
    [InlineData("GameLuaBehaviour_New", "Vesk_Perfect_Base_New_")]
    public void Static_ones_share_global_functions(string component, string prefix)
    {
        Begin($$"""
            heard = ""
            for _, name in ipairs { "OnEnable", "Start", "Update", "LateUpdate", "OnDisable", "OnDestroy" } do
                _G["{{prefix}}" .. name] = function(bound) heard = heard .. bound.Object.Name .. name .. " " end
            end
            Own = { Do = function(bound) heard = heard .. "Do " end }
            """);
        var thing = Scene.Create(Template($$"""{ "name": "A", "{{component}}": { "isLuaHaveLifeCycle": true, "isUpdate": true, "AwakeStartLuaSrcName": "Own" } }"""));
        thing.Name = "";
        Play.RunFrames();
        thing.Get<LuaBoundBehaviour>().CallLuaFunction("Do");
        thing.DestroyNow();
        Assert.Equal("A(Clone)OnEnable Start Update Do OnDisable OnDestroy ", Get("heard"));
    }

    [Fact]
    public void The_enable_event_reaches_a_late_table_once()
    {
        Begin("A, B = { n = 0 }, { n = 0 }; for _, t in ipairs { A, B } do function t:OnEnable() self.n = self.n + 1 end end");
        var bound = Scene.Create("Thing").Add<GameLuaBehaviour>();
        (bound.isStaticType, bound.isLuaHaveLifeCycle) = (false, true);
        bound.BindLuaTable(Get("A"));
        bound.BindLuaTable(Get("B"));
        Assert.Equal(true, Get("A.n == 1 and B.n == 0"));
        bound.BindLuaTable("no table");
        Assert.Null(bound.GetBindLuaTable());
    }

    [Fact]
    public void One_that_names_a_module_makes_its_own_script_object()
    {
        WriteScript("door", """
            local Door = {}
            function Door:New() return setmetatable({ heard = "" }, { __index = self }) end
            function Door:Awake(bound) self.heard = self.heard .. "Awake " .. bound.luaData.Lock.Name .. math.floor(bound.luaData.Turns) .. " " end
            function Door:Start() error("jammed") end
            function Door:Update() self.heard = self.heard .. "Update" end
            return Door
            """);
        Begin("");
        var bound = Scene.Create(Template("""
            {
                "GameLuaBehaviour_3": {
                    "AwakeStartLuaSrcName": "door", "isLuaHaveLifeCycle": true, "isUpdate": true,
                    "data": [{ "key": "Lock", "sceneObject": "/Lock" }, { "key": "Lock" }], "longObj": [{ "name": "Turns", "value": 2 }],
                },
                "children": [{ "name": "Lock" }],
            }
            """)).Get<GameLuaBehaviour_3>();
        Play.RunFrames();
        Assert.Equal("Awake Lock2 Update", bound.curLuaTable!.Find<string>("heard"));
        Assert.Contains("door:4: jammed", Assert.Single(Play.Errors));
        Assert.Equal("Lock", bound.Get<SceneObject>("Lock")!.Name);
        Assert.Null(bound.Get<Sprite>("Lock"));
    }

    [Fact]
    public void A_component_runs_the_script_that_its_template_names()
    {
        Begin("heard = ''");
        Write("door.lua", """
            local Door = {}
            function Door:New() return setmetatable({}, { __index = self }) end
            function Door:Awake(arguments) heard = heard .. arguments[0].Name .. " "; error("stuck") end
            function Door:Open(arguments) heard = heard .. arguments[1] .. " " end
            function Door:Start() heard = heard .. "Start " end
            function Door:OnDestroy() heard = heard .. "OnDestroy" end
            return Door
            """);
        var door = Scene.Create(Template("""{ "name": "Door", "War.Script.LuaBehaviour": { "lScript": "door.lua", "luaInitFncName": "Open", "strParams": ["in", "out"] } }"""));
        Play.RunFrames();
        door.DestroyNow();
        Assert.Equal("Door(Clone) out Start OnDestroy", Get("heard"));
        Assert.Contains("door.txt:3: stuck", Assert.Single(Play.Errors));
    }

    [Fact]
    public void A_template_that_lists_scripts_stays_as_long_as_the_object()
    {
        var bundle = new BundleWriter();
        bundle.Add("ui/door.template", """{ "War.UI.ScrollItem": { "names": ["main"], "nodes": ["ui/main.lua"] } }"""u8.ToArray());
        bundle.Add("ui/main.lua", "isOpen = true"u8.ToArray());
        Pack("ui/door", bundle);
        Begin("");
        AssetBundleManager.MEM_UNLOAD_SIZE = int.MaxValue;
        AssetBundleManager.MEM_UNLOAD_COUNT = 1;
        var door = Scene.Create(Template("""{ "War.Script.LuaBehaviour": { "templateDatabase": "ui/door", "doTextAssetName": "main" } }"""));
        Play.Run(seconds: 5);
        Assert.Equal(true, Get("isOpen"));
        Assert.True(door.Get<LuaBehaviour>().Database != null);

        door.DestroyNow();
        Play.Run(seconds: 5);
        Assert.Null(AssetBundleManager.GetLoadState("ui/door"));
    }

    [Theory]
    [InlineData("true", """{ "abBaseOffset": 12 }""", 12)]
    [InlineData("1", """{ "abBaseOffset": 12 }""", 12)]
    [InlineData("true", "damaged", 0)]
    public void A_script_waits_for_the_settings_of_the_channel(string isEnabled, string settings, int offset)
    {
        Begin("heard = ''");
        BuiltIn.Folder = Assets.Folder;
        Write("game_config.json", $$"""{ "ENABLE_STORE_CHANNEL": {{isEnabled}} }""");
        Write("hello.lua", "heard = Client.AssetLoadCfg.LoadChannelCfg.TryGetResKeyInt('abBaseOffset')");
        File.WriteAllText(BundleFolder + "update.json", settings);
        Scene.Create(Template("""{ "War.Script.LuaBehaviour": { "lScript": "hello.lua" } }"""));
        Assert.Equal((double)offset, Get("heard"));
    }

    [Fact]
    public void Scripts_calculate_with_the_settings_of_the_package()
    {
        Begin("");
        File.WriteAllText(BundleFolder + "update.json", """{ "shop": { "name": "north" }, "stock": 3 }""");
        File.WriteAllText(Folders.Package + "/reqUrl.json", """{ "help": "http://help", "tries": 5 }""");
        File.WriteAllText(Folders.Package + "/diff_channel_config.json", """{ "ISOUrlKey": "countries.example" }""");
        var results = Scripts.Run("""
            local Settings, Tool = Client.AssetLoadCfg.LoadChannelCfg, Client.War.Base.UtilityTool
            local name
            Settings.LoadConfig(function(settings)
                local _, shop = settings:TryGetValue("shop")
                name = shop["name"]
            end)
            return name == "north", Settings.channelCfg.loadState, Settings.channelCfg.assetsUpdateInfo["stock"] + 1, Tool.GetPackageAssetsPathUrl("help"), Tool.assetsReqUrlInfo["tries"] + 1,
                Client.War.Base.AssetsUpdator.GetPackageAssetsPathUrl("ISOUrlKey")
            """);
        Assert.Equal([true, 2.0, 4L, "http://help", 6L, "countries.example"], results);
    }

    [Fact]
    public void Scripts_note_tables_among_the_settings_of_a_version()
    {
        Begin("");
        var results = Scripts.Run("""
            local Update, Package = Client.War.Base.UpdateInfo, Client.AssetLoadSubPackageCfg.SubPackageCfg
            local news = Update()
            Update.SetInfoByKv("update_urls", { "http://a", "http://b" }, news)
            Update.SetInfoByKv("reinstall_versions", { 3, 4.0 }, news)
            Update.SetInfoByKv("files_url_map", { ["1.2"] = "http://c" }, news)
            Package.SetSubPackageAssetInfo("platform-params", { tovan_channel_type = 5 })
            Package.SetSubPackageAssetInfo("shop", { name = "north" })
            local _, shop = Package.TryGetValue("shop")
            return news.Update_Urls[1], news.ReinstallVersions[1], news.FilesUrlMap["1.2"], Package.subPackageAssetInfo.CHANNEL_TYPE, shop.name
            """);
        Assert.Equal(["http://b", 4L, "http://c", 5.0, "north"], results);
    }

    /// <summary>Does something often, twice: the second time, scripts hold no more than before.</summary>
    private void CheckMemory(Action makeAndDestroy)
    {
        var held = 0;
        for (var round = 0; round < 2; round++)
        {
            held = Scripts.HeldObjects;
            for (var i = 0; i < 20; i++)
                makeAndDestroy();
            CollectGarbage();
        }

        Assert.Equal(held, Scripts.HeldObjects);
    }
}
