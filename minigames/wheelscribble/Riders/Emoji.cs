using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>A bubble above a rider, that says how he takes it when the lead changes.</summary>
public sealed class Emoji : Component
{
    private const float Shown = 1.4f;

    public SpriteRenderer Face = null!;
    public List<Sprite> Leading = [];
    public List<Sprite> Behind = [];

    private float left;

    public void Show(bool leads)
    {
        if (left > 0)
            return;

        var faces = leads ? Leading : Behind;
        Face.Sprite = faces[Chance.Range(0, faces.Count)];
        left = Shown;
        Object.Active = true;
        Transform.LocalScale = Vector3.Zero;
        Transform.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
    }

    protected override void OnLateUpdate()
    {
        Transform.Rotation = Camera.Main!.Transform.Rotation;
        left -= Time.Step;
        if (left <= 0)
            Object.Active = false;
    }
}
