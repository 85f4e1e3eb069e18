using Engine;
using Vesk.MiniGameBase;

namespace DrawProtect;

/// <summary>The hand that shows where to draw in the first levels. It leaves as soon as the monsters come.</summary>
public sealed class Guide : Component
{
    public int LastLevel = 3;

    protected override void OnStart()
    {
        if (ProtectLevel.Ins.levelId > LastLevel)
            Object.Active = false;
    }

    protected override void OnUpdate()
    {
        if (MonsterMove.canMove)
            Get<PointingHand>().Done();
    }
}

/// <summary>Fireworks for those who are safe.</summary>
public sealed class firework : Component
{
    protected override void OnUpdate()
    {
        if (!CountDown.CountOver)
            return;

        foreach (var side in Object.Children)
            side.Active = true;
        Enabled = false;
    }
}
