using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>Opens a level without a host, so that it can be played and changed.</summary>
public sealed class RopeTangleEditorController : Component, IEventSink
{
    private const float Patience = 2; // after the end of a level
    private const int Back = (int)GameConfig.RopeTangleEnter_MsgCode.GAME_CLOSE;
    private const int Won = (int)GameConfig.RopeTangleEnter_MsgCode.GAME_SUCCESS;

    public int CurLevel = 1;

    public void OnExcute(int code, object? context)
    {
        if (code == Back)
            Game.Quit();
        else
            Tweens.CallLater(Patience, RopeTangleGame.instance.ResetGame).For(RopeTangleGame.instance);
    }

    protected override void OnStart()
    {
        LoadMgr.Instance.Create(static (path, callback) => callback(Assets.Find<EngineObject>(path)));
        for (var code = Won; code <= Back; code++)
            EventMessager.RegisterEvent(code, this);
        RopeTangleGame.instance.LoginInToGame(CurLevel);
    }

    protected override void OnDestroy()
    {
        for (var code = Won; code <= Back; code++)
            EventMessager.UnRegisterEvent(code, this);
    }
}
