using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>The figure on a bicycle. The leader wears the crown.</summary>
public sealed class ManNode : Component
{
    public Transform head = null!;

    /// <summary>Of the crown, which turns on his head: degrees a second.</summary>
    public Vector3 speed = new(0, 120, 0);

    private Animation figure = null!;
    private SceneObject? crown;

    /// <summary>Whether the crown is his.</summary>
    public bool isflag => crown != null;

    public void OnsetWangGuan(SceneObject wangguan)
    {
        if (isflag)
            return;

        crown = wangguan;
        crown.SetParent(head.Object.GetChild("hat"), keepWorldPose: true);
        crown.Transform.MoveLocalTo(new Vector3(0, 0.36f, -0.12f), 0.35f).Ease(Ease.OutBack);
        crown.Transform.TurnLocalTo(new Vector3(-14, 0, 0), 0.35f);
        crown.Transform.ScaleTo(1, 0.35f);
    }

    public void OnHideWangGuan() => crown = null;

    public void Play(string clip) => figure.Play(clip);

    /// <summary>Bends over the handlebar while he dashes.</summary>
    public void Dash(bool on) => Transform.TurnLocalTo(new Vector3(on ? 16 : 0, 0, 0), 0.3f);

    /// <summary>These wheels won't do.</summary>
    public void ShakeHead() => head.PunchRotation(new Vector3(0, 28, 0), 0.7f, 4);

    protected override void OnCreate() => figure = Get<Animation>();

    protected override void OnUpdate()
    {
        if (crown != null)
            crown.Children[0].Transform.LocalRotation *= Euler.ToRotation(speed * Time.Step);
    }
}
