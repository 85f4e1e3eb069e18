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
        if (role == null || (role == shown && place == rank && role.TotalScore == score))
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

    public Text mTimeTxt = null!;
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
    private float elapsed;
    private int remainTime;
    private bool isStopped;

    public string PlayerName => TinyLang.Get(OwnName);

    private static WorldManager World => WorldManager.Instance;

    public void Translate()
    {
        DesTxt.Content = BlobArenaEnter.Instance.promptStr1;
        EatDesTxt.Content = BlobArenaEnter.Instance.promptStr3;
    }

    public void InitUI(int seconds)
    {
        (remainTime, elapsed) = (seconds, 0);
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
        mEatTipTxt.Content = $"{BlobArenaEnter.Instance.promptStr4}<color=#{code}>{name}</color>";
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
        foreach (var tag in tags)
            tag.Follow(World.CameraMgr.mMainCamera);
        tags.Sort(static (a, b) => a.Role!.TotalScore != b.Role!.TotalScore ? b.Role.TotalScore.CompareTo(a.Role.TotalScore) : b.Role.IsPlayer.CompareTo(a.Role.IsPlayer));
        var own = tags.FindIndex(static tag => tag.Role!.IsPlayer);
        mFirstItem.Show(RoleAt(0), 1);
        mSecondItem.Show(RoleAt(1), 2);
        mThirdItem.Show(RoleAt(2), 3);
        mMyItem.Show(own >= 0 ? RoleAt(own) : null, own + 1);
    }

    private RoleBehaviour? RoleAt(int place) => place < tags.Count ? tags[place].Role : null;

    private void StopEatTip()
    {
        Tweens.Kill(mEatTipGroup);
        mEatTipGroup.Alpha = 0;
    }

    private void ShowTime() => mTimeTxt.Content = $"{remainTime / 60:d2}:{remainTime % 60:d2}";
}
