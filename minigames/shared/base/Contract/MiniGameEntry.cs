using Engine;
using TinyStaticData;

namespace Vesk.MiniGameBase;

/// <summary>
/// What the host opens to play a mini-game. A game says in <see cref="Build"/> how a level comes to life, and calls
/// <see cref="Success"/> or <see cref="Fail"/> when it is decided. Whatever it changes in the engine is as before when it
/// has been closed.
/// </summary>
public abstract class MiniGameEntry : IFGame, IFTinyNet
{
    private GAME_STATE state;
    private Action<string, Action<EngineObject?>> loader = null!;
    private Action<string, object[]?> messager = null!;
    private ClientState before = null!;
    private LevelRunner runner = null!;
    private bool isBuilt;
    private bool isDecided;
    private bool isHalted; // by Pause or Suspend
    private (int Level, int Times) lost; // since the last win

    /// <summary>The level that is open, from 1. A game where the player can choose another one tells it here.</summary>
    public int levelId { get; protected set; }

    /// <summary>How many there are, as the game's card says. Others are lost at once, unless the game <see cref="BeginsAgain"/>.</summary>
    internal int LevelCount { get; set; } = int.MaxValue;

    /// <summary>The name under which a host may keep the game's data. Most games have the same.</summary>
    public virtual string gameType => "25";

    /// <summary>The root of the level, or null.</summary>
    public SceneObject? gameObj { get; private set; }

    /// <summary>Keeps a text with the host: key, value, answer. Null if the host offers nothing of the kind.</summary>
    protected Action<string, string, Action<string>>? NetSetter { get; private set; }

    /// <summary>Asks for the text of a key; the answer is "" if there is none.</summary>
    protected Action<string, Action<string>>? NetGetter { get; private set; }

    /// <summary>How often the player has lost the open level, without another one in between: somebody may want help.</summary>
    public static int Losses => Now.Open is { } open && open.lost.Level == open.levelId ? open.lost.Times : 0;

    /// <summary>Whether the open level is won or lost.</summary>
    internal static bool IsOver => Now.Open is { isDecided: true };

    /// <summary>Whether the open game is paused or suspended.</summary>
    internal static bool IsHalted => Now.Open is { isHalted: true };

    /// <summary>How loud the host wants the game's effects, from 0 to 1.</summary>
    protected internal virtual float EffectLoudness => 1;

    private static Memory Now => Statics<Memory>.Now;

    private bool IsOpen => Now.Open == this;

    public void Open(int levelId, Action<string, Action<EngineObject?>> loader, Action<string, object[]?> messager)
    {
        if (IsOpen)
        {
            Clear();
        }
        else
        {
            Now.Open?.Close();
            ClientState.StopCleaningUp();
            before = new ClientState(GetType().Assembly);
        }

        BecomeInstance();
        (this.levelId, this.loader, this.messager) = (levelId, loader, messager);
        Begin();
    }

    public GAME_STATE State() => IsOpen ? state : GAME_STATE.NONE;

    public void Reset()
    {
        if (!IsOpen)
            return;

        Log.Info("Reset");
        Input.CancelTouches();
        GoOnIfHalted();
        var startsOver = false;
        Try(() => startsOver = isBuilt && ResetLevel());
        if (startsOver)
        {
            isDecided = false;
            state = GAME_STATE.PLAYING;
            return;
        }

        Clear();
        Begin();
    }

    public void Pause()
    {
        if (State() is not (GAME_STATE.LOADING or GAME_STATE.PLAYING))
            return;

        Log.Info("Pause");
        Input.CancelTouches();
        (state, isHalted) = (GAME_STATE.PAUSE, true);
        Try(OnPause);
    }

    public void Resume()
    {
        if (State() is not (GAME_STATE.PAUSE or GAME_STATE.SUSPEND))
            return;

        Log.Info("Resume");
        state = isBuilt ? GAME_STATE.PLAYING : GAME_STATE.LOADING;
        GoOnIfHalted();
    }

