using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

public sealed partial class Worm
{
    // Half the time in which the end of a fall is awaited.
    private const float FallPause = 0.05f;

    private const float TimeBelow = 0.9f;
    private const float RiseTime = 0.5f;
    private const float OutOfWater = 0.3f;

    private Routine? sinkCo;

    /// <summary>Falls as one piece, until a segment meets something solid. Hazards don't stop it, but kill.</summary>
    public IEnumerator<Wait> Drop2()
    {
        var depth = Box.FallRange;
        foreach (var part in partList)
            depth = Math.Min(depth, SingleDrop(part));
        var isHit = HitChilun(depth);
        if (depth < 1)
            yield break;

        Tube.Arrive();
        SyncGridInfo1();
        var from = head!.gridIndex;
        foreach (var part in partList)
            part.RenderMoveTo(part.gridIndex.Below(depth).ToWorld(), Ease.InQuad, 0, depth * Box.TimePerCell);
        if (depth == Box.FallRange)
        {
            Die();
            Sounds.Play("Zipper_02");
            sinkCo = StartRoutine(Sink(head!.rotator, from));
        }
        else
        {
            Haptics.Play(HapticType.MediumImpact);
            Sounds.Play("Body Drop", 1, 5);
        }

        yield return Wait.Seconds(FallPause);
        if (isHit)
            Die();
        yield return Wait.Seconds(FallPause);

        SyncGridInfo2();
        SyncSpriteRender();
        if (isHit)
            ShowLoss();
    }

    /// <summary>Falls cell by cell, with all boxes.</summary>
    /// <returns>False if it rests on something.</returns>
    public bool Drop()
    {
        foreach (var part in partList)
            if (Grid.Find(part.gridIndex + Cell.Down) is Wall or Food or WinPort)
            {
                canInput = true;
                return false;
            }

        StartRoutine(DropByOne());
        return true;
    }

    private IEnumerator<Wait> DropByOne()
    {
        KillCo();
        Tube.Arrive();
        canInput = false;
        SyncGridInfo1();
        for (var i = partList.Count - 1; i >= 0; i--)
            partList[i].RenderMoveTo((partList[i].gridIndex + Cell.Down).ToWorld(), Ease.Linear, 0, Box.TimePerCell);
        SyncGridInfo2();
        SyncSpriteRender();
        yield return Wait.Seconds(Box.TimePerCell);
        Drop();
        Grid.SyncBox();
    }

    /// <summary>It falls into the pond, and its head comes up again.</summary>
    private static IEnumerator<Wait> Sink(Transform head, Cell from)
    {
        yield return Wait.Seconds(Pond.TimeFrom(from));
        Pond.Splash(from.X);
        yield return Wait.Seconds(TimeBelow);
        Pond.Splash(from.X);
        var below = from.ToWorld() with { Y = Pond.Surface - 1 };
        for (var time = 0f; time < RiseTime; time += Time.Step)
        {
            head.Position = below + new Vector3(0, (1 + OutOfWater) * Easing.At(Ease.OutBack, time / RiseTime), 0);
            yield return Wait.Frame;
        }
    }

    /// <summary>How far a segment would fall by itself.</summary>
    private static int SingleDrop(WormPart part)
    {
        for (var depth = 1; depth <= Box.FallRange; depth++)
        {
            var below = Grid.Find(part.gridIndex.Below(depth));
            if (below != null && below is not WormPart && !below.IsHazard)
                return depth - 1;
        }

        return Box.FallRange;
    }

    /// <summary>Whether a fall leads a segment through a hazard, or onto one.</summary>
    private bool HitChilun(int maxDis)
    {
        foreach (var part in partList)
            for (var depth = 1; depth <= maxDis; depth++)
                if (Grid.IsHazard(part.gridIndex.Below(depth)))
                    return true;
        return false;
    }
}
