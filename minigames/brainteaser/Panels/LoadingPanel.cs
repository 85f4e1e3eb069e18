using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>Loads what must be at hand during play, and starts the game. The client's cover hides it.</summary>
public sealed class LoadingPanel : BasePanel
{
    private static readonly string[] sounds =
    [
        "Click", "Coins", "Endlihua", "Failure", "Success01", "Success02", "Success03", "Success04", "Success05", "Tips", "win",
        "PickUp", "Tick", "Found", "Quack",
    ];

    private int waiting;

    public override void InitComponents()
    {
    }

    public override void Show(object? info)
    {
        AnalysisCenter.Instance.OnFirstEnterLoading();
        waiting = sounds.Length + 1;
        foreach (var sound in sounds)
            Pool.Instance.LoadResAsync<SoundClip>("Audio/", sound, Count);
        Databases.Install(Count);
    }

    protected override void OnUpdate()
    {
        if (waiting == 0 && StaticPool.Get<LevelStatic>().IsRead && StaticPool.Get<I18nStatic>().IsRead)
            LoadComplete();
    }

    private void Count() => waiting--;

    private void LoadComplete()
    {
        UIManager.Instance.Init();
        AnalysisCenter.Instance.OnFirstEnterMain();
        EventManager.Instance.TriggerEvent(EventDefine.RES_LOADED);
        UIManager.Instance.Close(UIDefine.LoadingPanel);
    }
}
