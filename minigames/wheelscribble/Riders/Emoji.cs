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
    private int last = -1; // face that was shown

    public void Show(bool leads)
    {
        if (left > 0)
            return;

        var faces = leads ? Leading : Behind;
        var next = Chance.Range(0, faces.Count);
        last = next == last ? (next + 1) % faces.Count : next;
        Face.Sprite = faces[last];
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
