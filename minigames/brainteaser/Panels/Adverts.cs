using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>When adverts are shown, if there is a service for them. Without one, the player never notices.</summary>
internal static class Adverts
{
    private const int Pace = 8;

    /// <summary>Whether something can be offered for watching one.</summary>
    public static bool AreThere => ADCenter.Instance.GetDefault() != null;

    /// <summary>Shows one for a reward; nothing else can be touched meanwhile.</summary>
    public static void Reward(Action<Error?> done)
    {
        var game = GameMgr.Instance;
        if (AreThere)
            UIManager.Instance.OpenSafe<AdMaskPanel>(UIDefine.AdMaskPanel, UILayer.top);
        ADCenter.Instance.PlayRewardAD("reward", false, "", error =>
        {
            if (game == null)
                return; // the player has left it meanwhile

            UIManager.Instance.Close(UIDefine.AdMaskPanel);
            done(error);
        });
    }

    /// <summary>Counts a step between screens; the eighth or ninth brings one.</summary>
    public static void Count()
    {
        var steps = Statics<State>.Now;
        if (steps.Count++ + Chance.Range(0, 2) < Pace)
            return;

        steps.Count = 0;
        Show();
    }

    /// <summary>Shows one between two screens.</summary>
    public static void Show()
    {
        if (!AreThere)
            return;

        var game = GameMgr.Instance;
        UIManager.Instance.Open<AdLoadingPanel>(UIDefine.AdLoadingPanel, UILayer.top);
        ADCenter.Instance.PlayInterstitialAD("interstitial", _ =>
        {
            if (game != null)
                UIManager.Instance.Close(UIDefine.AdLoadingPanel);
        });
    }

    [OutlivesGame]
    private sealed class State
    {
        public int Count;
    }
}

/// <summary>Lies over everything while an advert runs.</summary>
public sealed class AdMaskPanel : BasePanel
{
    public override void InitComponents()
    {
    }
}

/// <summary>Says that an advert is on its way, for five seconds at most.</summary>
public sealed class AdLoadingPanel : BasePanel
{
    private const float Longest = 5;

    private float waited;

    public override void InitComponents() => FindComponent<Text>();

    protected override void OnUpdate()
    {
        base.OnUpdate();
        waited += Time.RealStep;
        Write("Txt_Loading", CSharp.Data.Static.I18nUtil.Get("AdLoad") + new string('.', 1 + ((int)waited % 3)));
        if (waited >= Longest)
            UIManager.Instance.Close(UIDefine.AdLoadingPanel);
    }
}
