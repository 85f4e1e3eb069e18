using System.Numerics;
using Engine;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Lies on something and takes all touches that are meant for it, until it has been pulled away.</summary>
public sealed class Lid : Component
{
    private const float Away = 0.9f;

    public SceneObject Below = null!;

    private Vector2 place;
    private BoxCollider2D? cover;

    /// <summary>Says that it is in the way, if it still lies on something.</summary>
    internal bool Blocks(SceneObject thing)
    {
        if (cover == null || thing != Below)
            return false;

        Get<Prop>().Wobble();
        return true;
    }

    protected override void OnStart()
    {
        place = Touch.Flat(Transform.Position);
        Touch.ColliderOf(Object);
        cover = Touch.Cover(Object, Touch.ColliderOf(Below).Bounds);
    }

    protected override void OnMouseUp()
    {
        if (Vector2.Distance(place, Touch.Flat(Transform.Position)) < Away)
        {
            Blocks(Below);
        }
        else if (cover != null)
        {
            cover.Destroy();
            cover = null;
        }
    }
}
