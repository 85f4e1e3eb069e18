using System.Numerics;
using Engine;

namespace Showcase.Views;

/// <summary>Shows one view after the other; a press shows the next one at once.</summary>
public sealed class Tour : Component
{
    public List<CameraView> Views = [];
    public float Pause = 4;

    private int shown;
    private float since;

    protected override void OnUpdate()
    {
        since += Time.Step;
        if (since < Pause && !Input.WasPressed(Key.MouseLeft))
            return;

        since = 0;
        shown = (shown + 1) % Views.Count;
        for (var i = 0; i < Views.Count; i++)
            Views[i].Object.Active = i == shown;
    }
}

/// <summary>Drives round a block.</summary>
public sealed class Drives : Component
{
    public float Half = 4; // from the middle to the road
    public float Corner = 2;
    public float Speed = 4;

    private float way;

    protected override void OnUpdate()
    {
        way += Speed * Time.Step;
        var (straight, bend) = (2 * (Half - Corner), Corner * MathF.PI / 2);
        var side = (int)(way / (straight + bend));
        var rest = way - (side * (straight + bend));
        var turned = MathF.Max(0, rest - straight) / Corner;
        var place = new Vector3(-Half + Corner - (Corner * MathF.Cos(turned)), 0, -Half + Corner + MathF.Min(rest, straight) + (Corner * MathF.Sin(turned)));
        var turn = Quaternion.CreateFromAxisAngle(Vector3.UnitY, side * MathF.PI / 2);
        Transform.Position = Vector3.Transform(place, turn);
        Transform.Rotation = turn * Quaternion.CreateFromAxisAngle(Vector3.UnitY, turned);
    }
}

/// <summary>Hops, and the earth trembles where it lands.</summary>
public sealed class Stomps : Component
{
    public float Height = 1.2f;
    public float Pause = 1.5f;

    protected override void OnStart() => StartRoutine(Hop());

    private IEnumerator<Wait> Hop()
    {
        while (true)
        {
            yield return Wait.Seconds(Pause);
            yield return Wait.For(Transform.MoveTo(Transform.Position + new Vector3(0, Height, 0), 0.3f).Ease(Ease.OutQuad));
            yield return Wait.For(Transform.MoveTo(Transform.Position - new Vector3(0, Height, 0), 0.2f).Ease(Ease.InQuad));
            Get<ShakeSource>().Shake();
        }
    }
}
