using System.Numerics;
using Engine;

namespace BlobArena;

/// <summary>A jelly: its head, with the cells that swim after it.</summary>
public abstract class RoleBehaviour : JellyPart
{
    private const float FollowDistance = 1;
    private const float TurnSpeed = 10;
    private const float Hop = 1;
    private const int OrdersEach = 6; // a jelly's discs and face

    public SpriteRenderer mFace = null!;
    public SpriteRenderer mShadow = null!;
    public Sprite mCalm = null!;
    public Sprite mEat = null!;
    public Sprite mSad = null!;
    public Sprite mHurt = null!;
    public Sprite mJoy = null!;

    private readonly List<Cell> cells = [];
    private Sprite joy = null!;
    private int order;
    private float hurtUntil;
    private float eatUntil;
    private Vector2 faceShift;
    private Vector2 middle; // of all its parts
    private float height;
    private float lift; // while it hops

    public override RoleBehaviour Owner => this;
    public List<Cell> CellList => cells;

    /// <summary>Drops on their way to it.</summary>
    public List<Drop> DropList { get; } = [];

    public Vector2 HeadDir { get; private set; }
    public int HeadScore => Score;
    public Color RoleColor { get; private set; }
    public string PlayerName { get; internal set; } = "";
    public int TotalScore { get; private set; }
    public int EatNum { get; private set; }
    public bool IsAlive { get; private set; }

    /// <summary>How fast it is now.</summary>
    public float MoveSpeed => mBody.Velocity.Length();

    /// <summary>How far its outermost cell is from its head, as last measured.</summary>
    public float Extent { get; private set; }

    /// <summary>How far it rises over the middle of its head. What it wears stands there.</summary>
    public float Height => height + lift;

    /// <summary>It has won, and hops.</summary>
    public bool IsGlad { get; internal set; }

    public bool HasCrown { get; internal set; }
    public virtual bool IsPlayer => false;

    private protected bool CanBattle { get; private set; }
    private protected float BaseSpeed { get; private set; }
    private protected float NormalMoveSpeed { get; private set; }

    private int MostCells { get; set; }

    /// <param name="initAngle">Where the head looks, in degrees.</param>
    /// <param name="place">Its number among all jellies: the first lies on top.</param>
    public void InitRole(string playerName, Color colour, float initAngle, int place)
    {
        BaseSpeed = StaticPool.Global(1).Param1;
        MostCells = StaticPool.Global(9).Param1;
        (PlayerName, RoleColor, order) = (playerName, colour, 100 - (place * OrdersEach));
        (CanBattle, IsAlive, HasCrown, IsGlad, NormalMoveSpeed) = (false, true, false, false, BaseSpeed);
        (Score, TotalScore, EatNum, hurtUntil, eatUntil, lift) = (1, 1, 0, 0, 0, 0);
        joy = Array.IndexOf(GameDefine.DarkColors, colour) < 0 ? mJoy : mEat;
        mBody.Velocity = Vector2.Zero;
        var (sin, cos) = MathF.SinCos(initAngle * MathF.PI / 180);
        HeadDir = new Vector2(cos, sin);
        mDisc.Show(colour, order);
        mFace.SortingOrder = order + 4;
        Scale(1);
    }

    public virtual void StartBattle()
    {
        CanBattle = true;
        InGameUI.Instance.RegisterPlayerInfoItem(this);
    }

    public void StopBattle()
    {
        CanBattle = false;
        mBody.Velocity = Vector2.Zero;
        foreach (var cell in cells)
            cell.mBody.Velocity = Vector2.Zero;
    }

    public void AddCell(Vector2 position, int num)
    {
        TotalScore += num;
        eatUntil = Time.Now + 0.4f;
        if (cells.Count < MostCells)
            MakeCell(position);
        OnScoreChanged();
    }

    /// <summary>Grows cells without becoming worth more.</summary>
    public void AddSomeCell(int num)
    {
        for (var i = 0; i < num; i++)
            MakeCell(GetCellFollow().Flat() + SceneExtension.RandomInDisc());
        OnScoreChanged();
    }

    /// <summary>Loses a cell, with what it counts.</summary>
    public void DropCell(Cell cell)
    {
        if (!cells.Remove(cell))
            return;

        TotalScore -= cell.Score;
        hurtUntil = Time.Now + 0.5f;
        foreach (var other in cells)
            if (other.Follower == cell.Transform)
                other.Follower = GetCellFollow();
        for (var i = DropList.Count - 1; i >= 0; i--)
            if (DropList[i].AttractTrans == cell.Transform)
                DropList[i].SetEmptyDrop(RoleColor);
        Free(cell);
        UpdateSize();
    }

    public virtual void AddEaten() => EatNum++;

    public void BeEaten()
    {
        ClearRole();
        TemplatePoolManager.Instance.Recycle(Object);
    }

    public void ClearRole()
    {
        IsAlive = false;
        foreach (var cell in cells)
            Free(cell);
        cells.Clear();
        for (var i = DropList.Count - 1; i >= 0; i--)
            DropList[i].SetEmptyDrop(RoleColor);
        TotalScore = 0;
        InGameUI.Instance.RemovePlayerInfoItem(this);
    }

    protected override void OnFixedUpdate()
    {
        if (!IsAlive)
            return;

        if (TotalScore > MostCells && cells.Count < MostCells)
            AddSomeCell(MostCells - cells.Count);
        if (mBody.Velocity.LengthSquared() > 0.1f)
            HeadDir = Vector2.Lerp(HeadDir, mBody.Velocity.Unit(), Math.Min(Time.FixedStep * TurnSpeed, 1)).Unit();
        LeadCells();
    }

