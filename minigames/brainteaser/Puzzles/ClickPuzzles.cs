using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>One thing is the one to tap.</summary>
public class ClickLevelBehavior0 : LevelBehavior
{
    public ClickBehavior MainItem = null!;
    public List<ClickBehavior> OtherItems = [];

    /// <summary>Marks the right thing before the level is passed.</summary>
    public bool useAni;

    /// <summary>The title stands on the main item, in its child "Text".</summary>
    public bool useTitle;

    protected bool isStopped;

    protected override bool HasTitle => !useTitle;

    protected override void OnStart()
    {
        MainItem.CallBack = ChooseMain;
        for (var i = 0; i < OtherItems.Count; i++)
            (OtherItems[i].id, OtherItems[i].CallBack) = (i, ChooseOther);
        if (!useTitle)
            return;

        WriteTitle(ResourceLoad.CurLang);
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, WriteTitle);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, WriteTitle);
    }

    /// <summary>What else happens to the main item.</summary>
    protected virtual void Show(SceneObject item)
    {
        if (item.FindChild("Done") is var done && done != null)
            done.Active = true;
    }

    private void WriteTitle(LanguageType language) => MainItem.Object.GetChild("Text").Get<TextMesh>().Content = GameDataMgr.LevelInfo.Title;

    private void ChooseMain(SceneObject item)
    {
        if (isStopped)
            return;

        isStopped = true;
        if (useAni)
        {
            PassAt(CenterOf(item));
            return;
        }

        Show(item);
        Pass();
    }

    private void ChooseOther(SceneObject item)
    {
        if (isStopped)
            return;

        isStopped = true;
        Refuse(CenterOf(item), () => isStopped = false);
    }
}

/// <summary>Several things are to be tapped, and none of some others.</summary>
public sealed class ClickLevelBehavior1 : LevelBehavior
{
    public List<ClickBehavior> RightItem = [];
    public List<ClickBehavior> ErrorItem = [];

    private int rightItemNum;
    private bool isStopped;

    protected override void OnStart()
    {
        for (var i = 0; i < RightItem.Count; i++)
            (RightItem[i].id, RightItem[i].CallBack) = (i, ChooseRight);
        for (var i = 0; i < ErrorItem.Count; i++)
            (ErrorItem[i].id, ErrorItem[i].CallBack) = (i, ChooseError);
        WriteWishes(ResourceLoad.CurLang);
        EventManager.Instance.AddListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, WriteWishes);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<LanguageType>(EventDefine.CHANGE_LANGUAGE, WriteWishes);
    }

    private void WriteWishes(LanguageType language)
    {
        for (var i = 0; i < RightItem.Count; i++)
            foreach (var text in RightItem[i].FindAll<TextMesh>(In.AllChildren))
                text.Content = I18nUtil.Get($"Lv80_Desire{i + 1}");
    }

    private void ChooseRight(SceneObject item)
    {
        var done = item.GetChild("Done");
        if (isStopped || done.Active)
            return;

        done.Active = true;
        GameMgr.Instance.PlaySound(false, "Found", 1);
        if (++rightItemNum < RightItem.Count)
            return;

        isStopped = true;
        Pass();
    }

    private void ChooseError(SceneObject item)
    {
        if (isStopped)
            return;

        isStopped = true;
        Refuse(CenterOf(item), () => isStopped = false);
    }
}

/// <summary>The thing to tap sends a piece of paper on its way, which is called "Paper".</summary>
public sealed class ClickLevelBehavior2 : LevelBehavior
{
    public ClickBehavior MainItem = null!;

    private bool isStopped;

    protected override void OnStart() => MainItem.CallBack = _ =>
    {
        if (isStopped)
            return;

        isStopped = true;
        Object.GetChild("Paper").Get<MoveToTarget>().StartMove();
        Pass();
    };
}

/// <summary>A rabbit jumps out of the thing to tap.</summary>
public sealed class ClickLevelBehavior3 : ClickLevelBehavior0
{
    private static readonly Vector2 rabbitPlace = new(0, -2);
    private static readonly Vector2 stickPlace = new(1.5f, -3);

    protected override void Show(SceneObject item)
    {
        base.Show(item);
        if (item.FindChild("StaticRabbit") is var hidden && hidden != null)
            hidden.Active = false;
        Put(item.FindChild("MovingRabbit"), rabbitPlace);
        Put(item.FindChild("Stick"), stickPlace);
    }

    private static void Put(SceneObject? thing, Vector2 place)
    {
        if (thing == null)
            return;

        thing.Active = true;
        thing.Transform.Place(place);
        thing.Transform.Rotation = Quaternion.Identity;
    }
}
