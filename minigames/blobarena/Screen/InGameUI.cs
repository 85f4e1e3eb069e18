using System.Numerics;
using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace BlobArena;

/// <summary>A line of the ranking.</summary>
public sealed class RoleInfoItem
{
    public Text rankTxt = null!;
    public Text scoreTxt = null!;
    public Text nameTxt = null!;

    /// <summary>Has the colour of the jelly, on which not every text could be read.</summary>
    public Image dot = null!;

    private int rank = -1;
    private int score = -1;
    private RoleBehaviour? shown;

    internal void Show(RoleBehaviour? role, int place)
    {
        dot.Object.Parent!.Active = role != null;
        if (role == null || (role == shown && place == rank && role.TotalScore == score && role.PlayerName == nameTxt.Content))
            return;

        (shown, rank, score) = (role, place, role.TotalScore);
        (rankTxt.Content, scoreTxt.Content, nameTxt.Content, dot.Color) = ($"#{place}", $"x{score}", role.PlayerName, role.RoleColor);
    }
}

/// <summary>The clock, the ranking, the names of all jellies, and the count-down before the match.</summary>
[Order(10)] // when the camera has moved
public sealed class InGameUI : OneInLevel<InGameUI>, ITranslated
{
    private const float TipTime = 2;
    private const float FadeTime = 0.5f;
    private const float VictoryTime = 2;
    private const int OwnName = 26500005;
    private const float Margin = 50;
    private const float Crown = 2.3f; // it is as high for all
    private const float Icing = 235; // upon it are the header, the clock and the ranking

    private static readonly Vector2 arrowSize = new(62, 72); // with the number below it

    /// <summary>Names the level.</summary>
    public Text mLevelTxt = null!;

    public Text mTimeTxt = null!;

    /// <summary>Gets the seconds that are left as "TimeVal".</summary>
    public Animator mTimeAnimator = null!;

    public Text mEatTxt = null!;
    public CanvasGroup mNameInfoGroup = null!;
    public CanvasGroup mReadyGroup = null!;
    public Animation mCountTimeAni = null!;
    public PointingHand mFingerAni = null!;
    public CanvasGroup mBattleGroup = null!;
    public CanvasGroup mEatTipGroup = null!;
    public Text mEatTipTxt = null!;
    public RoleInfoItem mFirstItem = null!;
    public RoleInfoItem mSecondItem = null!;
    public RoleInfoItem mThirdItem = null!;

    /// <summary>The player's own.</summary>
    public RoleInfoItem mMyItem = null!;

    public SceneObject mVictoryFx = null!;
    public NameInfoUI mDefaultNameInfo = null!;
    public Text DesTxt = null!;
    public Text EatDesTxt = null!;

    private readonly List<NameInfoUI> freeTags = [];
    private readonly List<NameInfoUI> tags = [];
    private readonly List<Vector2> arrows = []; // where they stand in this frame
    private string eaten = ""; // the name of whom the player is told that he ate
    private float elapsed;
    private int levelID;
    private int remainTime;
    private bool isStopped;

    public string PlayerName => TinyLang.Get(OwnName);

    private static WorldManager World => WorldManager.Instance;

    public void Translate()
    {
        DesTxt.Content = BlobArenaEnter.Instance.promptStr1;
        EatDesTxt.Content = BlobArenaEnter.Instance.promptStr3;
        mLevelTxt.Content = $"{BlobArenaEnter.Instance.promptStr2}{levelID}";
        mEatTipTxt.Content = eaten.Length > 0 ? BlobArenaEnter.Instance.promptStr4 + eaten : "";
        if (World.Player != null)
            World.Player.PlayerName = PlayerName;
    }

    public void InitUI(LevelStaticItem level)
    {
        (levelID, remainTime, elapsed) = (level.Id, level.Time, 0);
        ShowTime();
        UpdateEatTxt(0);
        Translate();
        mBattleGroup.SetGroupVisible(false);
        mNameInfoGroup.SetGroupVisible(false);
        StopEatTip();
        mVictoryFx.Active = false;
    }

    public void StartReady()
    {
        mReadyGroup.SetGroupVisible(true);
        isStopped = false;
        mCountTimeAni.Play();
        mFingerAni.Object.Active = true;
    }

    public void StartBattle()
    {
        mReadyGroup.SetGroupVisible(false);
        mBattleGroup.SetGroupVisible(true);
        mNameInfoGroup.SetGroupVisible(true);
    }

    public void StopAni()
    {
        isStopped = true;
        mCountTimeAni.Stop();
        Tweens.Kill(this);
        mReadyGroup.SetGroupVisible(false);
        mFingerAni.Object.Active = false;
    }

    public void RegisterPlayerInfoItem(RoleBehaviour role)
    {
        var tag = freeTags.Count > 0 ? freeTags[^1] : Scene.Create(mDefaultNameInfo, mDefaultNameInfo.Object.Parent);
        freeTags.Remove(tag);
        tag.Bind(role);
        tags.Add(tag);
    }

    public void RemovePlayerInfoItem(RoleBehaviour role)
    {
        var tag = tags.Find(tag => tag.Role == role);
        if (tag == null)
            return;

        tags.Remove(tag);
        freeTags.Add(tag);
        tag.IsVisible = false;
    }

