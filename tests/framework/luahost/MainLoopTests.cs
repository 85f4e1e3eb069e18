using Engine;
using War.Script;

namespace Framework.Tests;

public sealed class MainLoopTests : HostTest
{
    private const string CountingScript = """
        steps, real, fixed, late, backs = 0, 0, 0, 0, ""
        function Update(step) steps = steps + step end
        function FixedUpdate(step) fixed = fixed + 1 end
        function LateUpdate() late = late + 1 end
        function UpdateOnDemand(step) real = real + step end
        function ClickBackBtn(isDouble) backs = backs .. (isDouble and "double " or "single ") end
        """;

    [Theory]
    [InlineData(1, 1, 50)]
    [InlineData(0.5f, 0.5, 25)]
    [InlineData(0, 0, 0)]
    public void Scripts_get_every_moment_at_any_time_scale(float scale, double gameTime, double fixedSteps)
    {
        Begin(CountingScript);
        Time.Scale = scale;
        Scripts.Run("steps, real, fixed, late = 0, 0, 0, 0");
        Play.Run(seconds: 1);

        Assert.Equal(gameTime, (double)Get("steps")!, 0.001);
        Assert.Equal(1, (double)Get("real")!, 0.05); // less what the calls took
        Assert.Equal(fixedSteps, Convert.ToDouble(Get("fixed")), 1.0);
        Assert.Equal(60, Convert.ToDouble(Get("late")));
    }

    [Fact]
    public void Steps_are_even_after_days()
    {
        Begin("steps = '' function Update(step) steps = steps .. string.format('%.4f ', step) end");
        Game.RunFrame(3 * 24 * 60 * 60);
        Scripts.Run("steps = ''");
        Play.RunFrames(3);
        Assert.Equal("0.0167 0.0167 0.0167 ", Get("steps"));
    }

    [Fact]
    public void Scripts_exchange_their_functions_while_they_run()
    {
        Begin("""
            log = ""
            local scripts, loop = Client.War.Script.LuaManager.Instance, Client.War.Script.MainLoop.Instance
            function Update(step)
                log = log .. "a"
                scripts.UpdateFunc = function() log = log .. "b"; scripts.UpdateFunc = nil end
                loop.m_LastUpdateTime, loop.lastEscape = 0, 8
            end
            thing = Client.War.Script.BaseObject()
            thing:AddTimer(0, function() timed = (timed or 0) + 1 end)
            """);
        Play.RunFrames(4);
        Assert.Equal(("ab", 8f), (Get("log"), MainLoop.Instance!.lastEscape));
        Assert.Empty(Play.Errors);
        Assert.InRange(Convert.ToDouble(Get("timed")), 3, 4); // without a result, it is called in each frame
    }

    [Fact]
    public void Scripts_read_when_the_frame_and_the_back_key_before_were()
    {
        Begin("""
            local loop = Client.War.Script.MainLoop.Instance
            function Update() frame = loop.m_LastUpdateTime end
            function ClickBackBtn() key = loop.lastEscape end
            """);
        Play.Press(Key.Escape);
        Assert.Equal(-1d, Get("key"));
        Assert.True((double)Get("frame")! < Time.RealNow);
    }

    [Fact]
    public void The_back_key_is_counted_once_a_frame_and_knows_double_taps()
    {
        Begin(CountingScript);
        Play.Press(Key.Escape, Key.Return);
        Play.Run(0.3f);
        Play.Press(Key.Return);
        Play.Run(0.6f);
        MainLoop.Instance!.DoOpenClose("");
        MainLoop.Instance!.DoOpenClose("");
        Play.RunFrames(2);
        Assert.Equal("single double single ", Get("backs"));
    }

    [Fact]
    public void Keys_that_a_control_takes_close_no_screen()
    {
        Begin(CountingScript);
        Scene.Create(Template("""
            {
                "Canvas": {}, "GraphicRaycaster": {},
                "children": [
                    { "name": "Field", "UiRect": { "SizeDelta": [300, 80] }, "Image": {}, "TextInput": {} },
                    { "name": "Button", "UiRect": { "AnchorOffset": [0, 200] }, "Image": {}, "Button": {} },
                ],
            }
            """));
        Play.RunFrames();
        Play.Tap("Field");
        Play.Press(Key.Return);
        Play.Tap("Field");
        Play.Press(Key.Escape);
        Play.Tap("Button");
        Play.Press(Key.Return);
        Assert.Equal("", Get("backs"));
        Play.Press(Key.Escape);
        Assert.Equal("single ", Get("backs"));
    }

    [Fact]
    public void An_error_in_a_script_tells_its_place_and_stops_nobody_else()
    {
        var stacks = new List<string>();
        Log.Written += Note;
        Begin("""
            Client.War.Script.BaseObject():SetUpdateTimer(function() others = true end)
            local function fail() local nothing; nothing.at = 1 end
            function Update() fail() end
            function LateUpdate() late = true end
            """);
        Play.RunFrames(2);
        Log.Written -= Note;

        Assert.Equal(true, Get("others and late"));
        Assert.Contains("init:2:", Play.Errors[0]);
        Assert.Contains(stacks, static stack => stack.Contains("init:3: in function 'Update'"));

        void Note(LogLine line) => stacks.Add(line.Stack);
    }

    [Fact]
    public void Pause_and_focus_reach_their_handlers()
    {
        Begin("""
            heard = ""
            local function note(paused) heard = heard .. tostring(paused) .. " " end
            function Register() local loop = Client.War.Script.MainLoop.Instance
                loop:RegisterApplicationPauseHandler(function() error("others still hear of it") end)
                loop:RegisterApplicationPauseHandler(note); loop:RegisterApplicationPauseHandler(note) end
            function Unregister() Client.War.Script.MainLoop.Instance:UnRegisterApplicationPauseHandler(note) end
            """);
        Scripts.Run("Register()");
        Input.Post(new InputEvent(InputKind.Paused));
        Play.RunFrames();
        Scripts.Run("Unregister()");
        Input.Post(new InputEvent(InputKind.Resumed));
        Play.RunFrames();
        Assert.Equal("true true false ", Get("heard"));
    }
}
