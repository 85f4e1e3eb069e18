using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Keeps something on the screen where a thing of the world is seen.</summary>
public sealed class UISceneAnchor : Component
{
    public Transform? target;

    /// <summary>In the world, from the target.</summary>
    public Vector3 sceneOffset;

    /// <summary>On the canvas, from there.</summary>
    public Vector2 uiOffset;

    protected override void OnLateUpdate()
    {
        if (target != null)
            ((UiRect)Transform).AnchorOffset = UIGame.instance.WorldToCanvas(target.Position + sceneOffset) + uiOffset;
    }
}
