using System.Numerics;

namespace Engine;

/// <summary>
/// An object pool: copies of a template that come and go often, such as coins, shots and sparks. Idle ones are switched off;
/// each goes out as the template is: size, turn and place.
/// </summary>
/// <param name="home">What copies stand under, unless they are taken elsewhere.</param>
public sealed class CopyPool(SceneObject template, SceneObject? home = null)
{
    private readonly Reserve<SceneObject> copies = new(() => Scene.CreateIdle(template, home)); // it wakes when its place is known

    /// <summary>How many there are, idle or in use.</summary>
    public int Count => copies.Count;

    /// <inheritdoc cref="Reserve{T}.Warm"/>
    public void Warm(int count) => copies.Warm(count);

    /// <summary>A copy, switched on, at the template's place below its parent.</summary>
    public SceneObject Take(SceneObject? parent = null)
    {
        var copy = TakeIdle(parent);
        copy.Active = true;
        return copy;
    }

    /// <summary>A copy, switched on, at a place in the world.</summary>
    public SceneObject Take(Vector3 position, Quaternion? rotation = null, SceneObject? parent = null)
    {
        var copy = TakeIdle(parent);
        copy.Transform.Position = position;
        if (rotation != null)
            copy.Transform.Rotation = rotation.Value;
        copy.Active = true;
        return copy;
    }

    /// <summary>Takes a copy back. One that is back already, or isn't from here, stays as it is.</summary>
    public void Return(SceneObject copy)
    {
        if (!copies.Return(copy) || copy == null)
            return;

        copy.Active = false;
        copy.SetParent(home, keepWorldPose: false);
        Tweens.Leave(copy);
    }

    public void ReturnAll()
    {
        foreach (var copy in copies.ListLent())
            Return(copy);
    }

    private SceneObject TakeIdle(SceneObject? parent)
    {
        var copy = copies.Take();
        copy.SetParent(parent != null ? parent : home, keepWorldPose: false);
        var (place, usual) = (copy.Transform, template.Transform);
        (place.LocalPosition, place.LocalRotation, place.LocalScale) = (usual.LocalPosition, usual.LocalRotation, usual.LocalScale);
        if (place is UiRect rect && usual is UiRect usualRect)
        {
            (rect.AnchorMin, rect.AnchorMax, rect.Pivot) = (usualRect.AnchorMin, usualRect.AnchorMax, usualRect.Pivot); // layouts change them
            (rect.AnchorOffset, rect.SizeDelta) = (usualRect.AnchorOffset, usualRect.SizeDelta);
        }

        return copy;
    }
}
