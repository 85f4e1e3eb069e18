using System.Numerics;
using Engine;
using Scripting;
using War.Script;
using War.UI;

namespace Framework.Tests;

public sealed class ScrollTableTests : HostTest
{
    private const string List = """
        {
            "namespace": "War.UI",
            "name": "List", "Canvas": {}, "GraphicRaycaster": {},
            "children": [{
                "name": "Content", "UiRect": { "AnchorMin": [0.5, 1], "AnchorMax": [0.5, 1], "Pivot": [0, 1], "SizeDelta": [100, 0] },
                "ScrollTable": { "columns": COLUMNS, "direction": "DIRECTION", "pageSize": 6, "renderPerFrames": 6, "padding": [10, 10] },
                "children": [{ "name": "Item", "UiRect": { "AnchorMin": [0, 1], "AnchorMax": [0, 1], "SizeDelta": [100, 50] }, "ScrollItem": { "names": ["label"], "nodes": ["/Content/Item:Text"] }, "Text": {} }],
            }],
        }
        """;

    [Theory]
    [InlineData(1, "Down", 60, -1235, 0, 1210)]
    [InlineData(2, "Down", 60, -635, 0, 610)]
    [InlineData(2, "Right", 1160, -35, -1110, 0)]
    [InlineData(0, "Down", 2260, -35, -2200, 0)]
    [InlineData(0, "Right", 60, -1235, 0, 1200)]
    public void A_jump_out_of_a_glide_shows_the_record_with_few_items(int columns, string direction, float x, float y, float offsetX, float offsetY)
    {
        var table = Make(columns, direction, records: 100);
        Assert.True(table.repositionTileList.Count <= 6);
        var view = table.Object.Parent!.Add<ScrollView>();
        (view.Content, view.Movement, view.Velocity) = ((UiRect)table.Transform, ScrollMovement.Free, new Vector2(500));
        table.ScrollTo(20);
        Play.RunFrames(3);

        var item = table.repositionTileList[table.repositionTileIndexList.IndexOf(20)];
        Assert.Equal("21", LabelOf(item));
        Assert.Equal((x, y), (item.Transform.LocalPosition.X, item.Transform.LocalPosition.Y));
        Assert.Equal(new Vector2(offsetX, offsetY), ((UiRect)table.Transform).AnchorOffset);
        Assert.Equal(6, table.repositionTileList.Count);
    }

    [Theory]
    [InlineData(1, 0, 1, 1)]
    [InlineData(2, 0.5f, 0, 1)]
    [InlineData(0, 0, 0, 0)]
    public void Items_that_fill_the_table_keep_their_size(int columns, float part, float right, float lower)
    {
        var table = Make(columns, "Down", records: 3);
        var tile = (UiRect)table.tileItem!.Transform;
        (tile.AnchorMin, tile.AnchorMax, tile.SizeDelta, table.tileSize) = (new Vector2(0, lower), new Vector2(right, 1), new Vector2(0, 50), new Vector3(part, 0, 1));
        table.data = table.data;
        var size = table.itemRect;
        table.data = table.data;
        Assert.Equal(size, table.itemRect);
    }

    [Fact]
    public void Items_follow_the_records()
    {
        var table = Make(columns: 1, "Down", records: 4);
        Assert.Equal("1 2 3 4", Shown(table));
        Assert.Equal(250, ((UiRect)table.Transform).Size.Y);

        table.repositionTileList[0].Object.SetParent(table.Object.Parent); // as when it is dragged
        table.RemoveChild(table.repositionTileList[1]);
        Assert.Equal(-1, table.RemoveDataAt(3));
        table.InsertData(table.GetDataFromIndex(0), -1);
        table.RemoveDataAt(0);
        table.Refresh(0, -1);
        Play.RunFrames(2);
        Assert.Equal("1 3 4", Shown(table));
        Assert.All(table.repositionTileList, item => Assert.Equal(table.Object, item.Object.Parent));

        table.ItemsDispose();
        Assert.Single(table.FindAll<ScrollItem>(In.Children)); // the one that is copied
    }

