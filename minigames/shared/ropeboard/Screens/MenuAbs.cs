using Engine;

namespace RopeBoard;

/// <summary>A screen of the game, of which there is one.</summary>
public abstract class MenuAbs<T> : QuarnSingleton<T> where T : MenuAbs<T>
{
    /// <summary>What is seen of it.</summary>
    public SceneObject? components;

    public bool isOpened { get; protected set; }

    public virtual void Open() => Show(true);

    public virtual void Close() => Show(false);

    private void Show(bool on)
    {
        isOpened = on;
        if (components != null)
            components.Active = on;
    }
}