    /// <summary>For games that stop by themselves for a while.</summary>
    public void Suspend()
    {
        if (State() is GAME_STATE.NONE or GAME_STATE.FINISH)
            return;

        Log.Info("Suspend");
        Input.CancelTouches();
        GoOnIfHalted(); // what a pause has stopped would be taken for the usual
        (state, isHalted) = (GAME_STATE.SUSPEND, true);
        Try(OnSuspend);
        if (IsWonBySuspending)
            messager("Finish", [true, 51]);
    }

    /// <summary>The level is lost, or given up. Only the first result of a level counts.</summary>
    public virtual void Fail() => Decide(won: false);

    /// <summary>The level is won. The host may close the game before this returns, so do nothing afterwards.</summary>
    public virtual void Success() => Decide(won: true);

    /// <summary>The same, for hosts that know it by this name.</summary>
    public void Finish() => Success();

    public void Close()
    {
        if (!IsOpen)
            return;

        Log.Info("Close");
        Clear();
        before.GiveMemoryBack();
        var host = messager;
        (before, runner, loader, messager) = (null!, null!, null!, null!); // the entry outlives the game
        host("Close", null);
    }

    /// <summary>To be told once, however often the game is opened. Games know nothing of each other's keys, so each gets its name into its own.</summary>
    public void SetupNetAPI(Action<string, string, Action<string>>? setter, Action<string, Action<string>>? getter)
    {
        var game = GetType().Assembly.GetName().Name;
        NetSetter = setter == null ? null : (key, value, done) => setter($"{game}.{key}", value, done);
        NetGetter = getter == null ? null : (key, done) => getter($"{game}.{key}", answer => done(answer ?? "")); // a script's nil
    }

    /// <summary>
    /// Loads what the level needs, and puts it into the scene. When it is through, the level runs; if it throws, the level
    /// has failed.
    /// </summary>
    protected abstract IEnumerator<Wait> Build(int level);

    /// <summary>Whether levels beyond the last are earlier ones once more.</summary>
    protected virtual bool BeginsAgain => false;

    /// <summary>Hosts of some games take a suspended level for a won one, and are told so.</summary>
    protected virtual bool IsWonBySuspending => false;

    /// <summary>The values that go with "Finish".</summary>
    protected virtual object[] ResultOf(bool won) => [won, 51];

    /// <summary>Starts the level over where it stands.</summary>
    /// <returns>False if it has to be built anew.</returns>
    protected virtual bool ResetLevel() => false;

    protected virtual void OnPause()
    {
    }

    protected virtual void OnResume()
    {
    }

    protected virtual void OnSuspend()
    {
    }

    /// <summary>The open level is won, lost or given up, before the host hears of it and may close the game. Not for a level that is still being built.</summary>
    protected virtual void OnDecided(bool won)
    {
    }

    /// <summary>Before the objects of a level go: when the game is closed, and when the level starts over.</summary>
    protected virtual void OnClear()
    {
    }

    /// <summary>Asks the host for an asset: <c>yield return loading;</c>, then take <see cref="Loading{T}.Asset"/>.</summary>
    protected static Loading<T> Load<T>(string path) where T : EngineObject => new(path);

    /// <summary>Makes the game's texts known. Where the host has none, the game is played without.</summary>
    protected static void ReadTexts(Loading<TextAsset> texts)
    {
        TinyLang.Init();
        var file = texts.Find();
        if (file != null)
            TinyLang.ParserLangText(file.Text);
    }

    /// <summary>Brings the root of the level to life. It outlives the loading of scenes.</summary>
    protected SceneObject CreateRoot(SceneObject template)
    {
        gameObj = Scene.Create(template);
        Scene.Keep(gameObj);
        return gameObj;
    }

    /// <summary>What the objects of a level can call by name, in this order.</summary>
    protected Dictionary<string, Action> CallsOf(params string[] names) => names.ToDictionary(static name => name, FindCall);

    private protected virtual void BecomeInstance()
    {
    }

    private Action FindCall(string name) => name switch
    {
        "Open" or "Reset" => Reset, // both begin the same level anew
        "State" => () => Log.Info(State().ToString()),
        "Pause" => Pause,
        "Fail" => Fail,
        "Success" or "Finish" => Success,
        "Suspend" => Suspend,
        "Close" => Close,
        _ => throw new ArgumentException($"No game has a call \"{name}\"."),
    };

