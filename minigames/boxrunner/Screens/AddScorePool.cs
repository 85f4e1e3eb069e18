using System.Numerics;
using Engine;
using Pirell.Pool;

namespace BoxRunner;

/// <summary>A "+1" that rises and is gone.</summary>
public sealed class AddScore : Pooled_BehaviorUnit
{
    private const float Duration = 0.5f;
    private const float Rise = 150;

    public Text text = null!;

    public void Init()
    {
        text.Color = Color.White;
        Transform.MoveLocalYTo(Transform.LocalPosition.Y + Rise, Duration).Ease(Ease.OutCubic);
        text.FadeTo(0, Duration).Ease(Ease.InCubic);
        Tweens.CallLater(Duration, Return).For(this);
    }

    private void Return() => AddScorePool.instance.Remove(this);
}

public sealed class AddScorePool : ItemPool<AddScore>
{
    private const int Columns = 3; // so that they can be read, however fast they come
    private const float Width = 70;

    private int taken;

    public static AddScorePool instance => Scene.Get<AddScorePool>();

    public SceneObject CreateItem(int id, SceneObject target, Vector3 place)
    {
        var pop = Take(id, target, place + new Vector3(taken++ % Columns * Width, 0, 0));
        pop.Init();
        return pop.Object;
    }

    public void Remove(AddScore pop)
    {
        itemList0.Remove(pop);
        pop.restore();
    }
}
