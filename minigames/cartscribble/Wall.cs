using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>A brick that stands still until somebody runs into it. Then it flies aside.</summary>
public sealed class Wall : Component
{
    private const float Push = 500;

    public bool isLeft = true;

    protected override void OnContactBegin3D(Contact3D contact)
    {
        var body = Get<Body3D>();
        if (body.Type == BodyType.Dynamic || contact.Other.Body == null)
            return;

        body.Type = BodyType.Dynamic;
        body.AddForce(new Vector3(isLeft ? -Push : Push, Push / 3, 0));
        AudioManager.instance.PlayEffectAC("CarCrash");
    }
}
