using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Numbers that pop up over an actor.</summary>
public sealed class BattleFloatTextManager : BattleComponent
{
    private const float Rise = 40;
    private const float Life = 0.7f;
    private const float Pop = 0.08f;

    private SceneObject? template; // with a child for each style
    private int count;

    /// <param name="style">Names of styles, parted by tabs, as the texts are.</param>
    /// <returns>The text's number.</returns>
    public int FloatText(string? style, string text, Transform space, float delay, bool revert, Vector2 offset, Role caster, string? colors)
    {
        var look = template != null ? template.FindChild(style ?? "") : null;
        if (look == null)
        {
            Log.Error("Battle Float Text can not find style:" + style);
            return -1;
        }

        var shown = Scene.Create(look, Object);
        shown.Get<Text>().Content = text;
        var place = Transform.PointToLocal(space.Position) with { Z = 0 } + new Vector3(offset, 0);
        shown.Transform.LocalPosition = place;
        shown.Transform.LocalScale = Vector3.Zero;
        shown.Active = true;
        Tweens.Sequence()
            .Append(shown.Transform.ScaleTo(1.25f, Pop))
            .Append(shown.Transform.ScaleTo(1, Pop))
            .Delay(delay);
        shown.Transform.MoveLocalYTo(place.Y + Rise, Life).Delay(delay).OnComplete(() => shown.Destroy());
        return ++count;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        template = Object.FindChild("FloatText");
        if (template != null)
            template.Active = false;
    }
}
