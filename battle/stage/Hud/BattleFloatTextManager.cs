using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Numbers that pop up over an actor.</summary>
public sealed class BattleFloatTextManager : BattleComponent
{
    private SceneObject? template;
    private int count;

    /// <param name="style">Names of styles, parted by tabs, as the texts are.</param>
    /// <returns>The text's number.</returns>
    public int FloatText(string? style, string text, Transform space, float delay, bool revert, Vector2 offset, Role caster, string? colors)
    {
        if (template == null || hub == null || hub.battleCamera == null)
            return -1;

        var shown = Scene.Create(template, Object);
        shown.Get<Text>(In.Children).Content = text;
        var canvas = (UiRect)Transform;
        var place = canvas.PointToLocal(space.Position);
        shown.Transform.LocalPosition = place with { Z = 0 } + new Vector3(offset, 0);
        shown.Active = true;
        shown.Transform.MoveLocalYTo(shown.Transform.LocalPosition.Y + 40, 0.7f).OnComplete(() => shown.Destroy());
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
