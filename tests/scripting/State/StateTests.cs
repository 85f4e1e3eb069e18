using System.Text;
using Engine;
using Scripting.Tests.Sample;

namespace Scripting.Tests;

/// <summary>The life of states, and of what C# and scripts hold of each other.</summary>
public sealed class StateTests : ScriptTest
{
    [Fact]
    public void Modules_come_from_the_first_loader_that_has_them()
    {
        Scripts.Loaders.Add(name => name == "both" ? "return 'first'"u8.ToArray() : null);
        Scripts.Loaders.Add(name => name is "both" or "second" ? Encoding.UTF8.GetBytes("\uFEFFlocal name = ... return 'second ' .. name") : null);
        Scripts.Loaders.Add(name => name == "broken" ? "return return"u8.ToArray() : null);
        Assert.Equal("first", Get("require 'both'"));
        Assert.Equal("second second", Get("require 'second'"));
        Assert.Contains("broken:1:", ErrorOf("require 'broken'"));
        Assert.Contains("no script 'missing'", ErrorOf("require 'missing'"));
    }

    [Fact]
    public void Only_text_is_loaded_since_damaged_binary_code_ends_the_process()
    {
        var folder = Directory.CreateTempSubdirectory();
        Scripts.Globals.Set("folder", folder.FullName);
        var results = Scripts.Run("""
            package.path = folder .. "/?.lua"
            local function write(name, text) local file = io.open(folder .. "/" .. name, "wb") file:write(text) file:close() end
            write("binary.lua", string.dump(function() return 1 end))
            write("text.lua", "return ...")
            local binary = string.dump(function() end)
            local refused = 0
            for _, loads in ipairs {
                function() return load(binary) or load(binary, "x", "b") end,
                function() return loadfile(folder .. "/binary.lua") end,
                function() return dofile(folder .. "/binary.lua") end,
                function() return require "binary" end,
            } do
                local done, found = pcall(loads)
                if not done or not found then refused = refused + 1 end
            end
            return refused, require "text", load("return x", "name", "t", { x = "env" })(), loadfile(folder .. "/text.lua")("file")
            """);
        folder.Delete(recursive: true);
        Assert.Equal([4L, "text", "env", "file"], results);
    }

    [Fact]
    public void States_know_nothing_of_each_other()
    {
        using var other = new ScriptState();
        var thing = new Thing("shared");
        Scripts.Globals.Set("x", thing);
        other.Globals.Set("x", thing);
        other.Run("x.Name = 'changed' y = {}; function f() return x.Name end");
        Assert.Equal("changed", Get("x.Name"));
        Assert.Equal("nil", Text("y"));

        var (table, function) = (other.Globals.Find<ScriptTable>("y")!, other.Globals.Find<Func<string>>("f")!);
        Assert.Throws<InvalidOperationException>(() => Scripts.Globals.Set("y", table));
        thing.Adder = other.Run("return function() return 1 end")[0] is ScriptFunction one ? one.As<Sum>() : null;

        other.Dispose();
        other.Dispose();
        table.Dispose();
        Assert.Throws<ObjectDisposedException>(() => function());
        Assert.Throws<ObjectDisposedException>(() => thing.Adder!(1, 2));
        Assert.Equal("changed", Get("x.Name"));
    }

    [Fact]
    public void A_state_belongs_to_its_thread_and_outlives_its_scripts()
    {
        Scripts.SetFunction("dispose", _ =>
        {
            Scripts.Dispose();
            return 0;
        });
        Assert.Contains("can't end its own state", ErrorOf("dispose()"));

        var function = Scripts.Globals.Find<Action>("collectgarbage")!;
        Exception? error = null;
        var worker = new Thread(() => error = Record.Exception(function));
        worker.Start();
        worker.Join();
        Assert.Contains("MainThread.Post", Assert.IsType<InvalidOperationException>(error).Message);
    }

    [Fact]
    public void An_object_is_the_same_value_for_as_long_as_scripts_hold_it()
    {
        var things = Enumerable.Range(0, 97).Select(i => new Thing($"{i}")).ToArray();
        Scripts.Globals.Set("things", things);
        Scripts.Run("""
            collectgarbage("setpause", 50)
            local keep = {}
            for i = 1, 100000 do
                local k = i * 7919 % 97
                local thing = things[k]
                assert(thing == things[k] and thing.Name == tostring(k))
                keep[i % 20] = thing
            end
            """);
        Scripts.Run("things = nil collectgarbage() collectgarbage()");
        Assert.Equal(0, Scripts.HeldObjects);
    }

