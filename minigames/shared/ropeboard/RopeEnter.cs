using Engine;
using Vesk.MiniGameBase;
using static RopeBoard.GameConfig;

namespace RopeBoard;

/// <summary>The entry of a game in which the player untangles ropes.</summary>
public abstract class RopeEnter<T> : MiniGameEntry<T>, IEventSink where T : RopeEnter<T>, new()
{
    /// <summary>The game's folder in "casualgame".</summary>
    protected abstract string Folder { get; }

    /// <summary>The template of what lies around a level's board, in the folder's "places".</summary>
    protected abstract string PlaceOf(int level);

    public void OnExcute(int code, object? context)
    {
        switch ((RopeTangleEnter_MsgCode)code)
        {
            case RopeTangleEnter_MsgCode.GAME_SUCCESS:
                Success();
                break;
            case RopeTangleEnter_MsgCode.GAME_FAIL:
                Fail();
                break;
            case RopeTangleEnter_MsgCode.GAME_CLOSE:
                Close();
                break;
        }
    }

    protected override IEnumerator<Wait> Build(int level)
    {
        (Time.FixedStep, Time.MaximumStep, Time.Scale, Time.MaximumParticleStep) = (0.02f, 0.3333333f, 1, 0.03f);
        var template = Load<SceneObject>($"casualgame/{Folder}/game/ropetanglegame.template");
        var place = Load<SceneObject>($"casualgame/{Folder}/places/{PlaceOf(level)}.template");
        yield return template;
        yield return place;

        Listen(true);
        Scene.Create(place.Asset, CreateRoot(template.Asset));
        bool? found = null;
        RopeTangleGame.instance.LoginInToGame(level, isThere => found = isThere);
        yield return Wait.Until(() => found != null);
        if (found == false)
            throw new FileNotFoundException($"There is no level {level}.");

        MenuMain.instance.PlayGame();
    }

    protected override void OnPause()
    {
        Time.Scale = 0;
        Send(RopeTangleEnter_MsgCode.STAGE_PAUSE);
    }

    protected override void OnResume()
    {
        Time.Scale = 1;
        Send(RopeTangleEnter_MsgCode.STAGE_RESUME);
    }

    protected override void OnSuspend()
    {
        if (Time.Scale > 0) // else it is paused already
            OnPause();
    }

    protected override void OnClear() => Listen(false);

    private static void Send(RopeTangleEnter_MsgCode code) => EventMessager.SendEvent((int)code, null);

    private void Listen(bool on)
    {
        for (var code = RopeTangleEnter_MsgCode.GAME_SUCCESS; code <= RopeTangleEnter_MsgCode.GAME_CLOSE; code++)
        {
            EventMessager.UnRegisterEvent((int)code, this);
            if (on)
                EventMessager.RegisterEvent((int)code, this);
        }
    }
}