    /// <summary>Whatever scripts and fingers have done before, in whatever order.</summary>
    [Theory]
    [InlineData(1, "Down")]
    [InlineData(2, "Up")]
    [InlineData(0, "Down")]
    public void All_that_is_in_sight_is_soon_shown(int columns, string direction)
    {
        var random = new Random(1);
        var table = Make(columns, direction, records: 20);
        table.renderPerFrames = 1;
        for (var round = 0; round < 300; round++)
        {
            for (var step = random.Next(20); step >= 0; step--)
                Change(random.Next(5), random.Next(Math.Max(table.recordCount, 1)));

            Play.RunFrames(table.pageSize + 1);
            for (var record = table.headIndex; record < Math.Min(table.headIndex + table.pageSize, table.recordCount); record++)
            {
                var item = table.repositionTileList[table.repositionTileIndexList.IndexOf(record)];
                Assert.Equal((record, table.GetDataFromIndex(record)!.Find<string>("text"), true), (record, LabelOf(item), item.Transform.LocalPosition.X > 0));
            }
        }

        void Change(int kind, int record)
        {
            if (kind == 0)
                table.InsertData(Get($"{{ text = 'new {random.Next()}' }}"), record);
            else if (kind == 1)
                table.RemoveDataAt(record);
            else if (kind == 2)
                table.data = MakeRecords(random.Next(40));
            else if (kind == 3)
                table.ScrollTo(record);
            else
                Play.RunFrames();
            if (kind < 3)
                table.Refresh(kind == 2 ? -1 : record, -1);
        }
    }

    [Fact]
    public void Each_item_says_farewell_though_others_fail()
    {
        var table = Make(columns: 1, "Down", records: 3);
        var told = new List<int>();
        table.onItemDispose = (_, index) =>
        {
            told.Add(index);
            throw new InvalidOperationException("no farewell");
        };
        table.Object.Destroy();
        Play.RunFrames();
        Assert.Equal([1, 2, 3], told);
        Assert.Null(table.data);
    }

    [Theory]
    [InlineData(40, "41 42 43 44 45 46")]
    [InlineData(2, "3 4 5 6 7 8")] // some of them would be seen at the start, too
    public void A_list_may_begin_in_its_middle(int first, string shown)
    {
        Begin("function Fill(item, index, record) item:Get('label').Content = record.text end");
        var list = Template(List.Replace("COLUMNS", "2").Replace("DIRECTION", "Down").Replace("\"name\": \"List\",", "\"name\": \"List\", \"active\": false,"));
        var table = Scene.Create(list).Get<ScrollTable>(In.AllChildren);
        table.onItemRender = Scripts.Globals.Find<Action<ScrollItem, int, ScriptTable?>>("Fill");
        table.data = MakeRecords(100);
        table.ScrollTo(first);
        table.Object.Parent!.Active = true;
        Play.RunFrames(2);
        Assert.Equal(shown, Shown(table));
    }

    [Fact]
    public void Scripts_may_say_how_records_are_kept()
    {
        var table = Make(columns: 1, "Down", records: 4);
        LuaEnvironment.LuaState!.Run("""
            local Table = Client.War.UI.ScrollTable
            Table.onGetLen = function(data) return #data - 1 end
            Table.onDataInsert = function(record, _, list) table.insert(list.data, 1, record) end
            """);
        table.InsertData(table.GetDataFromIndex(3), -1);
        Assert.Equal(4, table.recordCount);
        Assert.Equal(table.GetDataFromIndex(0)!.Find<string>("text"), table.data!.Find<ScriptTable>(5)!.Find<string>("text"));
    }

