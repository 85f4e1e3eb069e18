using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.Activity;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;
using VeskBrainTeaser.Scripts.CSharp.Data.Static;
using VeskBrainTeaser.Scripts.UI;

namespace VeskBrainTeaser.Scripts.Common;

// The title of a level, and icons that fly to their counters.
public sealed partial class GameMgr
{
    private Text? title;
    private SceneObject? words;
    private FlyAni? fly;
    private bool isTitleWanted;

    /// <summary>The coins for a passed level.</summary>
    public static int Reward => StaticPool.Get<GlobalConfigStatic>().GetByKey(ConfigOfReward)?.Param1 ?? 0;

    public void ShowTitle()
    {
        isTitleWanted = true;
        if (title != null)
            Write(title);
        else
            UIManager.Instance.Create("Text_Title", UILayer.mid, Take);

        void Take(SceneObject? made)
        {
            if (made == null)
                return;
            if (!isTitleWanted || title != null)
            {
                UIManager.Instance.Destory(made);
                return;
            }

            title = made.Get<Text>();
            Write(title);
        }
    }

    public void HideTitle()
    {
        isTitleWanted = false;
        if (title != null)
            UIManager.Instance.Destory(title.Object);
        title = null;
    }

    internal void HideWords()
    {
        if (words != null)
            UIManager.Instance.Destory(words);
        words = null;
    }

    /// <summary>Says the last words where the title was.</summary>
    private void ShowWords()
    {
        HideTitle();
        UIManager.Instance.Create("Words", UILayer.mid, made =>
        {
            if (made == null)
                return;
            if (!IsPassed) // the level has begun again
            {
                UIManager.Instance.Destory(made);
                return;
            }

            words = made;
            made.Get<Text>(In.Children).Content = GameDataMgr.LevelInfo.TAG;
        });
    }

    /// <summary>Lets icons burst out of a place and fly to another.</summary>
    /// <param name="reached">Gets the number of each icon that has arrived.</param>
    public void PlayFlyAni(SceneObject template, Vector3 target, int count, float speed, Action<int> reached, SceneObject initParent, SceneObject parent)
    {
        RecoverFly();
        fly = new FlyAni(target, isLocal: true) { Speed = speed, ReachBack = reached };
        for (var i = 0; i < count; i++)
        {
            var icon = Pool.Instance.Get(template.Name, template, initParent)!;
            icon.Active = true;
            icon.Transform.Position = template.Transform.Position;
            icon.SetParent(parent);
            fly.anis.Add(icon.Transform);
        }

        fly.Init();
        fly.Burst();
    }

    /// <summary>Lets bulbs fly to their counter in the top bar.</summary>
    /// <param name="icon">Where they come from.</param>
    public void FlyToBulbs(Image? icon, int count, SceneObject parent)
    {
        var bar = UIManager.Instance.GetPanel<TopBarPanel>(UIDefine.TopBarPanel);
        if (icon == null || bar == null)
            return;

        var target = parent.Transform.PointToLocal(bar.Img_Bulb.Transform.Position);
        PlayFlyAni(icon.Object, target, count, 500, _ => PlaySound(false, "Coins", 1), icon.Object.Parent!, parent);
    }

    public void RecoverFly()
    {
        if (fly == null)
            return;

        fly.Stop();
        foreach (var icon in fly.anis)
            if (icon != null)
                Pool.Instance.Push(icon.Object);
        fly = null;
    }

    private void Translate()
    {
        if (title != null)
            Write(title);
        if (words != null)
            words.Get<Text>(In.Children).Content = GameDataMgr.LevelInfo.TAG;
    }

    private static void Write(Text title)
    {
        var info = GameDataMgr.LevelInfo;
        (title.Content, title.Color) = (info.Title, info.TitleColor);
    }
}
