using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

public sealed partial class Worm
{
    private const float StepTime = 0.1f;
    private const float CrawlTime = 0.05f;
    private const float SwellTime = 0.3f;
    private const float NodTime = 0.2f;
    private const float NodHeight = 0.2f;

    /// <summary>Goes one cell ahead, if it can: every segment takes the place of the one before it.</summary>
    public void Move(Cell direction)
    {
        canInput = false;
        Grid.UpdateDici();
        if (!CanMove(direction, out var occupant))
        {
            head!.HeadPlayCannotMoveAnim(direction);
            Sounds.Play("Mining", 1, 3);
            canInput = true;
            return;
        }

        Grid.TakeSnapshot();
        switch (occupant)
        {
            case Food food:
                Eat(head!.gridIndex, food);
                SyncSpriteRender();
                ShowEating();
                KillCo();
                inputCo = StartRoutine(EndMeal());
                return;
            case WinPort:
                winCo = StartRoutine(Leave(direction));
                return;
            case Box box:
                box.Move(direction);
                break;
        }

        SyncGridInfo1();
        Tube.Crawl(partList, head!.Transform.Position + direction.ToWorld(), StepTime);
        SyncGridInfo2();
        SyncSpriteRender();
        KillCo();
        inputCo = StartRoutine(EndMove());
        Sounds.Play("default_ui_click");
    }

    /// <param name="occupant">What is in the cell ahead, if anything.</param>
    public bool CanMove(Cell direction, out GridNode? occupant)
    {
        occupant = Grid.Find(head!.gridIndex + direction);
        if (occupant == null)
            return direction != Cell.Up || !IsUpright();

        return occupant switch
        {
            Box box => box.CanMove(direction),
            Food or Dici or Chilun or WinPort => true,
            _ => false,
        };
    }

    /// <summary>Grows a new head into the cell of the food.</summary>
    public void Eat(Cell headCell, Food food)
    {
        var cell = food.gridIndex;
        Grid.Remove(cell);
        head!.hasingFood = false;

        var part = Scene.Create(partTemplate, Object);
        part.Object.Active = true;
        part.snapshotList.Clear();
        part.gridIndex = headCell;
        partList.Insert(0, part);

        Grid.TryAdd(cell, part);
        food.Object.Active = false;
        part.RenderMoveTo(cell.ToWorld(), 0, StepTime);
        part.Transform.LocalScale = new Vector3(0.6f);
        part.Transform.ScaleTo(1, SwellTime).Ease(Ease.OutBack);
        if (!Grid.allList.Contains(part))
            Grid.allList.Add(part);

        Haptics.Play(HapticType.SoftImpact);
        Sounds.Play(isDog ? "Dog bark" : "Cat meow", 3, 5);
        BraskGame.GetMgr<VfxMgr>()!.PlayVfxForAWhile("EF_gougouchong_chirousuixie", 1.5f, food.Transform.Position);
    }

    /// <summary>Takes the segments off the grid.</summary>
    public void SyncGridInfo1()
    {
        foreach (var part in partList)
            Grid.Remove(part.gridIndex);
    }

    /// <summary>Puts them back, where they are now.</summary>
    public void SyncGridInfo2()
    {
        foreach (var part in partList)
            Grid.TryAdd(part.gridIndex, part);
    }

    /// <summary>Whether it stands as a column with the head on top, and so can't lift itself any further.</summary>
    private bool IsUpright()
    {
        for (var i = 1; i < partList.Count; i++)
            if (partList[i].gridIndex != partList[i - 1].gridIndex + Cell.Down)
                return false;
        return true;
    }

    private IEnumerator<Wait> EndMove()
    {
        Haptics.Play(HapticType.LightImpact);
        yield return Wait.Seconds(StepTime);
        yield return Wait.For(StartRoutine(Drop2()));
        Grid.SyncBox();
        Grid.UpdateDici();
        yield return Wait.Seconds(0.05f);
        EndInput();
    }

    private IEnumerator<Wait> EndMeal()
    {
        yield return Wait.Seconds(0.15f);
        Log.Info("worm drop");
        yield return Wait.For(StartRoutine(Drop2()));
        Grid.UpdateDici();
        yield return Wait.Seconds(0.01f);
        EndInput();
    }

    private void EndInput()
    {
        canInput = true;
        inputCo = null;
    }

    private static void HideDemonstration()
    {
        var shadow = Scene.Find<WormCopy>();
        if (shadow != null)
            shadow.StopAnim();
    }

    /// <summary>Crawls into the exit, where it disappears segment by segment.</summary>
    private IEnumerator<Wait> Leave(Cell direction)
    {
        BraskGame.GetMgr<CameraMgr>()!.CamAnim2();
        BraskGame.GetMgr<BgMgr>()!.BgAnim2();
        HideDemonstration();
        SyncGridInfo1();
        var exit = head!.gridIndex + direction;
        Tube.Crawl(partList, exit.ToWorld(), StepTime);
        SyncSpriteRender();
        Flow.FireWinRun();
        SyncHead(so.win);
        SetEye(false);
        yield return Wait.Seconds(0.6f);

        head!.StopAnim();
        head.render.Enabled = false;
        for (var left = partList.Count; left > 0; left--)
        {
            Tube.Crawl(partList, exit.ToWorld(), CrawlTime, isLeaving: true);
            Haptics.Play(HapticType.SoftImpact);
            yield return Wait.Seconds(CrawlTime);
        }

        Tube.Arrive();

        BraskGame.GetMgr<VfxMgr>()!.PlayVfxForAWhile("Sparkle", 1, exit.ToWorld());
        yield return Wait.Seconds(0.2f);
        LookBack(exit);
    }

    /// <summary>The head comes out of the exit once more, and is glad with the player.</summary>
    private void LookBack(Cell exit)
    {
        var face = head!;
        face.KillCo();
        face.gridIndex = exit;
        face.rotator.Position = exit.ToWorld();
        face.UpdateAnims(so.animController, so.mouthController);
        face.ShowEyes(false);
        (face.render.Sprite, face.render.Enabled) = (so.win, true);
        face.rotator.LocalScale = new Vector3(0.2f);
        face.rotator.ScaleTo(0.85f, SwellTime).Ease(Ease.OutBack);
        face.rotator.MoveTo(exit.ToWorld() + new Vector3(0, NodHeight, 0), NodTime).Delay(SwellTime).Loops(-1, Loop.BackAndForth);
    }
}
