using Engine;
using Engine.Tests;

namespace Scripting.Tests;

/// <summary>Scripts move things by the same tweens as everybody.</summary>
public sealed class TweenTests : EngineTest
{
    [Fact]
    public void A_script_makes_tweens_and_hears_of_them()
    {
        using var scripts = new ScriptState();
        scripts.Globals.Set("card", Scene.Create("Card"));
        scripts.Run("""
            Tweens, Ease, Loop = Client.Engine.Tweens, Client.Engine.Ease, Client.Engine.Loop
            local mover, Vector3 = card.Transform, Client.System.Numerics.Vector3
            heard = {}
            Tweens.Sequence()
                :Append(Tweens.MoveTo(mover, Vector3(1, 2, 3), 0.2):Ease(Ease.OutBack):OnComplete(function() table.insert(heard, 'moved') end))
                :Join(Tweens.ScaleTo(mover, 2, 0.1))
                :Call(function() table.insert(heard, 'called') end)
            Tweens.TurnTo(mover, Vector3(0, 0, 90), 0.1):Loops(3, Loop.BackAndForth)
            Tweens.Number(0, 10, 0.1, function(value) last = value end):Id('count')
            Tweens.NamedTo(mover, 'LocalPosition.X', 5, 9):Id('slow')
            killed = Tweens.Kill('slow')
            """);
        Play.Run(1);

        Assert.Empty(Play.Errors);
        Assert.Equal("moved called 10.0 1.0 <1, 2, 3> <2, 2, 2> 90", scripts.Run("""
            local mover = card.Transform
            return table.concat({heard[1], heard[2], tostring(last), killed, tostring(mover.Position), tostring(mover.LocalScale), math.floor(mover.Angles.Z + 0.5)}, ' ')
            """)[0]);
    }
}
