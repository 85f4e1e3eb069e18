using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BlobArena;

/// <summary>Runs a match: builds the level, keeps sprinkles coming, and decides who has won.</summary>
public sealed partial class WorldManager : OneInLevel<WorldManager>
{
    private const float StartRadius = 3; // free of walls, around a rival's start
    private const float HeadStart = 4; // so much further from the player than from each other, rivals begin
    private const int Tries = 60;
    private const string Vowels = "aeiou";
    private const string Consonants = "bdfghjklmnprstvz";

    public SceneObject mCrownObj = null!;

    private readonly List<RoleBehaviour> roles = []; // the player first, as long as he lives
    private readonly List<Color> freeColors = [];
    private int levelID;
    private PlayerBehaviour? player;
    private MapBehaviour map = null!;
    private RoleBehaviour? leader;
    private RoleBehaviour? eater; // of the player

    public EGameState CurGameState { get; private set; }
    public CameraFollow CameraMgr { get; private set; } = null!;

    /// <summary>The match is won, though the host may not know yet.</summary>
    public bool HasWon { get; private set; }

    public PlayerBehaviour? Player => player;
    public IReadOnlyList<RoleBehaviour> Roles => roles;

    private static TemplatePoolManager Pool => TemplatePoolManager.Instance;
    private static InGameUI Screen => InGameUI.Instance;

    public void InitBattle(int level)
    {
        levelID = level;
        (CurGameState, HasWon) = (EGameState.Ready, false);
        var row = StaticPool.Get<LevelStatic>().GetByKey(level) ?? throw new InvalidDataException($"There is no level {level}.");
        map = Pool.Get<MapBehaviour>(string.Format(GameDefine.TEMPLATE_KEY_MAP, row.Map.ToLowerInvariant()), Object);
        PrepareDrops(row.ColourlessCounts);
        Screen.InitUI(row);
        InitAllPlayers(row);
        CheckEmptyDropNum();
        if (level == 1)
            ShowWayToPrey();
        CameraMgr.TweenReady();
        Screen.StartReady();
        CameraMgr.TweenBattle();
    }

    public void ResetBattle()
    {
        ClearAll();
        InitBattle(levelID);
    }

    public void ClearAll()
    {
        foreach (var role in roles)
            role.BeEaten();
        roles.Clear();
        (player, leader, eater) = (null, null, null);
        ClearDrops();
        Pool.Recycle(map.Object);
        CameraMgr.StopTween();
        CameraMgr.ClearFollowTrans();
        Screen.StopAni();
    }

    public void StartBattleMode()
    {
        if (CurGameState != EGameState.Ready)
            return;

        CurGameState = EGameState.Battle;
        SoundManager.Instance.PlayGo();
        Screen.StartBattle();
        foreach (var role in roles)
            role.StartBattle();
    }

    /// <summary>Who is as large as the largest has won, unless he has never steered, and others only ran into him.</summary>
    public void OnTimeOut()
    {
        if (player == null || !player.HasMoved || roles.Exists(role => role.TotalScore > player.TotalScore))
            OnFail();
        else
            OnSuccess();
    }

    /// <summary>The player gives up.</summary>
    public new void OnQuit()
    {
        CameraMgr.StopTween();
        Screen.StopAni();
        OnFail();
    }

    /// <summary>The nearest other jelly, or null.</summary>
    public RoleBehaviour? GetClosestTargetRole(RoleBehaviour role)
    {
        var (nearest, least) = ((RoleBehaviour?)null, float.PositiveInfinity);
        foreach (var other in roles)
        {
            var distance = Vector2.DistanceSquared(other.Place, role.Place);
            if (other != role && distance < least)
                (nearest, least) = (other, distance);
        }

        return nearest;
    }

    /// <summary>Whether somebody larger is near.</summary>
    public bool IsInDanger(RoleBehaviour role)
    {
        foreach (var other in roles)
            if (other.TotalScore > role.TotalScore && Vector2.Distance(other.Place, role.Place) < other.Extent + role.Extent + 5)
                return true;
        return false;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        CameraMgr = Get<CameraFollow>(In.Children);
    }

    protected override void OnFixedUpdate()
    {
        if (CurGameState != EGameState.Battle)
            return;

        FindContacts();
        FeedAll();
    }

    protected override void OnUpdate()
    {
        if (CurGameState != EGameState.Battle)
            return;

        RefillDrops();
        if (player == null)
            OnFail();
        else if (roles.Count == 1 && player.HasMoved)
            OnSuccess();
    }

    protected override void OnLateUpdate()
    {
        var largest = roles.Count > 0 ? roles[0] : null;
        foreach (var role in roles)
            if (role.TotalScore > largest!.TotalScore)
                largest = role;
        mCrownObj.Active = largest != null;
        if (largest == null)
            return;

        var size = largest.Transform.LocalScale.X;
        var goal = largest.Place + new Vector2(0, largest.Height + (size * 0.9f));
        if (largest != leader)
            Crown(largest);
        var part = leader == null ? 1 : 1 - MathF.Exp(-12 * Time.Step);
        mCrownObj.Transform.Position = Vector2.Lerp(mCrownObj.Transform.Flat(), goal, part).ToVector3();
    }

    private void Crown(RoleBehaviour largest)
    {
        if (leader != null)
            leader.HasCrown = false;
        else
            mCrownObj.Transform.Position = largest.Transform.Position;
        (leader, largest.HasCrown) = (largest, true);
        if (largest.IsPlayer && CurGameState == EGameState.Battle)
            SoundManager.Instance.PlayCrown();
    }

