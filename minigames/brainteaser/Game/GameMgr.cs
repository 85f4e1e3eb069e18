using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.Componet;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.BC;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;
using VeskBrainTeaser.Scripts.UI;
using War.Script;
using GameManager = VeskBrainTeaser.Plugins.Morvane.QeltCore.GameManager;
using LuaManager = VeskBrainTeaser.Plugins.Morvane.QeltCore.Manager.LuaManager;

namespace VeskBrainTeaser.Scripts.Common;

/// <summary>Starts the game, leads it from level to level, and does for all puzzles what they have in common.</summary>
public sealed partial class GameMgr : Component
{
    private const float EffectDelay = 0.5f;
    private const float LookAtEnd = 2;
    private const int ConfigOfReward = 5;
    private const float MarkSize = 1.8f;

    public SoundSource Sound = null!;
    public SoundSource Sound2 = null!;
    public SceneObject errorX = null!;
    public SceneObject trueAni = null!;

    /// <summary>How the duck looks at wrong answers.</summary>
    public Sprite DuckNo = null!;

    private DateTime timer;

    public static GameMgr Instance => Statics<State>.Now.Instance!;

    /// <summary>Whether a level is open. In the app, there are settings without one.</summary>
    public static bool IsThere => Statics<State>.Now.Instance != null;

    /// <summary>Whether the puzzle is solved, or skipped.</summary>
    public bool IsPassed { get; private set; }

    /// <summary>Whether an answer is being judged. The buttons around the puzzle wait for that.</summary>
    public bool IsJudging { get; set; }

    /// <summary>The coins that the last level has brought. One that was skipped brings none.</summary>
    public int Earned { get; private set; }

    /// <summary>Called once when the end effect plays, then when the result opens.</summary>
    public Action? ParticleCallback { get; set; }

    /// <summary>How long the player has been at this level, in whole seconds.</summary>
    public int GetTimeCost() => (int)(DateTime.Now - timer).TotalSeconds;

    /// <param name="replay">Plays what the channel played last.</param>
    public void PlaySound(bool replay, string name, int channel)
    {
        var source = channel != 0 ? Sound2 : Sound;
        if (replay)
        {
            source.Play();
            return;
        }

        var clip = Pool.Instance.Find<SoundClip>(name);
        if (clip == null)
        {
            Log.Error("not find sound: " + name);
            return;
        }

        source.Clip = clip;
        source.Play();
    }

    /// <summary>Marks an answer as right or wrong.</summary>
    /// <param name="count">How often the mark swells again.</param>
    /// <param name="callback">Called when it has swollen for the last time.</param>
    public SceneObject PlayErrorX(bool right, Vector3 position, int count, bool autoDestroy, Action? callback = null)
    {
        if (!right && GameDataMgr.Instance.Shake)
            PlaySound(false, "Failure", 0);
        var stage = Scene.Find<Level.Stage>();
        if (!right && stage != null)
            stage.Refuse();

        var template = right ? trueAni : errorX;
        var mark = Scene.Create(template, LevelMgr.Instance.curLevel); // what it leads to must not happen in another level
        mark.Name = template.Name;
        mark.Active = true;
        mark.Transform.Position = position with { Z = 0 };
        var pulse = new ScaleComp(mark.Add<ComponentMgr>()) { ScaleTime = 0.5f };
        pulse.SetFromScale(mark.Transform.LocalScale);
        pulse.SetToScale(new Vector3(MarkSize, MarkSize, 1));
        pulse.SetCount(count);
        pulse.SetCallBack(() =>
        {
            callback?.Invoke();
            if (autoDestroy && mark != null)
                mark.Destroy();
        });
        mark.Get<ComponentMgr>().AddComponent(pulse);
        return mark;
    }

    /// <summary>The puzzle is solved.</summary>
    public void PlayEndParticle() => End(isSkipped: false);

    /// <summary>Shows how the puzzle would have ended.</summary>
    public void Skip() => End(isSkipped: true);

    public IEnumerator<Wait> PlayEffect(string name, float delay, Action? callback)
    {
        yield return Wait.Seconds(delay);
        ParticleMgr.Instance.Play(name, Vector3.Zero);
        PlaySound(false, "win", 0);
        if (callback != null)
        {
            callback();
            yield break;
        }

        ParticleCallback?.Invoke();
        StartRoutine(OpenResultPanel(LookAtEnd));
    }

    public IEnumerator<Wait> OpenResultPanel(float delay)
    {
        yield return Wait.Seconds(MathF.Max(0, delay));
        ParticleMgr.Instance.Stop(GameDataMgr.LevelInfo.EndEffect);
        ParticleCallback?.Invoke();
        ParticleCallback = null;
        EventManager.Instance.TriggerEvent(EventDefine.OPEN_RESULT_PANEL);
        UIManager.Instance.Hide(UIDefine.GamePanel);
        UIManager.Instance.Open<ResultPanel>(UIDefine.ResultPanel, UILayer.mid);
    }

    /// <summary>Leaves the level for the home screen of the riddles.</summary>
    public void GoHome()
    {
        EventManager.Instance.TriggerEvent(EventDefine.CANCEL_LEVEL);
        LevelMgr.Instance.CloseCur();
        UIManager.Instance.Hide(UIDefine.GamePanel);
        UIManager.Instance.OpenSafe<MainPanel>(UIDefine.MainPanel, UILayer.mid);
    }

