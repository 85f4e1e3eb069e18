using Engine.Tests;
using War.Script;

namespace Framework.Tests;

public sealed class BaseObjectTests : EngineTest
{
    private readonly List<float> calls = [];
    private readonly ObjectManager manager;
    private readonly BaseObject thing;

    public BaseObjectTests() => (manager, thing) = (new ObjectManager(), new BaseObject());

    [Fact]
    public void A_timer_is_called_once_however_late_and_then_as_it_wishes()
    {
        thing.AddTimer(0.5f, elapsed => Note(elapsed, next: calls.Count < 2 ? 1 : -1));
        Run(0.25f, 0.25f, 3, 0.5f, 0.5f, 5, 5, 5);
        Assert.Equal([0.5f, 3, 1], calls);
        Assert.Equal(0, ObjectManager.RunCount);
    }

    [Fact]
    public void Timers_go_on_without_a_frame_function_and_after_an_error()
    {
        thing.AddTimer(0.1f, static _ => throw new InvalidOperationException("bad timer"));
        thing.SetUpdateTimer(step => calls.Add(step));
        var removed = thing.AddTimer(1, elapsed => Note(elapsed));
        thing.AddTimer(1, elapsed => Note(elapsed));
        thing.RemoveTimer(removed);
        thing.SetUpdateTimer(null);
        Run(1, 1);
        Assert.Equal([1f], calls);
        Assert.Equal(2, Play.Errors.Count);
    }

    [Fact]
    public void A_timer_that_adds_another_keeps_none_waiting()
    {
        thing.AddTimer(0, _ =>
        {
            thing.AddTimer(0, _ => Note(-1)); // in the next frame
            return -1;
        });
        thing.RemoveTimer(thing.AddTimer(0, _ => Note(-2)));
        thing.AddTimer(0, elapsed => Note(elapsed));
        Run(1);
        Assert.Equal([1f], calls);
    }

    [Fact]
    public void An_object_can_end_itself_and_costs_nothing_then()
    {
        thing.SetLateUpdateTimer(() => calls.Add(0));
        thing.SetUpdateTimer(_ => thing.Dispose());
        thing.AddTimer(0, elapsed => Note(elapsed));
        Run(1, 1);
        Assert.Empty(calls);
        Assert.Equal(0, ObjectManager.RunCount);
        Assert.Equal(0, thing.AddTimer(1, elapsed => Note(elapsed)));
    }

    [Fact]
    public void Whoever_joins_during_a_phase_waits_for_the_next()
    {
        thing.SetUpdateTimer(_ =>
        {
            thing.SetUpdateTimer(null);
            new BaseObject().SetUpdateTimer(step => calls.Add(step));
        });
        Run(1);
        Assert.Empty(calls);
        Run(2);
        Assert.Equal([2f], calls);

        manager.Destroy();
        Assert.Null(ObjectManager.Instance);
    }

    private float Note(float elapsed, float next = -1)
    {
        calls.Add(elapsed);
        return next;
    }

    private void Run(params float[] steps)
    {
        foreach (var step in steps)
        {
            manager.Update(step);
            manager.LateUpdate();
        }
    }
}
