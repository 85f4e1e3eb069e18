using System.Globalization;
using Engine;
using Vesk.MiniGameBase;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Utils;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.UI;

/// <summary>Sells bulbs for coins, and one for an advert, where there are any.</summary>
public sealed class ShopPanel : BasePanel
{
    private const int ForCoins = 2;
    private const string BuyButton = "Btn_GetByMoney";

    private static readonly Color colorRed = new(0.9686275f, 0.3882353f, 0.4313726f);

    internal override string WayOut => "Btn_Close";

    public override void InitComponents()
    {
        FindComponent<Button>();
        FindComponent<Image>();
        FindComponent<Text>();
    }

    public override void Show(object? info) => ReFresh();

    public override void ReFresh()
    {
        var store = StaticPool.Get<StoreStatic>();
        for (var key = 1; key <= store.Count; key++)
        {
            var row = store.GetByKey(key)!;
            Switch($"box{key}", row.Cost == ForCoins || Adverts.AreThere);
            Write($"lab_Bulb{key}", "x " + KMBTUtil.FloatToKMBT(row.GoodsCount));
            Write($"lab_text{key}", row.Cost == ForCoins ? KMBTUtil.FloatToKMBT(row.CostCount) : I18nUtil.Get("Free"));
            var price = GetUIComponent<Text>($"lab_text{key}");
            if (price != null)
                price.Color = row.Cost == ForCoins && GameDataMgr.Instance.Money < row.CostCount ? colorRed : Color.White;
        }

        UIManager.Instance.ReFresh(UIDefine.TopBarPanel);
    }

    public override void OnButtonClick(string name)
    {
        GameMgr.Instance.PlaySound(false, "Click", 0);
        if (name == "Btn_GetByAd")
        {
            Adverts.Reward(GetBulb);
        }
        else if (name.StartsWith(BuyButton, StringComparison.Ordinal))
        {
            GetByMoney(int.Parse(name[BuyButton.Length..], CultureInfo.InvariantCulture));
        }
        else if (name == "Btn_Close")
        {
            UIManager.Instance.Hide(UIDefine.ShopPanel);
            UIManager.Instance.OpenSafe<MainPanel>(UIDefine.MainPanel, UILayer.mid);
        }
    }

    public void GetBulb(Error? error)
    {
        if (error == null)
            ReachFly(1);
    }

    /// <param name="key">The row of the store.</param>
    public void GetByMoney(int key)
    {
        var row = StaticPool.Get<StoreStatic>().GetByKey(key);
        if (row == null || row.Cost != ForCoins || GameDataMgr.Instance.Money < row.CostCount)
        {
            if (GetUIComponent<Button>(BuyButton + key) is var button && button != null)
                Refusal.Show(button.Object);
            return;
        }

        GameDataMgr.Instance.Money -= row.CostCount;
        ReachFly(key);
    }

    public override void Hide(object? info) => GameMgr.Instance.RecoverFly();

    /// <summary>The bulbs are the player's at once; then they are seen to fly to their counter.</summary>
    private void ReachFly(int key)
    {
        var count = StaticPool.Get<StoreStatic>().GetByKey(key)!.GoodsCount;
        GameDataMgr.Instance.Bulb += count;
        ReFresh();
        GameMgr.Instance.FlyToBulbs(GetUIComponent<Image>($"img_Bulb{key}"), count, Object);
    }
}