    [Fact]
    public void Scripts_may_catch_the_errors_of_one_table_and_count_with_code_of_their_own()
    {
        var told = "";
        var table = Make(columns: 1, "Down", records: 4);
        LuaEnvironment.LuaState!.Globals.Set("list", table);
        LuaEnvironment.LuaState.Globals.Set("tell", (Action<string>)(text => told += text));
        LuaEnvironment.LuaState.Run("""
            Client.War.UI.ScrollTable.onGetLen = nil
            Client.War.UI.ScrollTable.DataGetLenStr = "onGetLen = function(data) return 2 end"
            list.scrollReport = { onItemRender = function(item, index, record, render) tell(index .. tostring(pcall(render, item, index, record)) .. " ") end }
            list.onItemRender, list.reportError = function() error("no") end, 1
            list.data = list.data
            list:Refresh(0, -1)
            """);
        Play.RunFrames(2);
        Assert.Equal("1.0false 2.0false ", told);
    }

    [Fact]
    public void The_developers_panel_calls_the_scripts_actions()
    {
        Begin("Panel = {}; function Panel.Win() won = true end");
        var canvas = Scene.Create(Template("""
            {
                "namespace": "War.UI", "name": "Screen", "Canvas": {}, "GraphicRaycaster": {},
                "children": [{
                    "name": "Panel", "UiRect": {}, "War.Script.DebugAction": {},
                    "children": [
                        { "name": "closeBtn", "UiRect": { "AnchorOffset": [0, 300] }, "Image": {}, "Button": {} },
                        { "name": "Bg", "UiRect": {}, "children": [{ "name": "root", "UiRect": {}, "children": [{ "name": "List", "UiRect": {}, "children": [{ "name": "Viewport", "UiRect": {}, "children": [{
                            "name": "Content", "UiRect": { "Pivot": [0, 1] }, "ScrollTable": { "columns": 1 },
                            "children": [{
                                "name": "Item", "UiRect": { "AnchorMin": [0, 1], "AnchorMax": [0, 1] }, "Image": {}, "Text": {},
                                "ScrollItem": { "names": ["desc"], "nodes": ["/Panel/Bg/root/List/Viewport/Content/Item:Text"] },
                                "Button": { "Clicked": [{ "target": "/Panel/Bg/root/List/Viewport/Content/Item", "method": "Deliver", "argument": "onBtnEvent" }] },
                            }],
                        }] }] }] }] },
                    ],
                }],
            }
            """));
        var panel = canvas.Get<DebugAction>(In.Children);
        panel.Register("Win", ((ScriptFunction)Get("Panel.Win")!).As<Action>());
        panel.Show();
        panel.Transform.LocalPosition = Vector3.UnitX;
        panel.Show();
        Assert.Equal(Vector3.UnitX, panel.Transform.LocalPosition);
        panel.UpdateList((ScriptTable)Get("{ { name = 'Win' }, { name = 'Nobody' } }")!);
        Play.RunFrames(5);
        foreach (var item in canvas.FindAll<ScrollItem>(In.Children))
            item.Deliver("onBtnEvent");
        Assert.Equal(true, Get("won"));

        Play.Tap("closeBtn");
        Assert.False(panel.showState);
        Assert.Empty(Play.Errors);
    }

    private static string? LabelOf(ScrollItem item) => ((Text)item.Get("label")!).Content;

    private static string Shown(ScrollTable table) => string.Join(' ', table.repositionTileList
        .Where(static item => item.Transform.LocalPosition.X > 0)
        .OrderByDescending(static item => item.Transform.LocalPosition.Y)
        .Select(LabelOf).Order());

    private ScrollTable Make(int columns, string direction, int records)
    {
        Begin("function Fill(item, index, record) item:Get('label').Content = record.text end");
        var table = Scene.Create(Template(List.Replace("COLUMNS", $"{columns}").Replace("DIRECTION", direction))).Get<ScrollTable>(In.Children);
        table.onItemRender = Scripts.Globals.Find<Action<ScrollItem, int, ScriptTable?>>("Fill");
        table.data = MakeRecords(records);
        Play.RunFrames(3);
        return table;
    }

    private static ScriptTable MakeRecords(int count) =>
        (ScriptTable)Get($"(function() local all = {{}}; for i = 1, {count} do all[i] = {{ text = tostring(i) }} end return all end)()")!;
}
