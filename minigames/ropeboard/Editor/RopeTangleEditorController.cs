using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>Opens a level without a host, so that it can be played and changed.</summary>
public sealed class RopeTangleEditorController : Component, IEventSink
{
    private const int Back = (int)GameConfig.RopeTangleEnter_MsgCode.GAME_CLOSE;

    public int CurLevel = 1;

    public void OnExcute(int code, object? context) => Game.Quit();

    protected override void OnStart()
    {
        LoadMgr.Instance.Create(static (path, callback) => callback(Assets.Find<EngineObject>(path)));
        EventMessager.RegisterEvent(Back, this);
        RopeTangleGame.instance.LoginInToGame(CurLevel);
    }

    protected override void OnDestroy() => EventMessager.UnRegisterEvent(Back, this);
}
