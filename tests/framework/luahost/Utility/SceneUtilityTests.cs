using System.Numerics;
using Engine;
using Engine.Tests;
using War.Common;
using War.Script;

namespace Framework.Tests;

using Utility = War.Script.Utility;

public class SceneUtilityTests : EngineTest
{
    private readonly Camera camera;
    private readonly UiRect label;

    public SceneUtilityTests()
    {
        camera = Scene.Create("Camera").Add<Camera>();
        camera.Object.Tag = Camera.MainTag;
        camera.Transform.Position = new(0, 0, -10);
        var canvas = Scene.Create("Canvas").Add<Canvas>();
        label = Scene.Create("Label", canvas.Object).Add<UiRect>();
        Play.RunFrames();
    }

    [Fact]
    public void The_ui_follows_things_in_the_world()
    {
        var thing = Scene.Create("Thing").Transform;
        thing.Position = new(1, 2, 0);
        var seen = camera.WorldToScreen(thing.Position);

        Assert.True(Utility.SyncPosUI(thing, camera, null, label, Vector2.Zero));
        AssertNear(new Vector3(seen.X, seen.Y, 0), label.Position);
        Assert.Equal(label.AnchorOffset + new Vector2(0, 5), XY(Utility.SyncW2UI(thing.Position, camera, null, label, new(0, 5))));

        thing.Object.Active = false;
        thing.Position = default;
        Assert.True(Utility.SyncPosUI(thing, camera, null, label, Vector2.Zero));
        Assert.False(Utility.SyncPosUI(thing, null, null, label, Vector2.Zero));
        AssertNear(new Vector3(seen.X, seen.Y + 5, 0), label.Position);
        Assert.Equal(new Vector3(3, 4, 0), Utility.SyncW2UI(default, null, null, label, new(3, 4)));
    }

    [Fact]
    public void Another_camera_sees_a_thing_at_the_same_place()
    {
        var other = Scene.Create("Other").Add<Camera>();
        (other.OrthographicSize, other.Transform.Position) = (20, new(100, 0, -10));
        var (first, second) = (Scene.Create("First").Transform, Scene.Create("Second").Transform);
        first.Position = new(1, 2, 3);

        Utility.SyncPos(first, camera, other, second, new(0, 0, 1));

        AssertNear(new(104, 8, 4), second.Position);
    }

    [Fact]
    public void A_rectangle_covers_a_part_of_the_screen()
    {
        var canvas = Scene.Create("World").Add<Canvas>();
        var rect = (UiRect)canvas.Transform;
        (canvas.Mode, rect.SizeDelta, rect.Position) = (CanvasMode.World, new(2, 1), default);
        var unit = Screen.Height / 10f;

        var covered = Utility.UiRect2ScreenSpace(camera, rect);

        AssertNear(new((Screen.Width / 2f) - unit, (Screen.Height - unit) / 2, 0), new(covered.Min, 0));
        AssertNear(new(2 * unit, unit, 0), new(covered.Size, 0));

        (label.SizeDelta, label.Position) = (new(40, 20), new(100, 50, 0));
        Assert.Equal(new Rect(80, 40, 40, 20), Utility.UiRect2ScreenSpace(null, label)); // on the screen itself
    }

    [Fact]
    public void Clicks_are_sent_and_objects_change_their_layer()
    {
        var button = label.Add<Button>();
        var clicks = 0;
        button.Clicked.Add(() => clicks++);
        foreach (var type in (int[])[-1, 0, 1, 2, 3, 4])
            Utility.ExecuteUIEvents(label.Object, type);
        Utility.ExecuteUIEvents(null, -1);
        Assert.Equal(1, clicks);

        Utility.SetLayer(label.Object.Parent!, 5);
        Assert.Equal(5, label.Object.Layer);
    }

    [Fact]
    public void Small_random_numbers_follow_from_the_seed()
    {
        Utility.SetSeed(0);
        Assert.Equal((38, 7719), (Utility.GenerateNum(), Utility.GenerateNum()));
        Utility.SetSeed(1);
        Assert.Equal(41, Utility.GenerateNum());
    }