    protected override void OnLateUpdate()
    {
        if (!IsAlive)
            return;

        if (IsGlad)
            Jump();
        ShowFace();
    }

    /// <summary>The nearest cells follow the head, each of the others one of those.</summary>
    private void LeadCells()
    {
        (Extent, height, middle) = (0, 0, Place);
        foreach (var cell in cells)
        {
            cell.Distance = Vector2.Distance(cell.Place, Place);
            Extent = Math.Max(Extent, cell.Distance);
            var way = cell.Place - Place;
            height = Math.Max(height, way.Y * Math.Clamp(1.5f - (MathF.Abs(way.X) / Transform.LocalScale.X), 0, 1)); // cells further aside count less, so that it never jumps
            middle += cell.Place;
        }

        middle /= cells.Count + 1;

        if (!CanBattle)
            return;

        cells.Sort(static (a, b) => a.Distance.CompareTo(b.Distance));
        var leaders = cells.Count < 5 ? 1 : cells.Count < 10 ? 5 : 10;
        for (var i = 0; i < cells.Count; i++)
            cells[i].FollowTarget(i < leaders ? Transform : cells[i % leaders].Transform, FollowDistance);
    }

    private void MakeCell(Vector2 position)
    {
        var follower = GetCellFollow();
        var cell = TemplatePoolManager.Instance.Get<Cell>(GameDefine.TEMPLATE_KEY_CELL, Object.Parent);
        cell.Transform.Position = position.ToVector3();
        cell.SetOwner(this, follower);
        cell.mDisc.Show(RoleColor, order);
        cell.SetSize(Transform.LocalScale.X);
        cell.EatRange = EatRange;
        cells.Add(cell);
    }

    private Transform GetCellFollow() => cells.Count > 0 ? cells[Chance.Range(0, cells.Count)].Transform : Transform;

    private static void Free(Cell cell)
    {
        cell.SetOwner(null, null);
        cell.mBody.Velocity = Vector2.Zero;
        TemplatePoolManager.Instance.Recycle(cell.Object);
    }

    /// <summary>All parts count nearly the same; the head and the first cells have what is left over.</summary>
    private void OnScoreChanged()
    {
        var (each, rest) = Math.DivRem(TotalScore, cells.Count + 1);
        Score = rest > 0 ? each + 1 : each;
        for (var i = 0; i < cells.Count; i++)
            cells[i].Score = i < rest - 1 ? each + 1 : each;
        UpdateSize();
    }

    private void UpdateSize()
    {
        if (FindRate(ERateType.Size) is { } size)
            Scale(size);
        if (FindRate(ERateType.Speed) is { } speed)
            NormalMoveSpeed = BaseSpeed * speed;
    }

    /// <summary>From the end of the last row towards that of the one in which the total lies.</summary>
    private float? FindRate(ERateType type)
    {
        var before = 100f;
        foreach (var row in StaticPool.GetRateListByType(type))
        {
            if (TotalScore >= row.PointrankMin && TotalScore <= row.PointrankMax)
                return (before + ((row.Rate - before) * (TotalScore - row.PointrankMin + 1) / (row.PointrankMax - row.PointrankMin + 1))) / 100;
            before = row.Rate;
        }

        return null;
    }

    private void Scale(float size)
    {
        EatRange = StaticPool.Global(8).Param1 * size;
        SetSize(size);
        foreach (var cell in cells)
        {
            cell.SetSize(size);
            cell.EatRange = EatRange;
        }
    }

    private void Jump()
    {
        lift = Hop * MathF.Abs(MathF.Sin(Time.Now * 7));
        mDisc.Lift(lift);
        foreach (var cell in cells)
            cell.mDisc.Lift(lift);
    }

    /// <summary>It looks where it goes, and shows how it feels.</summary>
    private void ShowFace()
    {
        var world = WorldManager.Instance;
        mFace.Sprite = world.CurGameState == EGameState.Over ? (IsGlad ? joy : IsPlayer ? mSad : mCalm)
            : Time.Now < hurtUntil ? mHurt
            : world.IsInDanger(this) ? mSad
            : DropList.Count > 0 || Time.Now < eatUntil ? mEat
            : HasCrown ? joy : mCalm;
        var size = Transform.LocalScale.X;
        var breadth = (MathF.Sqrt(cells.Count + 1) * 0.55f) + 0.7f; // as if it were round
        var width = 0.62f + (0.75f * breadth);
        var inwards = (middle - Place) / size;
        inwards *= Math.Min(Math.Max((width / 2) - 0.6f, 0) / Math.Max(inwards.Length(), 0.01f), 1); // a broad face doesn't hang over the edge
        faceShift = Vector2.Lerp(faceShift, (HeadDir * 0.3f) + inwards, Math.Min(Time.Step * 6, 1));
        width /= mFace.DrawnSize.X;
        mFace.Transform.LocalPosition = (faceShift + new Vector2(0, lift)).ToVector3();
        mFace.Transform.LocalScale = new Vector3(width, width, 1);
        mShadow.Transform.LocalPosition = (((middle - Place) / size) + new Vector2(0.3f, -0.45f)).ToVector3();
        mShadow.Transform.LocalScale = new Vector3(breadth, breadth, 1);
    }
}
