using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BoxRunner;

/// <summary>Each day that the player comes back brings something.</summary>
public sealed class SignInDlg : BaseDlg, ITranslated
{
    public SignInItem signInItem = null!;
    public SceneObject itemParent = null!;

    /// <summary>Takes today's reward, or says that it has been taken.</summary>
    public SceneObject getBtn = null!;

    public SceneObject getBtnOk = null!;

    /// <summary>Takes it twice for an advert, or says that there is nothing to double.</summary>
    public SceneObject adGetBtn = null!;

    public SceneObject adGetBtnOk = null!;

    private readonly List<SignInItem> signInItemList = [];

    private static AppData Data => AppData.Instance;

    public override void OnShow(object? param)
    {
        base.OnShow(param);
        DatasInfo.TimeInfo(DateTime.Now);
        var days = ConfigManager.Instance.SignInConfig.infos;
        while (signInItemList.Count < days.Count)
            signInItemList.Add(Scene.Create(signInItem, itemParent));
        Translate();
    }

    public void Translate()
    {
        var days = ConfigManager.Instance.SignInConfig;
        for (var i = 0; i < signInItemList.Count; i++)
            signInItemList[i].Init(i, days);
        var isTaken = Data.dayHaveOk[Data.yesDay];
        var canDouble = !isTaken && days.GetInfo(Data.yesDay)!.type != SignInInfo.Figure;
        (getBtn.Active, getBtnOk.Active) = (!isTaken, isTaken);
        (adGetBtn.Active, adGetBtnOk.Active) = (App.Instance.isShowAdverts && canDouble, App.Instance.isShowAdverts && !isTaken && !canDouble);
    }

    /// <summary>What comes of an advert: twice today's reward if it was watched.</summary>
    public void AdBack(bool success)
    {
        if (success)
            Take(isDouble: true);
    }

    protected override void OnClick(string button)
    {
        if (button == "GetBtn")
            Take(isDouble: false);
        else if (button == "AdGetBtn")
            AdBack(success: true);
    }

    private void Take(bool isDouble)
    {
        if (Data.dayHaveOk[Data.yesDay])
            return;

        Data.dayHaveOk[Data.yesDay] = true;
        signInItemList[Data.yesDay].Reward(isDouble);
        Data.SaveData();
        Translate();
    }
}

/// <summary>A day of the sign-in.</summary>
public sealed class SignInItem : Component
{
    private const int Coins = 10; // that fly

    private static readonly Vector3 ve10 = new(0, 10, 0); // today's stands out, until it is taken

    public Transform center = null!;

    /// <summary>Its card, and the one that marks today.</summary>
    public List<SceneObject> bgList = [];

    public Image icon = null!;

    /// <summary>A coin, a figure, and many coins for the last day.</summary>
    public List<Sprite> iconSpriteLsit = [];

    public Text dayText = null!;
    public Text nameText = null!;
    public Text moneyNum = null!;
    public SceneObject moneyObj = null!;

    /// <summary>Shines behind a figure.</summary>
    public SceneObject playerObj = null!;

    /// <summary>Marks what has been taken.</summary>
    public SceneObject ok = null!;

    /// <summary>Shine round what can be taken.</summary>
    public SceneObject starsObj = null!;

    private SignInInfo info = null!;

    public void Init(int id, SignInConfig table)
    {
        info = table.GetInfo(id)!;
        (dayText.Content, nameText.Content) = (info.Day, info.Name);
        moneyNum.Content = "+" + info.num.ToString(CultureInfo.InvariantCulture);
        var isFigure = info.type == SignInInfo.Figure;
        (playerObj.Active, moneyObj.Active) = (isFigure, !isFigure);
        icon.Sprite = iconSpriteLsit[isFigure ? 1 : id == iconSpriteLsit.Count - 1 ? id : 0];

        var isTaken = AppData.Instance.dayHaveOk[id];
        var isToday = id == AppData.Instance.yesDay;
        ok.Active = isTaken;
        bgList[1].Active = isToday;
        starsObj.Active = isToday && !isTaken;
        (center.LocalPosition, center.LocalScale) = starsObj.Active ? (ve10, new Vector3(1.1f)) : (Vector3.Zero, Vector3.One);
    }

    /// <summary>The player has it at once; the coins only show it.</summary>
    public void Reward(bool isDouble)
    {
        if (info.type == SignInInfo.Figure)
        {
            AppData.Instance.lockPlayerBool[info.num] = true;
            SoundManager.Instance.Play(SoundId.unlock_skin);
            return;
        }

        AppData.Instance.moneyNum += isDouble ? 2 * info.num : info.num;
        EfPool.instance.CreateUI(0, center.Position, TopMoney.instance.moneyIcon, Coins, TopMoney.instance.RefreshMoney);
    }
}
