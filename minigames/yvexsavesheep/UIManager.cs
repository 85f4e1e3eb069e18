using Engine;
using Vesk.MiniGameBase;

namespace YvexSaveSheep;

public enum UIType
{
    /// <summary>Starts over; see <see cref="MainUI"/>.</summary>
    UIMain,
    UIStart,
    UIChooseLevel,
    UIFailed,
    UIHeadBar,
    UIInscription,

    /// <summary>The clock and the result; see <see cref="GameUI"/>.</summary>
    UIGame,

    /// <summary>The number of the level.</summary>
    UILevel,
}

/// <summary>Which template each screen is made from.</summary>
public sealed class UIData : DataAsset
{
    public List<UIStruct> uiList = [];

    public SceneObject GetUI(UIType uiType)
    {
        var screen = uiList.Find(screen => screen.uiType == uiType);
        return screen != null ? screen.uiSceneObject : throw new InvalidOperationException($"There is no {uiType}. Add it to the uiList.");
    }
}

public sealed class UIStruct
{
    public UIType uiType;
    public SceneObject uiSceneObject = null!;
}

/// <summary>Makes the screens of a level when they are needed first.</summary>
public sealed class UIManager : OneInLevel<UIManager>
{
    private readonly Dictionary<UIType, SceneObject> uiMap = [];

    public void OpenUI(UIType uiType) => GetUI(uiType).Active = true;

    public void CloseUI(UIType uiType)
    {
        if (uiMap.TryGetValue(uiType, out var screen))
            screen.Active = false;
    }

    public SceneObject GetUI(UIType uiType)
    {
        if (!uiMap.TryGetValue(uiType, out var screen))
        {
            var level = SaveSheepLevel.Instance;
            uiMap.Add(uiType, screen = Scene.Create(level.uiData.GetUI(uiType), level.Object));
        }

        return screen;
    }
}

public sealed class MainUI : Component
{
    // For its buttons.
    public void ResetGame() => YvexSaveSheepEnter.Instance.Reset();

    public void BackHome() => YvexSaveSheepEnter.Instance.Close();
}
