using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>An amount that can be withdrawn.</summary>
public sealed class WithdrawConfigs
{
    public const int Limited = 1;

    public int id;

    /// <summary>In yuan.</summary>
    public string balance = "";

    public int type;

    /// <summary>How often it can still be chosen, if it is limited.</summary>
    public int residue;

    /// <summary>1 if it has been chosen as often as it may be in a day.</summary>
    public int daysUp;
}

/// <summary>The red packets, what they are worth, and the amounts to withdraw: limited ones on the first page, all others on the second.</summary>
public sealed class TixianDlg : HoldingDlg, ITranslated
{
    private const int None = -1;

    private static readonly Color chosenTab = Color.FromBytes(0xc3c3c3ff);
    private static readonly Color idle = Color.FromBytes(0x969696ff);

    public Text lRedPacket = null!;
    public Text lPrice = null!;

    /// <summary>The limited amounts, and the others.</summary>
    public SceneObject tab0 = null!;

    public SceneObject tab1 = null!;
    public Image BtnTab0 = null!;
    public Image BtnTab1 = null!;
    public Image BtnTixian = null!;
    public TixianItem Item0 = null!;

    /// <summary>What has been withdrawn so far.</summary>
    public SceneObject RecordInfo = null!;

    public List<WithdrawConfigs> wdCfigList = [];

    private readonly List<TixianItem> itemList = [];
    private readonly int[] tabIdxs = [None, None];
    private int tab;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        if (itemList.Count == 0)
            for (var i = 0; i < wdCfigList.Count; i++)
            {
                itemList.Add(Scene.Create(Item0, PageOf(wdCfigList[i])));
                itemList[i].Init(wdCfigList[i], this, i);
            }

        RecordInfo.Active = false;
        OnFreshRedPacket();
        if (tabIdxs[0] == None)
            tabIdxs[0] = wdCfigList.FindIndex(static option => option is { type: WithdrawConfigs.Limited, residue: > 0 });
        Show(tabIdxs[0] == None ? 1 : 0);
    }

    public void Translate()
    {
        OnFreshRedPacket();
        foreach (var item in itemList)
            item.Fresh(IsChosen(item));
    }

    /// <summary>Limited amounts can be chosen as long as some are left.</summary>
    public bool CheckTip(int id) => wdCfigList[id].type != WithdrawConfigs.Limited || wdCfigList[id].residue >= 1 || wdCfigList[id].daysUp == 1;

    internal void Choose(int id)
    {
        if (tabIdxs[tab] == id || !CheckTip(id))
            return;

        SoundManager.Instance.Play(SoundId.UIBtn);
        tabIdxs[tab] = id;
        Show(tab);
    }

    protected override void OnEnable() => EventManager.Instance.AddEvent(EventKey.EventFreshRedPacket, OnFreshRedPacket);

    protected override void OnDisable() => EventManager.Instance.DelEvent(EventKey.EventFreshRedPacket, OnFreshRedPacket);

    protected override void OnClick(string button)
    {
        switch (button)
        {
            case "BtnTab0":
                Show(0);
                break;
            case "BtnTab1":
                Show(1);
                break;
            case "BtnRecord" or "BtnRecordClose":
                RecordInfo.Active = button == "BtnRecord";
                break;
            case "BtnTixian":
                // There is no service yet that pays.
                UIManager.Instance.ShowDlg<TipDlg>(tabIdxs[tab] == None ? "ChooseAmount" : "NotYet");
                break;
        }
    }

    private void OnFreshRedPacket()
    {
        var points = AppData.Instance.redPacketNum;
        lRedPacket.Content = Math.Floor(points).ToString(CultureInfo.InvariantCulture);
        lPrice.Content = string.Format(CultureInfo.InvariantCulture, LocalizationManager.Instance.GetString("About"), Math.Floor(points / 100) / 100);
    }

    private SceneObject PageOf(WithdrawConfigs option) => option.type == WithdrawConfigs.Limited ? tab0 : tab1;

    private bool IsChosen(TixianItem item) => tabIdxs.Contains(item.id);

    private void Show(int page)
    {
        tab = page;
        (tab0.Active, tab1.Active) = (page == 0, page == 1);
        (BtnTab0.Color, BtnTab1.Color) = page == 0 ? (chosenTab, Color.White) : (Color.White, chosenTab);
        BtnTixian.Color = page == 0 && tabIdxs[0] == None ? idle : Color.White;
        foreach (var item in itemList)
            item.Fresh(IsChosen(item));
    }
}

/// <summary>An amount on a page of the withdrawal dialog.</summary>
public sealed class TixianItem : Component, IPointerClick
{
    private static readonly Color usedUp = new(0.5f, 0.5f, 0.5f);

    public SceneObject cover = null!;
    public Text lCount = null!;
    public Text lYuan = null!;

    private WithdrawConfigs withdrawConfigs = null!;
    private TixianDlg tixianDlg = null!;

    [NotStored]
    public int id;

    public void Init(WithdrawConfigs config, TixianDlg dialog, int id) => (withdrawConfigs, tixianDlg, this.id) = (config, dialog, id);

    public void Fresh(bool isChosen)
    {
        var texts = LocalizationManager.Instance;
        var isLimited = withdrawConfigs.type == WithdrawConfigs.Limited;
        var isLeft = !isLimited || withdrawConfigs.residue > 0;
        cover.Active = isChosen && isLeft;
        lCount.Content = !isLimited ? texts.GetString("NoLimit")
            : isLeft ? string.Format(CultureInfo.InvariantCulture, texts.GetString("TimesLeft"), withdrawConfigs.residue)
            : withdrawConfigs.daysUp == 1 ? texts.GetString("Tomorrow") : "";
        lYuan.Content = string.Format(CultureInfo.InvariantCulture, texts.GetString("Yuan"), withdrawConfigs.balance);
        Get<Image>().Color = isLeft ? Color.White : usedUp;
    }

    public void OnPointerClick(PointerEvent pointer) => tixianDlg.Choose(id);
}