    /// <summary>Silences the tune that the client plays to the riddles, as long as they are open.</summary>
    public void StopMusic(bool mute)
    {
        if (MusicController.AS != null)
            MusicController.AS.Mute = mute;
        SoundManager.Instance.IsBackgroundMute = mute; // which plays it where there is no client
        GameDataMgr.Instance.MuteMusic = !mute;
    }

    public void MuteSound(bool mute)
    {
        Sound.Mute = Sound2.Mute = SoundManager.Instance.Is2dEffectMute = mute;
        GameDataMgr.Instance.MuteSound = !mute;
    }

    protected override void OnCreate()
    {
        if (IsThere) // a second one would take the game from the first
        {
            Object.DestroyNow();
            return;
        }

        Statics<State>.Now.Instance = this;
        GameManager.Init(GameConst.GameName, GameConst.GameFrameRate, GameConst.designWidth, GameConst.designHeight);
        MuteSound(!GameDataMgr.Instance.MuteSound);
        StopMusic(!GameDataMgr.Instance.MuteMusic);
        Listen();
        FollowLanguage();
    }

    protected override void OnStart()
    {
        var data = GameDataMgr.Instance;
        var device = AccountCenter.Instance.GetAccountUDID();
        AnalysisCenter.Instance.OnLoginSuccess(device, device, data.LevelIndex, data.Money);
        StaticPool.Get<LevelStatic>();
        I18nUtil.Instance.init();
        UIManager.Instance.Open<LoadingPanel>(UIDefine.LoadingPanel, UILayer.mid);
    }

    protected override void OnUpdate() => FollowLanguage();

    protected override void OnDestroy()
    {
        if (Instance != this)
            return;

        EventManager.Instance = null;
        RecoverFly();
        LevelMgr.Instance = null;
        ParticleMgr.Instance.OnDestroy();
        UIManager.Instance.OnDestroy();
        Pool.Instance.OnDestroy();
        FrameMgr.Instance.OnDestroy();
        LuaManager.Instance.OnDestroy();
        StaticPool.destory();
        Statics<State>.Now.Instance = null;
    }

    private void Listen()
    {
        var events = EventManager.Instance;
        events.AddListener(EventDefine.RES_LOADED, () => events.TriggerEvent(EventDefine.START_GAME));
        events.AddListener(EventDefine.START_GAME, OpenLevel);
        events.AddListener(EventDefine.START_NEXT_LEVEL, OpenLevel);
        events.AddListener(EventDefine.START_LEVEL, BeginLevel);
        events.AddListener(EventDefine.CANCEL_LEVEL, () => AnalysisCenter.Instance.OnLevelEnd(GameDataMgr.Instance.LevelIndex, false, (DateTime.Now - timer).TotalSeconds));
        events.AddListener(EventDefine.CHANGE_MUSIC, () => StopMusic(!GameDataMgr.Instance.MuteMusic));
        events.AddListener(EventDefine.CHANGE_SOUND, () => MuteSound(!GameDataMgr.Instance.MuteSound));
        events.AddListener(EventDefine.SHOW_TITLE, ShowTitle);
        events.AddListener(EventDefine.HIDE_TITLE, HideTitle);
        events.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, _ => Translate());
    }

    private void OpenLevel()
    {
        LevelMgr.Instance.Open(GameDataMgr.Instance.LevelIndex);
        UIManager.Instance.Hide(UIDefine.MainPanel);
        UIManager.Instance.OpenSafe<GamePanel>(UIDefine.GamePanel, UILayer.mid);
    }

    private void BeginLevel()
    {
        (IsPassed, IsJudging, timer, ParticleCallback) = (false, false, DateTime.Now, null);
        StopRoutines();
        HideWords();
        BrainTeaserEnter.Instance.GoTo(GameDataMgr.Instance.LevelIndex);
        AnalysisCenter.Instance.OnLevelStart(GameDataMgr.Instance.LevelIndex);
    }

    private void End(bool isSkipped)
    {
        if (IsPassed)
            return;

        IsPassed = true;
        var data = GameDataMgr.Instance;
        if (isSkipped)
            AnalysisCenter.Instance.OnLevelSkip(data.LevelIndex, GetTimeCost());
        else
            AnalysisCenter.Instance.OnLevelEnd(data.LevelIndex, true, (DateTime.Now - timer).TotalSeconds);

        // What is won is the player's now, whatever he does while the coins are still flying.
        data.PassedIndex = Math.Max(data.PassedIndex, data.LevelIndex);
        Earned = isSkipped ? 0 : Reward;
        data.Money += Earned;
        if (!isSkipped)
            DataPool.Get<SolvedRiddles>().Add(data.LevelIndex);
        EventManager.Instance.TriggerEvent(EventDefine.LEVEL_PASSED);

        ShowWords();
        PlaySound(false, $"Success0{Chance.Range(1, 6)}", 1);
        if (data.Shake)
            ParticleMgr.Instance.PlayRandomCaiDai();
        Log.Info($"Passed Level: {data.LevelIndex}");
        StartRoutine(PlayEffect(GameDataMgr.LevelInfo.EndEffect, EffectDelay, null));
    }

    private static void FollowLanguage()
    {
        if (GameDataMgr.Instance.FollowLanguage())
            EventManager.Instance.TriggerEvent(EventDefine.CHANGE_LANGUAGE, ResourceLoad.CurLang);
    }

    private sealed class State
    {
        public GameMgr? Instance;
    }
}
