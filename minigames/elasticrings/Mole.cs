using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>A mole's face: it blinks, and looks now at the player, now at the carrots.</summary>
public sealed class Mole : Component
{
    /// <summary>It comes up with a carrot, and hops for joy.</summary>
    public bool Cheers;

    private const float Hop = 0.07f;
    private const float Depth = -0.3f;

    public Transform Eyes = null!;

    /// <summary>In the colour of its band.</summary>
    public MeshRenderer Helmet = null!;

    internal Color Color
    {
        get => Helmet.Values.GetColor("_Color");
        set => Helmet.Values.Set("_Color", value);
    }

    protected override void OnStart()
    {
        StartRoutine(Blink());
        if (Cheers)
            ComeUp();
        else
            StartRoutine(LookAround());
    }

    private void ComeUp()
    {
        var place = Transform.LocalPosition;
        Transform.LocalPosition = place with { Y = Depth };
        Transform.MoveLocalYTo(place.Y, 0.2f).Delay(Chance.Range(0, 0.15f)).Ease(Ease.OutBack)
            .OnComplete(() => Transform.MoveLocalYTo(place.Y + Hop, Chance.Range(0.16f, 0.22f)).Loops(-1, Loop.BackAndForth));
    }

    private IEnumerator<Wait> Blink()
    {
        while (true)
        {
            yield return Wait.Seconds(Chance.Range(1f, 4f));
            Eyes.LocalScale = new Vector3(1, 0.1f, 1);
            yield return Wait.Seconds(0.1f);
            Eyes.LocalScale = Vector3.One;
        }
    }

    private IEnumerator<Wait> LookAround()
    {
        while (true)
        {
            yield return Wait.Seconds(Chance.Range(1.5f, 5f));
            Transform.TurnLocalTo(new Vector3(0, Chance.Range(-40f, 40f), 0), 0.25f);
        }
    }
}