    private void OnFail()
    {
        End(won: false);
        BlobArenaEnter.Instance.Fail();
    }

    private void OnSuccess()
    {
        End(won: true);
        Screen.PlayVictoryEffect(BlobArenaEnter.Instance.Success);
    }

    /// <summary>All stand still, and the winner gets all that lies about.</summary>
    private void End(bool won)
    {
        (CurGameState, HasWon) = (EGameState.Over, won);
        Screen.mFingerAni.Object.Active = false;
        foreach (var role in roles)
            role.StopBattle();
        var winner = won ? player : eater != null ? eater : leader;
        if (winner == null || !winner.IsAlive)
            return;

        winner.IsGlad = true;
        GiveAllDrops(winner);
    }

    private void InitAllPlayers(LevelStaticItem row)
    {
        player = Pool.Get<PlayerBehaviour>(GameDefine.TEMPLATE_KEY_PLAYER, Object);
        player.Transform.Position = map.GetRandomPlayerPos();
        player.InitRole(Screen.PlayerName, GameDefine.PLAYER_COLOR, 0, 0);
        roles.Add(player);
        CameraMgr.SetFollowTrans(player.Transform);
        var cells = StartCellsOf(row.InitPoint);
        foreach (var (angle, distance) in cells)
            player.AddCell(player.Place + (At(angle) * distance), 1);
        AddCellsByWalk(player, row.InitPoint - 1 - cells.Length);

        var types = new List<EAIType>();
        types.AddRange(Enumerable.Repeat(EAIType.Simple, row.SimpleCounts));
        types.AddRange(Enumerable.Repeat(EAIType.Normal, row.NormalCounts));
        types.AddRange(Enumerable.Repeat(EAIType.Hard, row.HardCounts));
        types.Shuffle();
        freeColors.Clear();
        for (var i = 0; i < types.Count; i++)
            AddEnemy(types[i], i, 360f / types.Count);
    }

    /// <summary>Degrees about the head, and the distance; none for other sizes.</summary>
    private static (float Angle, float Distance)[] StartCellsOf(int size) => size switch
    {
        2 => [(0, 1)],
        3 => [(0, 1), (60, 1)],
        4 => [(0, 1), (45, 1.5f), (90, 1)],
        5 => [(0, 1), (45, 1), (90, 1), (120, 1)],
        _ => [],
    };

    private void AddEnemy(EAIType type, int number, float sector)
    {
        var place = FindStart(number * sector, sector);
        var enemy = Pool.Get<EnemyBehaviour>(GameDefine.TEMPLATE_KEY_ENEMY, Object);
        enemy.Transform.Position = place.ToVector3();
        enemy.InitAI(type);
        enemy.InitRole(GetRandomName(Chance.Range(4, 7)), DrawColor(), Chance.Range(0, 360f), number + 1);
        roles.Add(enemy);
        var extra = StaticPool.Global(6).Numbers;
        AddCellsByWalk(enemy, Chance.Range(extra[0], extra[1]));
    }

    /// <summary>A place in a sector of the arena, away from the others and from walls; if there is none, the best that was found.</summary>
    private Vector2 FindStart(float from, float sector)
    {
        var center = map.GetZoneCenterPos(0);
        var wanted = StaticPool.Global(7).Param1;
        var (best, most) = (Vector2.Zero, -1f);
        for (var i = 0; i < Tries && most < wanted; i++)
        {
            var place = new Vector2(center.X, center.Y) + (At(from + Chance.Range(0, sector)) * Chance.Range(0, map.GetZoneRadius(0)));
            var room = Physics2D.FindIn(Area2D.Circle(place, StartRadius)) == null ? Math.Min(DistanceToRoles(place), Vector2.Distance(place, player!.Place) - HeadStart) : 0;
            if (room > most)
                (best, most) = (place, room);
        }

        return best;
    }

    private float DistanceToRoles(Vector2 place)
    {
        var least = float.PositiveInfinity;
        foreach (var role in roles)
            least = Math.Min(least, Vector2.Distance(role.Place, place));
        return least;
    }

    private static void AddCellsByWalk(RoleBehaviour role, int count)
    {
        var place = role.Place;
        for (var i = 0; i < count; i++)
        {
            place += SceneExtension.RandomInDisc();
            role.AddCell(place, 1);
        }
    }

    /// <summary>None comes again before all have been used, and those that look like the player's come last.</summary>
    private Color DrawColor()
    {
        if (freeColors.Count == 0)
            freeColors.AddRange(GameDefine.ENEMY_COLOR_ARR);
        var others = freeColors.FindAll(static color => Array.IndexOf(GameDefine.ColorsLikePlayer, color) < 0);
        var choice = others.Count > 0 ? others : freeColors;
        var color = choice[Chance.Range(0, choice.Count)];
        freeColors.Remove(color);
        return color;
    }

    /// <summary>Letters by chance, but so that one can say them.</summary>
    private static string GetRandomName(int length)
    {
        var first = Chance.Range(0, 2);
        var letters = new char[length];
        for (var i = 0; i < length; i++)
        {
            var kind = (i + first) % 2 == 0 ? Consonants : Vowels;
            letters[i] = kind[Chance.Range(0, kind.Length)];
        }

        letters[0] = char.ToUpperInvariant(letters[0]);
        return new string(letters);
    }

    private static Vector2 At(float degrees)
    {
        var (sin, cos) = MathF.SinCos(degrees * MathF.PI / 180);
        return new Vector2(cos, sin);
    }
}