    [Fact]
    public void Scripts_find_components_by_name()
    {
        label.Object.Add<Text>();
        LuaEnvironment.LuaState!.Globals.Set("root", label.Object.Parent!.Transform);

        var results = LuaEnvironment.LuaState.Run("""
            local Utility, found = Client.War.Script.Utility, {}
            Utility.componentMaps.Caption = Client.Engine.Text
            local done = Utility.BatchFindByTable(found, root, {
                text = { path = "Label", type = "Text", isstr = true },
                canvas = { path = "", type = "Canvas", isstr = true },
                lost = { path = "Nowhere", type = "Text", isstr = true },
                strange = { path = "Label", type = "Dragon", isstr = true },
                missing = { path = "Label", type = "Camera", isstr = true },
                number = { path = "Label", type = 5, isstr = false },
            })
            local count = 0
            for _ in pairs(found) do count = count + 1 end
            local place, component = Utility.FindPathAndTypeByParam("Label", "Caption", root)
            local bits = Utility.IntToBiteArray(5)
            return done, count, found.text == component, found.canvas.Object.Name, place.Object.Name, bits[0] + 2 * bits[1] + 4 * bits[2] + bits[31]
            """, "test");

        Assert.Equal([true, 2L, true, "Canvas", "Label", 5.0], results);
        Assert.Equal(
            ["Canvas -> Camera component not found!", "Canvas -> Text not found.", "no_this_string not string->5", "no_this_type.Dragon' type."],
            Play.Errors.Order(StringComparer.Ordinal));
        Assert.False(Utility.BatchFindByTable(null, null, null));
    }

