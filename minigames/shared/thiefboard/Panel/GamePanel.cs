using Engine;
using TinyStaticData;

namespace ThiefBoard;

/// <summary>What stands around the board. Each game has its own.</summary>
public abstract class GamePanel : SingletonNode<GamePanel>
{
    protected const int Title = 30810001;
    protected const int Level = 30810002;

    public Text txtLevel = null!;
    public Text txtTitle = null!;

    /// <summary>What a light shows between two flashes, in the first set of pictures and in the others.</summary>
    public Sprite[] lightSprites = [];

    /// <summary>Says that the thief has escaped.</summary>
    public SceneObject failTip = null!;

    /// <summary>The police: normal, picked, held by a light. Without any, the pieces keep their own picture.</summary>
    public virtual Sprite[] PoliceSprites => [];

    public virtual void ShowFailTip() => failTip.Active = true;

    protected override void OnStart()
    {
        txtLevel.Content = $"{TinyLang.Get(Level)}{LevelController.Instance.CurrentLevelNum}";
        txtTitle.Content = TinyLang.Get(Title);
    }
}