    [Fact]
    public void What_either_side_drops_is_released()
    {
        Scripts.Run("weak = setmetatable({}, {__mode = 'k'})");
        for (var i = 0; i < 100; i++)
        {
            Scripts.Run("local f, t = function() return weak end, {} weak[f], weak[t] = 1, 1 return f, t");
            Scripts.Run("local f = function() return weak end weak[f] = 1 local t = Thing() t.Adder = f");
        }

        GC.Collect();
        GC.WaitForPendingFinalizers();
        Scripts.Tick();
        Scripts.Run("collectgarbage() collectgarbage()");
        GC.Collect();
        GC.WaitForPendingFinalizers();
        Scripts.Tick();
        Scripts.Run("collectgarbage() count = 0 for _ in pairs(weak) do count = count + 1 end");
        Assert.InRange(Scripts.Globals.Find<int>("count"), 0, 5);
    }

    [Fact]
    public void Missing_sockets_say_what_to_install()
    {
        Scripts.Run("package.path, package.cpath = '', ''");
        Assert.Contains("install the package lua-socket", ErrorOf("require 'socket'"));
    }

    [Fact]
    public void Scripts_have_the_sockets_of_Lua()
    {
        Assert.SkipUnless((bool)Get("(pcall(require, 'socket'))")!, "The package lua-socket is missing.");
        Scripts.Run("""
            local socket = require "socket"
            local server = assert(socket.bind("127.0.0.1", 0))
            local _, port = server:getsockname()
            local client = assert(socket.connect("127.0.0.1", port))
            local other = server:accept()
            other:settimeout(0)
            _, reason = other:receive()
            client:send("hello\n")
            assert(#socket.select({other}, nil, 1) == 1)
            line = other:receive()
            client:close() other:close() server:close()
            """);
        Assert.Equal(("timeout", "hello"), (Scripts.Globals.Find<string>("reason"), Scripts.Globals.Find<string>("line")));
    }
}

/// <summary>Objects of the engine in scripts.</summary>
public sealed class EngineObjectTests : Engine.Tests.EngineTest
{
    [Fact]
    public void Scripts_work_with_scenes_and_see_destroyed_objects_as_nil()
    {
        using var scripts = new ScriptState();
        scripts.Run("""
            Engine = Client.Engine
            object = Engine.Scene.Create("Top")
            image = object:Add(Engine.Image)
            assert(object:Get(Engine.Image) == image and object:Find(Engine.Button) == nil)
            object.Transform.LocalPosition = Client.System.Numerics.Vector3(1, 2, 3)
            assert(object.Components[0] == object.Transform or #object.Components >= 2)
            pressed = 0
            function press() pressed = pressed + 1 end
            button = object:Add(Engine.Button)
            button.Clicked:Add(press)
            button.Clicked:Raise()
            button.Clicked:Remove(press)
            button.Clicked:Raise()
            held = Engine.Scene.Find("Top")
            """);
        Assert.Equal(1, scripts.Globals.Find<int>("pressed"));

        var top = Scene.Find("Top")!;
        Assert.Equal(3, top.Transform.LocalPosition.Z);
        scripts.Run("holder = Client.System.Collections.Generic.List(Engine.SceneObject)() holder:Add(object) object:DestroyNow()");
        Assert.Equal("nil", scripts.Run("return tostring(holder[0])")[0]);
        Assert.Empty(Play.Errors);
    }

    [Fact]
    public void A_loop_goes_past_a_key_that_is_destroyed()
    {
        using var scripts = new ScriptState();
        var names = new Dictionary<SceneObject, string> { [Scene.Create("Gone")] = "a", [Scene.Create("Left")] = "b" };
        names.Keys.First().DestroyNow();
        scripts.Globals.Set("names", names);
        Assert.Equal("b", scripts.Run("local all = '' for thing, name in pairs(names) do all = all .. name end return all")[0]);
    }
}
