using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class MachineTests : EngineTest
{
    [Fact]
    public void Some_triggers_lead_from_every_state()
    {
        var entered = new List<string>();
        var machine = new BrkFsm<string, string>("any", "idle", FiringMode.Queued);
        foreach (var state in new[] { "idle", "run", "hurt" })
            machine.Configure(state).OnEntry(() => entered.Add(state));
        machine.Configure("idle").Permit("go", "run");
        machine.Configure("hurt").Any("hit");
        Assert.Throws<ArgumentException>(() => machine.AddAnyTo("run", "hit"));

        machine.TryFire("go");
        machine.FireAny("hit", Immediate: true, canReEnter: false);
        machine.FireAny("hit", Immediate: true, canReEnter: false);
        machine.FireAny("hit", Immediate: false, canReEnter: true);
        Assert.Equal(["run", "hurt", "hurt"], entered);

        machine.FireAny("unknown", Immediate: true, canReEnter: true);
        Assert.Equal(("hurt", FiringMode.Queued), (machine.State, machine.Mode));
    }

    [Fact]
    public void A_machine_comes_out_of_a_file()
    {
        Write("door.data", """
            {
                "type": "BraskG.BraskFsmSo",
                "defaultIndex": 1,
                "stateList": [
                    { "name": "open", "guid": "o", "transitionList": [{ "condition": "push", "to": "c" }] },
                    { "name": "closed", "guid": "c", "transitionList": [{ "condition": "pull", "to": "o" }] },
                    { "name": "any", "guid": "a" },
                ],
            }
            """);
        var file = Assets.Get<BraskFsmSo>("door.data");
        var told = new List<string>();
        var door = new BraskFsmWrapper { so = file, disk = true };
        door.onEnter += () => told.Add($"in {door.braskFsm!.State}");
        door.onExit += () => told.Add($"out of {door.braskFsm!.State}");
        door.onTran += change => told.Add(change.Trigger);

        door.Init(activate: true);
        Assert.False(door.braskFsm!.TryFire("push"));
        Assert.True(door.braskFsm.TryFire("pull"));
        Assert.Equal(["out of closed", "in open", "pull"], told);
        Assert.Equal((0, 0), (door.so.curIndex, file.curIndex));
        door.braskFsm.TryFire("push");
        Assert.Equal((1, 0), (door.so.curIndex, file.curIndex));

        door.onEnter += () => door.braskFsm.TryFire("push"); // it falls shut by itself
        door.braskFsm.TryFire("pull");
        Assert.Equal(("closed", 1), (door.braskFsm.State!.name, door.so.curIndex));

        var (open, closed) = (file.stateList[0], file.stateList[1]);
        open.AddTransition(closed, "kick");
        open.AddTransition(closed, "slam");
        Assert.False(open.RemoveTransition(closed, "kick"));
        Assert.True(open.RemoveTransition(closed, "slam"));
    }
}
