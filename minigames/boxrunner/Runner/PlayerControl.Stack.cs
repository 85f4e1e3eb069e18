using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>The bricks under his feet.</summary>
public sealed partial class PlayerControl
{
    private const int HighestCombo = 17;
    private const float ComboTime = 0.5f;

    private Routine? comboCore;

    /// <summary>How many bricks he has taken in a row.</summary>
    public int combo { get; private set; }

    public void AddDimian(DimianItem tile)
    {
        RunDlg.instance.AddScore();
        PlayAnim(AnimName.jump01);
        Stack(tile);
        combo = Math.Min(combo + 1, HighestCombo);
        SoundManager.Instance.Play(SoundId.combo1 - 1 + combo);
        comboCore?.Stop();
        comboCore = StartRoutine(ResetCombo());
    }

    /// <summary>Gives him the bricks with which he begins.</summary>
    public void InitDimian(int dimianCount)
    {
        if (dimianCount == 0)
            return;

        PlayAnim(AnimName.jump01);
        for (var i = 0; i < dimianCount; i++)
        {
            var tile = DimianPool.instance.CreateItem(0, dimianObj.Object, 0, 0, 0).Get<DimianItem>();
            tile.isGetInAvator = true;
            RunDlg.instance.AddScore();
            Stack(tile);
        }

        StartRoutine(PlayAnim1(AnimName.jump03, 0.2f));
    }

    /// <summary>Lays his uppermost brick into a gap. Without one, he goes back to solid ground; at the end of the course, the run is won there.</summary>
    /// <returns>Whether the gap is filled.</returns>
    public bool ReduceDimian(Transform hole)
    {
        if (showCount == 0)
        {
            if (gameReadyOver)
                Finish(EndExit.instance.OnEndLittle());
            else
                TurnBack();
            return false;
        }

        var tile = dimianList[^1];
        dimianList.RemoveAt(showCount - 1);
        tile.isInBridge = true;
        tile.Object.SetParent(hole.Object.Parent, keepWorldPose: false);
        tile.Transform.LocalPosition = hole.LocalPosition with { Y = -DimianItem.Height };
        tile.Transform.LocalRotation = Quaternion.Identity;
        FreshStack();
        FreshStartPoint(hole.Position.X, hole.Position.Z);
        SoundManager.Instance.Play(SoundId.MoveDown1);
        return true;
    }

    /// <summary>The end: if his stack is as high as the last step, he walks over it, and the bricks left over become towers at his sides.</summary>
    public void OnLastReduceDimian()
    {
        if (gameOver || !moveBoolIng)
            return;

        Log.Info("OnLastReduceDimian");
        var height = ScenesInfo.instance.stageHeight;
        if (showCount < height)
        {
            Finish(EndExit.instance.OnEndLittle());
            return;
        }

        var place = moveObj.Position;
        for (var i = 0; i < showCount; i++)
        {
            dimianList[i].Object.SetParent(Object);
            if (i >= height)
                dimianList[i].Transform.MoveTo(PlaceOnStep(place, height, i - height), 0.4f).Ease(Ease.OutCubic);
        }

        dimianList.Clear();
        dimianOnAvator.MoveLocalYTo(height * DimianItem.Height, 0.3f);
        followY.Height = height * DimianItem.Height;
        Finish(EndExit.instance.OnEnd());
        moveObj.MoveTo(place + Vector3.UnitZ, 0.3f);
        StartRoutine(PlayAnim1(AnimName.jump_win, 0.51f));
    }

    private static Vector3 PlaceOnStep(Vector3 runner, int height, int number) =>
        runner + new Vector3(number % 2 == 0 ? -1.2f : 1.2f, (height + (number / 2)) * DimianItem.Height, 1.5f);

    private void Finish(IEnumerator<Wait> ending)
    {
        moveBoolIng = false;
        dieBool = true;
        StartRoutine(ending);
    }

    private void TurnBack()
    {
        FreshEndPoint(startPoint.X, 0, startPoint.Z);
        curCubeTeleport = null;
        combo = 0;
        Refusal.Show(dimianOnAvator.Object);
        RunDlg.instance.ShowNeed();
    }

    private void Stack(DimianItem tile)
    {
        tile.Get<Collider3D>().Enabled = false;
        dimianList.Add(tile);
        tile.Object.SetParent(dimianObj.Object, keepWorldPose: false);
        tile.Transform.LocalPosition = new Vector3(0, (showCount - 1) * DimianItem.Height, 0);
        tile.Transform.LocalAngles = new Vector3(0, MathF.IEEERemainder(showCount * 37, 9), 0); // stacked by hand
        FreshStack();
    }

    /// <summary>He stands on top, and the camera sees it.</summary>
    private void FreshStack()
    {
        dimianOnAvator.LocalPosition = new Vector3(0, showCount * DimianItem.Height, 0);
        followY.Height = showCount * DimianItem.Height;
    }

    private IEnumerator<Wait> ResetCombo()
    {
        yield return Wait.Seconds(ComboTime);
        if (!gameOver)
            Praise();
        combo = 0;
    }

    private void Praise()
    {
        if (combo != 5 && combo < 8)
            return;

        var isGreat = combo == 5;
        SoundManager.Instance.Play(isGreat ? SoundId.great : SoundId.yeah);
        RunDlg.instance.PlayAdmire(isGreat ? AdmireType.Greate : AdmireType.Yeah);
    }

    /// <summary>The spikes: his bricks fly off, and he sits among them.</summary>
    private void FallApart()
    {
        SoundManager.Instance.Play(SoundId.Player_dead);
        SoundManager.Instance.Play(SoundId.Player_atked);
        followY.Get<Camera>().Shake(0.02f);
        for (var i = 0; i < showCount; i++)
        {
            var tile = dimianList[i].Object;
            tile.SetParent(Object);
            tile.Get<BoxCollider3D>().IsTrigger = false;
            tile.Get<BoxCollider3D>().Enabled = true;
            var body = tile.Add<Body3D>();
            var side = i * 2.4f; // turns on, so that they fly in all directions
            body.Velocity = new Vector3(MathF.Cos(side) * 3, 3, MathF.Sin(side) * 3);
            body.AngularVelocity = new Vector3(side % 5, side % 3, -side % 7);
        }

        dimianList.Clear();
        PlayAnim(AnimName.lose_00, nowPlay: true);
        dimianOnAvator.MoveLocalYTo(0, 0.35f).Ease(Ease.OutBounce);
    }
}