    private void GoOnIfHalted()
    {
        if (!isHalted)
            return;

        isHalted = false;
        Try(OnResume);
    }

    private void Begin()
    {
        Now.Open = this;
        Input.MultiTouch = false;
        state = GAME_STATE.LOADING;
        (isBuilt, isDecided, isHalted) = (false, false, false);
        runner = LevelRunner.Create(this);
        LoadMgr.Instance.Loader = LoaderFor(runner);
        runner.StartRoutine(Guard(Build(levelId), runner));
    }

    /// <summary>What arrives when the level is gone has come too late.</summary>
    private Action<string, Action<EngineObject?>> LoaderFor(LevelRunner level) => (path, callback) =>
    {
        ClientState.NoteLoad(path);
        loader(path, asset =>
        {
            if (level != null)
                callback(asset);
        });
    };

    private IEnumerator<Wait> Guard(IEnumerator<Wait> steps, LevelRunner level)
    {
        while (GoOn(steps, level))
            if (!steps.Current.HasHappened) // or each asset that is there already would take a frame
                yield return steps.Current;
    }

    private bool GoOn(IEnumerator<Wait> steps, LevelRunner level)
    {
        try
        {
            if (levelId < 1 || (levelId > LevelCount && !BeginsAgain))
                throw new InvalidDataException("There is no such level.");
            if (steps.MoveNext())
                return true;
            if (level == null)
                return false; // it was decided while it was built, and the host has closed it or begun another

            isBuilt = true;
            if (state == GAME_STATE.LOADING)
                state = GAME_STATE.PLAYING;
        }
        catch (Exception error)
        {
            Report(error);
            if (level == null)
                return false;

            if (gameObj != null)
                gameObj.Active = false; // what is half built would go on with errors of its own
            Decide(won: false);
        }

        return false;
    }

    private void Decide(bool won)
    {
        if (!IsOpen || isDecided)
            return;

        Log.Info(won ? "Success" : "Fail");
        isDecided = true;
        if (isBuilt)
            Try(() => OnDecided(won));
        lost = won ? default : (levelId, Losses + 1);
        state = GAME_STATE.FINISH;
        runner.StopRoutines();
        messager("Finish", ResultOf(won));
    }

    /// <summary>The host goes on, whatever happens in a game.</summary>
    private void Try(Action hook)
    {
        try
        {
            hook();
        }
        catch (Exception error)
        {
            Report(error);
        }
    }

    private void Report(Exception error) => Log.Error(error, $"{GetType().Name}, level {levelId}");

    /// <summary>From here on, nothing that says farewell can win, lose or close the game.</summary>
    private void Clear()
    {
        Now.Open = null;
        Input.CancelTouches();
        Try(OnClear);
        runner.Object.DestroyNow();
        if (gameObj != null)
            gameObj.DestroyNow();
        gameObj = null;
        before.Restore();
    }

    private sealed class Memory
    {
        public MiniGameEntry? Open;
    }
}

/// <summary>An entry that the objects of its game reach by <see cref="Instance"/>.</summary>
public abstract class MiniGameEntry<T> : MiniGameEntry where T : MiniGameEntry<T>, new()
{
    /// <summary>The one that was opened last.</summary>
    public static T Instance => Statics<Latest>.Now.Last;

    /// <summary>How loud the host wants the game's effects, from 0 to 1.</summary>
    public static float effectVolume { get => Statics<HostVolumes>.Now.Effects; set => Statics<HostVolumes>.Now.Effects = value; }

    /// <summary>The same for its music. Most games leave that to the host.</summary>
    public static float bgmVolume { get => Statics<HostVolumes>.Now.Music; set => Statics<HostVolumes>.Now.Music = value; }

    protected internal override float EffectLoudness => effectVolume;

    private protected sealed override void BecomeInstance() => Statics<Latest>.Now.Last = (T)this;

    [OutlivesGame]
    private sealed class Latest
    {
        public T Last = new();
    }

    [OutlivesGame]
    private sealed class HostVolumes
    {
        public float Effects = 1;
        public float Music = 1;
    }
}