    public void UpdateEatTxt(int count) => mEatTxt.Content = $"{count}";

    public void PlayEatTip(string name, Color colour)
    {
        StopEatTip();
        var light = Color.Lerp(colour, Color.White, 0.45f); // so that it can be read on the dark ground
        var code = $"{(int)(light.R * 255):x2}{(int)(light.G * 255):x2}{(int)(light.B * 255):x2}";
        eaten = $"<color=#{code}>{name}</color>";
        Translate();
        mEatTipGroup.Alpha = 1;
        Tweens.FadeTo(mEatTipGroup, 0, FadeTime).Delay(TipTime);
    }

    public void PlayVictoryEffect(Action onComplete)
    {
        mVictoryFx.Active = false;
        mVictoryFx.Active = true;
        Tweens.CallLater(VictoryTime, onComplete).For(this).Id(this);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        mDefaultNameInfo.IsVisible = false;
        freeTags.Add(mDefaultNameInfo);
    }

    protected override void OnUpdate()
    {
        if (World.CurGameState == EGameState.Ready && !isStopped && !mCountTimeAni.IsPlaying)
            World.StartBattleMode();
        if (World.CurGameState != EGameState.Battle)
            return;

        if (World.Player != null && World.Player.HasMoved)
            mFingerAni.Object.Active = false;
        elapsed += Time.Step;
        if (elapsed < 1)
            return;

        elapsed--;
        remainTime--;
        ShowTime();
        if (remainTime == 0)
            World.OnTimeOut();
    }

    protected override void OnLateUpdate()
    {
        arrows.Clear();
        foreach (var tag in tags)
            UpdatePlayerInfo(tag);
        tags.Sort(static (a, b) => a.Role!.TotalScore != b.Role!.TotalScore ? b.Role.TotalScore.CompareTo(a.Role.TotalScore) : b.Role.IsPlayer.CompareTo(a.Role.IsPlayer));
        var own = tags.FindIndex(static tag => tag.Role!.IsPlayer);
        mFirstItem.Show(RoleAt(0), 1);
        mSecondItem.Show(RoleAt(1), 2);
        mThirdItem.Show(RoleAt(2), 3);
        mMyItem.Show(own >= 0 ? RoleAt(own) : null, own + 1);
    }

    /// <summary>A tag stands over its jelly, or at the edge of the picture towards it.</summary>
    private void UpdatePlayerInfo(NameInfoUI tag)
    {
        var (role, camera, area) = (tag.Role!, World.CameraMgr.mMainCamera, (UiRect)tag.Object.Parent!.Transform);
        (tag.PlayerName, tag.CellNum) = (role.PlayerName, role.TotalScore);
        var size = role.Transform.LocalScale.X;
        var top = role.Place + new Vector2(0, role.Height + (role.HasCrown ? (size * 0.9f) + Crown : size * 1.8f));
        var (place, middle) = (camera.WorldToCanvas(top.ToVector3(), area), camera.WorldToCanvas(role.Transform.Position, area));
        if (place is not { } over || middle is not { } point)
            return;

        var (min, max) = (area.Rect.Min, area.Rect.Max - new Vector2(0, Icing));
        if (area.Rect.Contains(point) && point.Y < max.Y)
        {
            tag.UpdatePosWhenVisible(over.X, over.Y);
            return;
        }

        var (least, most) = (min + new Vector2(Margin), max - new Vector2(Margin));
        var edge = Vector2.Clamp(point, least, most);
        var along = edge.X == least.X || edge.X == most.X ? Vector2.UnitY : Vector2.UnitX;
        var (one, other) = (FindFreePlace(edge, along), FindFreePlace(edge, -along));
        edge = Vector2.Clamp(Vector2.Distance(one, edge) <= Vector2.Distance(other, edge) ? one : other, least, most);
        arrows.Add(edge);
        tag.UpdatePosWhenInvisible(MathF.Atan2(point.Y, point.X) * 180 / MathF.PI, edge.X, edge.Y);
    }

    /// <summary>The first place along the edge where an arrow covers none of those that stand there already.</summary>
    private Vector2 FindFreePlace(Vector2 place, Vector2 way)
    {
        for (var i = 0; i < arrows.Count; i++)
        {
            var apart = Vector2.Abs(place - arrows[i]);
            if (apart.X > arrowSize.X - 1 || apart.Y > arrowSize.Y - 1)
                continue;

            place = way.X != 0 ? place with { X = arrows[i].X + (way.X * arrowSize.X) } : place with { Y = arrows[i].Y + (way.Y * arrowSize.Y) };
            i = -1; // which may cover one that was free before
        }

        return place;
    }

    private RoleBehaviour? RoleAt(int place) => place < tags.Count ? tags[place].Role : null;

    private void StopEatTip()
    {
        Tweens.Kill(mEatTipGroup);
        mEatTipGroup.Alpha = 0;
        mEatTipTxt.Content = eaten = "";
    }

    private void ShowTime()
    {
        mTimeTxt.Content = $"{remainTime / 60:d2}:{remainTime % 60:d2}";
        mTimeAnimator.SetInt("TimeVal", remainTime);
    }
}
