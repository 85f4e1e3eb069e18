using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Turns what the player draws into dashes, and a closed shape into one of the great blows.</summary>
public sealed class PlayerMgr : Component
{
    private const float LIMIT_DRAW = 15; // on a canvas of 720 × 1280
    private const float scoreToAccept = 0.75f;
    private const float Foreshortened = 0.69f; // lengths on the ground, seen from the camera

    public SceneObject Player = null!;
    public LineProxy Line = null!;

    private readonly List<LineProxy> lineProxyList = [];
    private LineProxy? line;
    private List<Vector2> data = [];
    private Vector2 lastInputPos;
    private bool canMove = true;

    /// <summary>What the player has drawn: a shape, or just a line.</summary>
    public event Action<DrawType>? Drawn;

    public static PlayerMgr Instance => Scene.Get<PlayerMgr>();

    public PlayerItemView ItemView { get; private set; } = null!;

    /// <summary>Whether the player has steered in this fight. Nobody attacks him before.</summary>
    public bool IsPlayerMove { get; private set; }

    /// <param name="start">Where the boxer begins.</param>
    public void Init(Transform start) => ItemView = Scene.Create(Player, start.Position, start.Rotation, Object).Get<PlayerItemView>();

    /// <param name="point">On the canvas.</param>
    /// <param name="seen">On the screen.</param>
    public void CtrlDown(Vector2 point, Vector2 seen)
    {
        if (BattleMgr.Instance.state != BattleState.Game)
            return;

        data = [point];
        lastInputPos = point;
        line = lineProxyList.Find(static line => line.State == ItemState.None);
        if (line == null)
            lineProxyList.Add(line = Scene.Create(Line, Line.Object.Parent));
        line.SetData(seen);
    }

    public void CtrlDrag(Vector2 point, Vector2 seen)
    {
        var way = point - lastInputPos;
        if (line == null || way.Length() <= LIMIT_DRAW)
            return;

        data.Add(point);
        lastInputPos = point;
        line.Add(seen);
        IsPlayerMove = true;
        if (canMove && BattleMgr.Instance.state == BattleState.Game)
            ItemView.MoveToTarget(Vector3.Normalize(new Vector3(way.X, 0, way.Y / Foreshortened)));
    }

    public void CtrlUp()
    {
        if (line == null)
            return;

        StartRoutine(RecognizeShape(data, line));
        line = null;
    }

    protected override void OnCreate()
    {
        Send.RegisterMsg(SendType.SkillStart, OnSkillStart);
        Send.RegisterMsg(SendType.SkillComplete, OnSkillComplete);
        Send.RegisterMsg(SendType.PlayerDeath, OnPlayerDeath);
        Send.RegisterMsg(SendType.BeforeBattleBonus, OnBeforeBattleBonus);
        Send.RegisterMsg(SendType.GameBattleStart, StartBattle);
    }

    protected override void OnDestroy()
    {
        Send.UnregisterMsg(SendType.SkillStart, OnSkillStart);
        Send.UnregisterMsg(SendType.SkillComplete, OnSkillComplete);
        Send.UnregisterMsg(SendType.PlayerDeath, OnPlayerDeath);
        Send.UnregisterMsg(SendType.BeforeBattleBonus, OnBeforeBattleBonus);
        Send.UnregisterMsg(SendType.GameBattleStart, StartBattle);
    }

    private void StartBattle(object[] objs) => ItemView.StartBattle();

    private void OnSkillStart(object[] objs) => canMove = false;

    private void OnSkillComplete(object[] objs) => canMove = true;

    private void OnPlayerDeath(object[] objs) => Send.SendMsg(SendType.GameLoss);

    private void OnBeforeBattleBonus(object[] objs) => ItemView.SetBonusEffect((BonusType)objs[0]);

    /// <summary>The next line may be begun meanwhile.</summary>
    private IEnumerator<Wait> RecognizeShape(List<Vector2> stroke, LineProxy drawn)
    {
        var reading = Worker.Run(() => ShapeRecognizer.Recognize(stroke));
        yield return Wait.For(reading);

        var (id, score) = reading.Result;
        var shape = score < scoreToAccept ? DrawType.None : Enum.Parse<DrawType>(id);
        drawn.HideLine(isUnknown: shape == DrawType.None && ShapeRecognizer.IsClosed(stroke));
        if (shape != DrawType.None && canMove)
            ItemView.UseSkill(shape);
        Drawn?.Invoke(shape);
    }
}
