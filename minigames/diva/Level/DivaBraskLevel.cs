using System.Numerics;
using BraskG;
using Engine;

namespace Diva;

/// <summary>The parts of a level, each hanging with its start below the hole of the one before, and the ball that falls from one to the next.</summary>
public sealed class DivaBraskLevel : BraskLevel<BraskGame>
{
    private const float Darker = 0.3f;
    private float height;

    public List<DivaBraskLevelPart> levelParts { get; } = [];

    public DivaBraskLevelPart bgPart { get; private set; } = null!;

    /// <summary>The part that is played; -1 at first.</summary>
    public int partIndex { get; private set; }

    public DivaLevel_Ball ball { get; private set; } = null!;

    public Color groundColor { get; private set; }

    public Color groundEmissionColor { get; private set; }

    /// <summary>Whether the ball is on its way to the next part.</summary>
    public bool IsChanging { get; private set; }

    public DivaBraskLevelPart? curPart => partIndex >= 0 && partIndex < levelParts.Count ? levelParts[partIndex] : null;

    private static CameraMgr Cameras => BraskGame.GetMgr<CameraMgr>()!;

    private static Surroundings Surroundings => Scene.Get<Surroundings>();

    public void Gen(DivaLevelConfig config, DivaColorPair colors)
    {
        var levels = BraskGame.GetMgr<DivaLevelMgr>()!;
        height = BraskGame.GetMgr<ConfigMgr>()!.levelPartHeight;
        groundColor = Color.Lerp(colors.groundColor, Color.Black, Darker);
        groundEmissionColor = DivaColorMgr.ColorToEmission(groundColor, -0.15f);
        foreach (var number in config.fragmentIndex)
            if (levels.levelParts.TryGetValue(number, out var template))
                levelParts.Add(Scene.Create(template, Object));
            else
                Log.Error($"未找到对应片段 : {number}");
        if (levelParts.Count == 0)
            return;

        for (var i = 0; i < levelParts.Count; i++)
        {
            levelParts[i].Init(this, i);
            if (i > 0)
                PlaceBelow(levelParts[i - 1], levelParts[i]);
        }

        bgPart = Scene.Create(levels.bgPartTemplate, Object);
        bgPart.Init(this, -1);
        PlaceBelow(levelParts[^1], bgPart);
        ball = levelParts[0].divaBall!;
        ball.Object.SetParent(Object);
    }

    public IEnumerator<Wait> Init()
    {
        yield return Wait.Frame;
        partIndex = -1;
        if (levelParts.Count == 0)
            yield break;

        NextPart();
        ball.Object.Active = true;
    }

    public void NextPart()
    {
        if (partIndex < levelParts.Count - 1)
        {
            partIndex++;
            SyncPartsView();
        }

        var place = curPart!.Transform.Position;
        Surroundings.MoveTo(place);
        Cameras.TranToLevel2(place, 0.5f);
    }

    /// <summary>The ball has fallen into the hole of the part that is played.</summary>
    public void NextPartTransition() => StartRoutine(GoToNextPart());

    private void SyncPartsView()
    {
        for (var i = 0; i < levelParts.Count; i++)
            levelParts[i].SetState(i > partIndex ? DivaBraskLevelPart.EState.Next : i == partIndex ? DivaBraskLevelPart.EState.Current : DivaBraskLevelPart.EState.Hide);
        bgPart.SetState(DivaBraskLevelPart.EState.Next);
    }

    private void PlaceBelow(DivaBraskLevelPart above, DivaBraskLevelPart part)
    {
        var end = above.Transform.PointToWorld(above.posEnd);
        part.Transform.Position = new Vector3(end.X - part.posStart.X, above.Transform.Position.Y - height, end.Z - part.posStart.Z);
    }

    private IEnumerator<Wait> GoToNextPart()
    {
        IsChanging = true;
        var part = curPart!;
        var end = part.Transform.PointToWorld(part.posEnd);
        var isLast = partIndex == levelParts.Count - 1;
        BraskGame.GetMgr<DivaVfxMgr>()!.PlayVfxForAWhile(isLast ? "MINI_xiaoqiu_jindong02" : "MINI_xiaoqiu_jindong01", 2, end + new Vector3(0, 0.68f, 0));
        Cameras.Shake(0.15f, 0.1f, 1);
        Sounds.Play("ball_Holed");
        ball.Get<FeedbackPlayer>().Play();
        Surroundings.React("cheer");
        var level = BraskGame.Instance!.levelIndex;
        BraskGame.GetMgr<UIMgr>()!.ShowUI(level, level + 1, levelParts.Count - 1, partIndex + 1);
        yield return Wait.Seconds(0.5f);

        ball.CloseUI();
        if (isLast)
        {
            ball.Object.Active = false;
            BraskGame.GetMgr<ProgressMgr>()!.FireWinRun();
            yield break;
        }

        var next = levelParts[partIndex + 1];
        next.SetState(DivaBraskLevelPart.EState.Current);
        ball.ResetBall(next);
        ball.ResetLife();
        yield return Wait.For(StartRoutine(Cameras.TranToEnd(end, 0.7f)));

        partIndex++;
        yield return Wait.For(StartRoutine(Cameras.TranToStart(next.Transform.PointToWorld(next.posStart), 0.3f)));

        part.SetState(DivaBraskLevelPart.EState.Hide);
        Surroundings.MoveTo(next.Transform.Position);
        yield return Wait.For(StartRoutine(Cameras.TranToLevel(next.Transform.Position, 0.95f)));

        ball.OpenUI();
        SyncPartsView();
        IsChanging = false;
    }
}
