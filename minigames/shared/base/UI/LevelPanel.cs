using System.Globalization;
using Engine;
using War.UI;

namespace Vesk.MiniGameBase;

/// <summary>A panel for developers: the level, and a button for each thing that can be done with the game.</summary>
public abstract class LevelPanel : Component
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
}