    [Fact]
    public void Scripts_reach_each_form_of_a_call()
    {
        LuaEnvironment.LuaState!.Globals.Set("label", label);
        LuaEnvironment.LuaState.Globals.Set("folder", Folders.Temporary);

        var results = LuaEnvironment.LuaState.Run("""
            local Utility, Random, Extention = Client.War.Script.Utility, Client.War.Common.Random, Client.War.Script.SceneObjectExtention
            local core = Client.War.Common.RandomCore(1)
            local whole, broken = Random.RangedRandom(core, 1, 3), Random.RangedRandom(core, 1.0, 2.5)
            Extention.SetActive(label, false)
            local off = label.Object.Active
            Extention.SetActive(label, 0)
            local on = label.Object.Active

            Utility.WriteTextFile(folder .. "/a.txt", "text")
            Utility.CreateZip(folder .. "/a.zip", "", folder, { "a.txt" }, 6, 1, 3)
            Utility.DecompressFileAsync(folder .. "/a.zip", folder .. "/b", function(result) answer = result end, "")
            local record = Utility.CompressBattle("round one, round one, round one")
            return whole % 1, broken % 1 > 0, off, on, Utility.DecompressBattle2(record:sub(11)), Utility.CallSDKFunc(Client.System.Int32, "anything", { "one" }), Utility.SHA1("abc"):sub(1, 4)
            """, "test");
        Play.RunFrames(3);

        Assert.Equal("0|True|False|True|round one, round one, round one|0|A999", string.Join('|', results));
        Assert.Equal(("true", "text"), (LuaEnvironment.LuaState.Globals.Find<string>("answer"), Utility.ReadTextFile(Folders.Temporary + "/b/a.txt")));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void Scripts_call_additions_like_methods_and_use_tables_and_archives_themselves()
    {
        LuaEnvironment.LuaState!.Globals.Set("label", label);
        LuaEnvironment.LuaState.Globals.Set("folder", Folders.Temporary);

        var results = LuaEnvironment.LuaState.Run("""
            local Utility, File, String = Client.War.Script.Utility, Client.System.IO.File, Client.System.String
            label.Object:SetActiveEx(false)
            local off = label.Object.Active
            label:SetActive(true)

            Utility.WriteTextFile(folder .. "/a.txt", "text")
            Utility.CreateZip(folder .. "/a.zip", "", folder, { "a.txt" }, 6, 1, 3)
            local zip = Client.ICSharpCode.SharpZipLib.Zip.ZipInputStream(File.OpenRead(folder .. "/a.zip"))
            local unpacked = Utility.DecompressFile(zip, "", folder .. "/c")

            local tables = Client.MultiKeyDictionary(String, String, String)()
            tables["a"]["b"] = "c"
            local names = Utility.CreateInstance(String, 2)
            names[1] = "second"
            return off, label.Object.Active, unpacked, tables.a.b, tables:ContainsKey("a", "b"), Utility.GetArrayIndex(names, 1), Utility.GetArrayIndex(label.Object:FindAll(Client.Engine.UiRect), 0) == label, Client.System.Numerics.Vector2(1, 0):Cross(Client.System.Numerics.Vector2(0, 1))
            """, "test");

        Assert.Equal("False|True|True|c|True|second|True|1", string.Join('|', results));
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_button_rests_between_two_clicks()
    {
        var (clicked, runs) = (new Event(), 0);
        void Count() => runs++;
        SceneObjectExtention.AddIntervalListener(clicked, Count, 0.5f);
        for (var i = 0; i < 3; i++)
        {
            clicked.Raise();
            Play.Run(0.3f);
        }

        Assert.Equal(2, runs);
        Assert.Throws<ArgumentException>(() => SceneObjectExtention.AddIntervalListener(clicked, Count, 1));
        SceneObjectExtention.AddIntervalListener(new Event(), Count, 1); // as when its screen is opened again

        SceneObjectExtention.RemoveIntervalListener(clicked, Count);
        Play.Run(1);
        clicked.Raise();
        Assert.Equal(2, runs);
        SceneObjectExtention.AddIntervalListener(clicked, Count, 0.5f);
        SceneObjectExtention.RemoveAllListeners(clicked); // as a list does with a button before it shows another entry
        SceneObjectExtention.AddIntervalListener(clicked, Count, 0.5f);
        clicked.Raise();
        Assert.Equal(3, runs);
        clicked.Clear();
        SceneObjectExtention.AddIntervalListener(clicked, Count, 3600); // longer than the client has run
        clicked.Raise();
        Assert.Equal(4, runs);
        clicked.Clear();
        SceneObjectExtention.RemoveIntervalListener(clicked, Count);
        Assert.StartsWith("Remove listener that hasn't added", Assert.Single(Play.Errors));
    }

    [Fact]
    public void Objects_are_switched_found_and_coloured()
    {
        SceneObjectExtention.SetActive(label);
        Assert.False(label.Object.Active);
        SceneObjectExtention.SetActive(label, 0);
        Assert.True(label.Object.Active);
        SceneObjectExtention.SetActiveEx(label.Object, false);
        Assert.False(label.Object.Active);
        Assert.Equal(label, SceneObjectExtention.FindEx(label.Object.Parent!.Transform, "Label"));
        Assert.Null(SceneObjectExtention.FindEx(null, "Label"));

        var image = label.Object.Parent!.Add<Image>();
        SceneObjectExtention.SetGray(image, true);
        Assert.Equal("UI/Gray", image.Material!.Shader);
        SceneObjectExtention.SetGray(image, false);
        Assert.Null(image.Material);

        var text = label.Object.Add<Text>();
        var (shadow, outline) = (text.Add<Shadow>(), text.Add<Outline>());
        SceneObjectExtention.SetOutlineShadowColor(text, Color.White, Color.Black);
        Assert.Equal((Color.White, Color.Black), (outline.Color, shadow.Color));

        label.Object.DestroyNow();
        Assert.True(SceneObjectExtention.IsNull(label) && Utility.IsObjNull(null) && !Utility.IsObjNull(image));
        SceneObjectExtention.SetActive(label, true);
    }

    [Fact]
    public void A_tapped_object_swells_and_then_tells()
    {
        var thing = Scene.Create("Thing");
        thing.Transform.LocalScale = new(2);
        var selectable = thing.Add<SelectableObjectBase>();
        selectable.ObjectId = 7;
        var told = "";
        selectable.onTouchedDown = id => told += "down" + id;
        selectable.OnTouched();
        selectable.onTouch = id => told += " touched" + id;
        selectable.OnTouched();

        var sizes = new List<float>();
        for (; !told.EndsWith("touched7"); Play.RunFrames())
            sizes.Add(thing.Transform.LocalScale.X);

        Assert.Equal("down7down7 touched7", told);
        Assert.InRange(sizes.Count, 11, 13);
        Assert.InRange(sizes.Max(), 2.35f, 2.4001f);
        Assert.Equal(new Vector3(2), thing.Transform.LocalScale);

        selectable.OnTouched();
        Play.RunFrames(4);
        thing.Active = false;
        thing.Active = true;
        Assert.Equal(new Vector3(2), thing.Transform.LocalScale);
    }

    private static Vector2 XY(Vector3 point) => new(point.X, point.Y);

    private static void AssertNear(Vector3 expected, Vector3 actual) => Assert.InRange(Vector3.Distance(expected, actual), 0, 0.01f);
}
