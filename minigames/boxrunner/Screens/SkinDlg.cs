using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>Sells figures for the runner and colours for the bricks. The runner tries on what is selected, and keeps what is bought or put on.</summary>
public sealed class SkinDlg : HoldingDlg, ITranslated
{
    public List<SkinPage> infos = [];

    /// <summary>Opens the page of the same number.</summary>
    public List<Graphic> midBtns = [];

    public SceneObject BtnMoney = null!;

    /// <summary>Puts on again what the player has.</summary>
    public SceneObject BtnPutOn = null!;
    public Text lPrice = null!;
    public Text lName = null!;

    private int infoId;

    private static AppData Data => AppData.Instance;

    private bool IsFloor => infoId == 1;

    private SkinConfig Table => IsFloor ? ConfigManager.Instance.FloorConfig : ConfigManager.Instance.SkinConfig;

    private List<bool> Owned => IsFloor ? Data.lockDimianBool : Data.lockPlayerBool;

    private SkinPage Page => infos[infoId];

    private int Worn
    {
        get => IsFloor ? Data.nowDimianId : Data.nowPlayerId;
        set
        {
            if (IsFloor)
            {
                Data.nowDimianId = value;
                DimianPool.instance.Repaint();
            }
            else
            {
                Data.nowPlayerId = value;
            }

            Data.SaveData();
        }
    }

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        MainLayer.instance.Object.Active = false; // it would hide the runner
        PlayerControl.instance.followY.IsFitting = true;
        (infos[0].selected, infos[1].selected) = (Data.nowPlayerId, Data.nowDimianId);
        Translate();
    }

    public override void OnHide()
    {
        base.OnHide();
        UIManager.Instance.GetLayer<MainLayer>()!.Object.Active = true;
        PlayerControl.instance.ShowPlayerObj(Data.nowPlayerId);
        PlayerControl.instance.followY.IsFitting = false;
    }

    /// <summary>Shows the open page, and what is selected there.</summary>
    public void Translate()
    {
        for (var i = 0; i < infos.Count; i++)
        {
            infos[i].Object.Active = i == infoId;
            midBtns[i].Color = i == infoId ? Color.White : Color.FromBytes(0xc3c3c3ff);
        }

        Page.Show(Owned);
        var info = Table.GetInfo(Page.selected)!;
        lName.Content = info.Name;
        lPrice.Content = info.price.ToString(CultureInfo.InvariantCulture);
        BtnMoney.Active = info.type == SkinInInfo.ForCoins && !Owned[info.id];
        BtnPutOn.Active = Owned[info.id] && Worn != info.id;
        PlayerControl.instance.ShowPlayerObj(infos[0].selected);
    }

    protected override void OnClick(string button)
    {
        switch (button)
        {
            case "BtnSkin1":
                infoId = 0;
                break;
            case "BtnFloor1":
                infoId = 1;
                break;
            case "BtnMoney":
                Buy(Table.GetInfo(Page.selected)!);
                break;
            case "BtnPutOn":
                Worn = Page.selected;
                break;
            default: // as in skinBtn2
                Page.selected = button[^1] - '0';
                break;
        }

        Translate();
    }

    private void Buy(SkinInInfo info)
    {
        if (Data.moneyNum < info.price || Owned[info.id])
        {
            Refusal.Show(BtnMoney);
            return;
        }

        Data.moneyNum -= info.price;
        Owned[info.id] = true;
        Worn = info.id;
        SoundManager.Instance.Play(SoundId.unlock_skin);
        TopMoney.instance.RefreshMoney();
    }
}

/// <summary>What there is of a kind, each with a frame and a lock.</summary>
public sealed class SkinPage : Component
{
    public List<Image> frames = [];
    public List<SceneObject> locks = [];

    /// <summary>For most, for a selected one that the player has, and for a selected one that he lacks.</summary>
    public List<Sprite> frame = [];

    [NotStored]
    public int selected;

    public void Show(List<bool> owned)
    {
        for (var i = 0; i < frames.Count; i++)
        {
            frames[i].Sprite = frame[i != selected ? 0 : owned[i] ? 1 : 2];
            locks[i].Active = !owned[i];
        }
    }
}
