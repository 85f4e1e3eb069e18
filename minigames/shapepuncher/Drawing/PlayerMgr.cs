using System.Numerics;
using Engine;

namespace ShapePuncher;

/// <summary>Turns what the player draws into dashes, and a closed shape into one of the great blows.</summary>
public sealed class PlayerMgr : Listener
{
    private const float LIMIT_DRAW = 15; // on a canvas of 720 × 1280
    private const float scoreToAccept = 0.75f;
    private const float Foreshortened = 0.69f; // lengths on the ground, seen from the camera
    private const int MostArrows = 20;

    public SceneObject Player = null!;
    public LineProxy Line = null!;

    /// <summary>What the player draws on.</summary>
    public UiRect Board = null!;

    private readonly List<LineProxy> lineProxyList = [];
    private readonly List<float> angles = [];
    private readonly object[] arrows = new object[1];
    private Comparison<Vector3> isNearer = null!;
    private LineProxy? line;
    private List<Vector2> data = [];
    private Vector2 lastInputPos;
    private bool moveContinus; // once for each line
    private bool CanMove = true;

    /// <summary>What the player has drawn: a shape, or just a line.</summary>
    public event Action<DrawType>? Drawn;

    public static PlayerMgr Instance => Scene.Get<PlayerMgr>();

    public PlayerItemView ItemView { get; private set; } = null!;

    /// <summary>Whether the player has steered in this fight. Nobody attacks him before.</summary>
    public bool IsPlayerMove { get; private set; }

    /// <returns>Degrees to the left of straight ahead, for a place on the ground seen from another one.</returns>
    public static float GetAngle(Vector3 place, Vector3 origin) => MathF.Atan2(origin.X - place.X, place.Z - origin.Z) * 180 / MathF.PI;

    protected override (SendType Type, BroadcastCallBack Handler)[] Handlers =>
    [
        (SendType.CtrlDown, OnCtrlDown),
        (SendType.CtrlDrag, OnCtrlDrag),
        (SendType.CtrlUp, OnCtrlUp),
        (SendType.EnemyATK, OnEnemyATK),
        (SendType.SkillStart, OnSkillStart),
        (SendType.SkillComplete, OnSkillComplete),
        (SendType.PlayerDeath, OnPlayerDeath),
        (SendType.TryShowNearEnemy, OnShowNearEnemy),
        (SendType.BeforeBattleBonus, OnBeforeBattleBonus),
        (SendType.PlayerMoveComplete, OnPlayerMoveComplete),
        (SendType.LevelCreateComplete, CreateView),
        (SendType.GameBattleStart, StartBattle),
    ];

    protected override void OnCreate()
    {
        base.OnCreate();
        isNearer = (a, b) => Vector3.Distance(a, ItemView.Body).CompareTo(Vector3.Distance(b, ItemView.Body));
    }

    /// <summary>The line means nothing, and fades.</summary>
    protected override void OnTouchCancel()
    {
        if (line != null)
            line.HideLine(isUnknown: false);
        line = null;
    }

    private void CreateView(object[] objs)
    {
        var start = LevelMgr.Instance.PlayerPointTR;
        ItemView = Scene.Create(Player, start.Position, start.Rotation, Object).Get<PlayerItemView>();
    }

    private void StartBattle(object[] objs) => ItemView.StartBattle();

    private void OnCtrlDown(object[] objs)
    {
        var seen = ((PointerEvent)objs[0]).Position;
        if (BattleMgr.Instance.state != BattleState.Game || Board.LocalPoint(seen) is not { } point)
            return;

        (data, lastInputPos, moveContinus) = ([point], point, true);
        line = lineProxyList.Find(static line => line.State == ItemState.None);
        if (line == null)
            lineProxyList.Add(line = Scene.Create(Line, Line.Object.Parent));
        line.SetData(seen);
    }

    private void OnCtrlDrag(object[] objs)
    {
        var seen = ((PointerEvent)objs[0]).Position;
        if (line == null || Board.LocalPoint(seen) is not { } point || point - lastInputPos is var way && way.Length() <= LIMIT_DRAW)
            return;

        lastInputPos = point;
        data.Add(point);
        line.Add(seen);
        IsPlayerMove = true;
        if (CanMove && BattleMgr.Instance.state == BattleState.Game)
            ItemView.MoveToTarget(Vector3.Normalize(new Vector3(way.X, 0, way.Y / Foreshortened)));
    }

    private void OnCtrlUp(object[] objs)
    {
        if (line == null)
            return;

        StartRoutine(RecognizeShape(data, line));
        line = null;
    }

    private void OnPlayerMoveComplete(object[] objs)
    {
        if (line == null || !moveContinus)
            return;

        moveContinus = false;
        ItemView.MoveContinus();
    }

    private void OnEnemyATK(object[] objs) => ItemView.BeAtk((int)objs[0]);

    private void OnSkillStart(object[] objs) => CanMove = false;

    private void OnSkillComplete(object[] objs) => CanMove = true;

    private void OnPlayerDeath(object[] objs) => Send.SendMsg(SendType.GameLoss);

    private void OnBeforeBattleBonus(object[] objs) => ItemView.SetBonusEffect((BonusType)objs[0]);

    /// <summary>The nearest of those who are out of the picture get arrows.</summary>
    private void OnShowNearEnemy(object[] objs)
    {
        var places = (List<Vector3>)objs[0];
        places.Sort(isNearer);
        angles.Clear();
        foreach (var place in places)
            if (angles.Count < MostArrows && !IsSeen(place))
                angles.Add(GetAngle(place, ItemView.Body));
        arrows[0] = angles;
        Send.SendMsg(SendType.ShowNearEnemy, arrows);
    }

    private static bool IsSeen(Vector3 place) =>
        Camera.Main!.WorldToScreen(place) is var seen && seen.X > 0 && seen.X < Engine.Screen.Width && seen.Y > 0 && seen.Y < Engine.Screen.Height;

    /// <summary>The next line may be begun meanwhile.</summary>
    private IEnumerator<Wait> RecognizeShape(List<Vector2> stroke, LineProxy drawn)
    {
        var reading = Worker.Run(() => ShapeRecognizer.Recognize(stroke));
        yield return Wait.For(reading);

        var (id, score) = reading.Result;
        var shape = score < scoreToAccept ? DrawType.None : Enum.Parse<DrawType>(id);
        drawn.HideLine(isUnknown: shape == DrawType.None && ShapeRecognizer.IsClosed(stroke));
        if (shape != DrawType.None && CanMove)
            ItemView.UseSkill(shape);
        Drawn?.Invoke(shape);
    }
}
