using System.Numerics;
using Engine;
using Pirell.Pool;

namespace BoxRunner;

/// <summary>A "+1", or something else to tell, that rises and is gone.</summary>
public sealed class AddScore : Pooled_BehaviorUnit
{
    public float Duration = 0.5f;
    public float Rise = 150;

    public void Init()
    {
        var group = Get<CanvasGroup>();
        group.Alpha = 1;
        group.FadeTo(0, Duration).Ease(Ease.InCubic);
        Transform.MoveLocalYTo(Transform.LocalPosition.Y + Rise, Duration).Ease(Ease.OutCubic);
    }
}

public sealed class AddScorePool : ItemPool<AddScore>
{
    private const int Columns = 3; // of "+1", so that they can be read, however fast they come
    private const float Width = 70;

    private int taken;

    public static AddScorePool instance => Scene.Get<AddScorePool>();

    public SceneObject CreateItem(int id, SceneObject target, Vector3 place)
    {
        var pop = Take(id, target, place + new Vector3(id == 0 ? taken++ % Columns * Width : 0, 0, 0));
        pop.Init();
        Tweens.CallLater(pop.Duration, () => Remove(pop)).For(pop); // by then, the screen may be closed
        return pop.Object;
    }

    public void Remove(AddScore pop)
    {
        itemList0.Remove(pop);
        pop.restore();
    }
}
