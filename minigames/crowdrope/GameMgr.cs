using System.Numerics;
using Engine;
using Vesk;
using Vesk.MiniGameBase;

namespace CrowdRope;

/// <summary>Leads from the drawn rope to the sliding crowd, the fight and the result.</summary>
public sealed class GameMgr : OneInLevel<GameMgr>
{
    private const float BeforeResult = 1.2f;
    private const float Patience = 9; // without a touch, until the guides help
    private const float RiddlePatience = 25;

    public Camera MainCamera = null!;
    public PathMgr m_pathMgr = null!;
    public NPCMgr m_npcMgr = null!;
    public PlayerRope m_playerRope = null!;
    public Pole m_PoleEnd = null!;
    public GamePanel m_GamePanel = null!;

    /// <summary>What the pools of a level hold.</summary>
    public SceneObject PoolParent = null!;

    /// <summary>The dashed line that shows how to draw.</summary>
    public SceneObject? lineGuide;

    /// <summary>What helps until the player draws.</summary>
    public List<SceneObject> guides = [];

    /// <summary>The player should find the way himself: the guides wait until he thinks for long, or has lost.</summary>
    public bool isRiddle;

    private readonly Rest rest = new();
    private bool isEndInit;

    /// <summary>Whether the rope hangs on the end pole.</summary>
    public bool IsAttach { get; set; }

    public bool IsCanDrag { get; set; } = true;

    public static bool IsPlaying => CrowdRopeEnter.Instance.State() == GAME_STATE.PLAYING;

    public void ShowGuides()
    {
        foreach (var guide in guides)
            guide.Active = true;
    }

    /// <param name="isIncludeLine">Whether the line stays as it is.</param>
    public void HideGuides(bool isIncludeLine)
    {
        foreach (var guide in guides)
            guide.Active = false;
        if (!isIncludeLine && lineGuide != null)
            lineGuide.Active = false;
    }

    /// <param name="isHighGreen">Whether somebody is on the rope.</param>
    public void SetRopeColor(bool isHighGreen) => m_playerRope.SetColor(isHighGreen);

    /// <summary>The rope is done.</summary>
    /// <param name="delayTime">Until it hangs still, and the crowd can start.</param>
    public void SetAttach(float delayTime)
    {
        (IsAttach, IsCanDrag) = (true, false);
        m_PoleEnd.SetAttachComplete();
        HideGuides(isIncludeLine: false);
        Tweens.CallLater(delayTime, () =>
        {
            m_pathMgr.CalPath();
            m_npcMgr.SetCanAction();
        }).For(this);
    }

    /// <summary>One side has nobody left.</summary>
    public void SetGameOver()
    {
        if (isEndInit)
            return;

        isEndInit = true;
        Tweens.CallLater(0, ShowWinners).For(this); // when both who met last are gone
    }

    /// <summary>The rope isn't needed any more: the camera comes near to those below it.</summary>
    internal void LookAtCrowds(float width)
    {
        var view = MainCamera.Get<KeepInView>();
        var (center, size) = (view.Center, view.Size);
        var (nearCenter, nearSize) = (new Vector3(0, 1.2f, -0.5f), new Vector3(Math.Clamp(width + 0.6f, 4, 5.3f), 2.6f, 0));
        Tweens.Kill(view);
        Tweens.Number(0, 1, 0.9f, part => (view.Center, view.Size) = (Vector3.Lerp(center, nearCenter, part), Vector3.Lerp(size, nearSize, part))).Ease(Ease.InOutQuad).Id(view).For(this);
    }

    public void GameWin()
    {
        m_GamePanel.GuideCompleted();
        CrowdRopeEnter.Instance.Success();
    }

    public void GameFailed() => CrowdRopeEnter.Instance.Fail();

    protected override void OnStart() => m_npcMgr.Init();

    protected override void OnUpdate()
    {
        if (IsCanDrag && rest.Count() >= (isRiddle ? RiddlePatience : Patience))
            ShowGuides();
    }

    private void ShowWinners()
    {
        var isWin = m_npcMgr.IsWin;
        if (isWin)
            m_npcMgr.NPC_OwnCtrl.SetStandDance();
        else
            m_npcMgr.NPC_EnemyCtrl.SetWin();
        LookAtCrowds(0.6f * (isWin ? m_npcMgr.NPC_OwnCtrl.GetOwnList().Count : m_npcMgr.NPC_EnemyCtrl.GetEnemyList().Count));
        m_GamePanel.SetHide(isWin);
        Tweens.CallLater(BeforeResult, isWin ? GameWin : GameFailed).For(this);
    }
}

/// <summary>The help in the levels that teach something, and what flies when the player wins.</summary>
public sealed class GamePanel : Component
{
    public List<ParticleSystem> parts = [];

    private int levelID;
    private int nothing; // is what the other levels teach

    public void Init(int levelID)
    {
        this.levelID = levelID;
        var isNew = LessonOf(CrowdRopeEnter.Instance.originData) == 0 && !GameMgr.Instance.isRiddle;
        if (isNew || MiniGameEntry.Losses > 0)
            GameMgr.Instance.ShowGuides();
        else
            GameMgr.Instance.HideGuides(isIncludeLine: false);
    }

    /// <summary>The player has learnt it, and won't be told again.</summary>
    public void GuideCompleted()
    {
        LessonOf(CrowdRopeEnter.Instance.originData) = 1;
        if (nothing == 0)
            CrowdRopeEnter.Instance.Save();
    }

    public void SetHide(bool isPlayPart)
    {
        foreach (var part in parts)
            part.Object.Active = isPlayPart;
    }

    private ref int LessonOf(GameDataDemo data)
    {
        switch (levelID)
        {
            case 1: return ref data.lineLevel;
            case 4: return ref data.gearLeve;
            case 7: return ref data.lightLevel;
            case 9: return ref data.switchLevel;
            default: return ref nothing;
        }
    }
}

public enum AudioClipType
{
    NumChange,
    Finght,
}

public sealed class SoundType
{
    public AudioClipType ClipType;
    public SoundClip AudioClip = null!;
}

/// <summary>The sounds of the crowd.</summary>
public sealed class AudioMgr : OneInLevel<AudioMgr>
{
    public List<SoundType> soundTypes = [];

    private readonly Cooldown cooldown = new();
    private SoundSource m_Source = null!;

    public void PlayAudioClip(AudioClipType audioClipType)
    {
        if (!cooldown.TryStart(0.04f))
            return; // many at once are only loud

        foreach (var sound in soundTypes)
            if (sound.ClipType == audioClipType)
            {
                m_Source.PlayOneShot(sound.AudioClip);
                return;
            }
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        m_Source = Get<SoundSource>();
    }
}
