using System.Globalization;
using Engine;
using War.UI;

namespace LineChallengeNew;

/// <summary>The developers' panel: a button for each thing that the host can do with the game.</summary>
public sealed class LineChallengeNewLevelEnter : Component
{
    /// <summary>Has "levelName", "Btns" with the buttons, and "Item", of which more are made.</summary>
    public ScrollItem itemList = null!;

    public void Init(int levelId, Dictionary<string, Action> btnNames)
    {
        ((Text)itemList.Get("levelName")!).Content = levelId.ToString(CultureInfo.InvariantCulture);

        var buttons = ((SceneObject)itemList.Get("Btns")!).Children;
        var item = (SceneObject)itemList.Get("Item")!;
        var place = 0;
        foreach (var (name, action) in btnNames)
        {
            var button = place < buttons.Count ? buttons[place] : Scene.Create(item, item.Parent);
            button.Children[0].Get<Text>().Content = name;
            button.Get<Button>().Clicked.Clear();
            button.Get<Button>().Clicked.Add(action);
            place++;
        }
    }

    /// <summary>For a button of the template.</summary>
    public void Chongzhi() => Object.DestroyNow();
}
