/*
 * Times the same pond of 300 fish, steered once by a C# component and once by a Lua script, and
 * tells whether Lua keeps within a given ratio. AreAsQuickInLua runs the two in turn for six
 * rounds and keeps the least time of each. Measure sets up a new game per call, lets the delegate
 * it is given add the steering to each fish, and returns milliseconds per frame. The script and
 * PlainFish take the same steps, so a change to one belongs in the other too, or the ratio
 * compares unlike work.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using lib_Tarnvo;
using War.Script;

namespace Lua.Bench;

/// <summary>A pond of fish, written twice. Each swims to a place, looks where it swims, and picks another place when it is there.</summary>
internal static class Scenes
{
    private const int Fish = 300;
    private const int Frames = 300;
    /// <summary>
    /// Must divide Frames without a rest, as a part runs Frames / Parts whole frames, here 30.
    /// </summary>
    private const int Parts = 10;
    private const int Rounds = 6;
    private const string Script = """
        local Engine = Client.Engine
        local Vector2 = Client.System.Numerics.Vector2
        local Fish = {}

        function Fish:Start()
            self.place, self.body, self.look = self.object.Transform, self.object:Get(Engine.Body2D), self.object:Get(Engine.SpriteRenderer)
            self:Pick()
        end

        function Fish:Pick() self.x, self.y = Engine.Chance.Range(-8.0, 8.0), Engine.Chance.Range(-8.0, 8.0) end

        function Fish:Update()
            local at = self.place.Position
            local x, y = self.x - at.X, self.y - at.Y
            local way = math.sqrt(x * x + y * y)
            if way < 0.5 then
                self:Pick()
            else
                self.body.Velocity = Vector2(x * 2 / way, y * 2 / way)
                self.look.FlipX = x < 0
            end
        end

        return Fish
        """;

    public static bool AreAsQuickInLua(double most)
    {
        var inCode = double.MaxValue;
        var inLua = double.MaxValue;
        for (var round = 0; round < Rounds; round++) // in turn, so that both get the same weather
        {
            inCode = Math.Min(inCode, Measure(static fish => fish.Add<PlainFish>()));
            inLua = Math.Min(inLua, Measure(static fish =>
            {
                var node = fish.Add<LuaNode>();
                (node.luaName, node.isUpdate) = ("fish", true);
                node.Validate();
            }));
        }

        Console.WriteLine($"a frame of {Fish} fish: {inLua:F2} ms written in Lua, {inCode:F2} ms in C#, ratio {inLua / inCode:F2} (promised: at most {most})");
        return inLua / inCode <= most;
    }

    /// <summary>The milliseconds of a frame.</summary>
    private static double Measure(Action<SceneObject> write)
    {
        using var play = new PlayedGame();
        Physics2D.Gravity = Vector2.Zero;
        var scripts = LuaEnvironment.LuaState!;
        // Serves the fish script from memory; other names are read from a folder relative to the
        // working directory.
        scripts.Loaders.Add(static name => name == "fish" ? System.Text.Encoding.UTF8.GetBytes(Script) : File.ReadAllBytes($"content/scripts/minigames/{name}.lua"));
        var root = Scene.Create("Pond");
        root.Add<BraskGame>();
        root.Add<BraskGameEntry>();
        scripts.Run("require('lua_nodes').begin()");
        Scene.Create("Camera").Add<Camera>().OrthographicSize = 9;
        var look = new Texture(16, 16).Whole;
        for (var i = 0; i < Fish; i++)
        {
            var fish = Scene.Create("Fish", root);
            // Twenty to a row, by whole division: i = 45 is column 5 of row 2, which gives x =
            // -4.5 and y = -5.
            fish.Transform.Position = new Vector3((i % 20) - 9.5f, (i / 20) - 7, 0);
            fish.Add<SpriteRenderer>().Sprite = look;
            Scene.Create("Fin", fish).Add<SpriteRenderer>().Sprite = look;
            fish.Add<CircleCollider2D>().Radius = 0.2f;
            fish.Add<Body2D>();
            // Comes last, so that the body and the renderer which the steering looks up at its
            // start are already there.
            write(fish);
        }

        // These frames aren't timed; starting up and warming up fall here.
        play.RunFrames(Frames);
        var least = double.MaxValue;
        for (var part = 0; part < Parts; part++) // the quickest is the one that nothing else on the machine has disturbed
        {
            var start = Stopwatch.GetTimestamp();
            play.RunFrames(Frames / Parts);
            // Scales a part to one frame: 6 ms for 30 frames is 6 * 10 / 300 = 0.2 ms.
            least = Math.Min(least, Stopwatch.GetElapsedTime(start).TotalMilliseconds * Parts / Frames);
        }

        // A time from a run with errors means nothing, so the first error is thrown instead.
        return play.Errors.Count == 0 ? least : throw new InvalidOperationException(play.Errors[0]);
    }

    private sealed class PlainFish : Component
    {
        private Body2D body = null!;
        private SpriteRenderer look = null!;
        private Vector2 goal;

        protected override void OnStart()
        {
            body = Get<Body2D>();
            look = Get<SpriteRenderer>();
            Pick();
        }

        protected override void OnUpdate()
        {
            var way = goal - new Vector2(Transform.Position.X, Transform.Position.Y);
            var length = way.Length();
            // Picking and leaving here also keeps a length of zero from the division below.
            if (length < 0.5f)
            {
                Pick();
                return;
            }

            // Brings the speed to 2 whatever the distance: a way of (3, 4) has length 5 and gives
            // (1.2, 1.6).
            body.Velocity = way * 2 / length;
            look.FlipX = way.X < 0;
        }

        private void Pick() => goal = new Vector2(Chance.Range(-8f, 8f), Chance.Range(-8f, 8f));
    }
}
