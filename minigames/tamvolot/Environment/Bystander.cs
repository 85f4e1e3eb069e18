using Engine;

namespace TamvoLot;

/// <summary>Somebody who watches, and cheers for each car that has got out.</summary>
public sealed class Bystander : Component
{
    private const float Shortly = 1.1f;

    private Animation person = null!;
    private float left;

    /// <param name="forGood">All cars are out.</param>
    public void Cheer(bool forGood)
    {
        left = forGood ? float.PositiveInfinity : Shortly;
        person.Play("cheer");
    }

    /// <summary>Does again what it did at first.</summary>
    public void CalmDown()
    {
        left = 0;
        person.Play();
    }

    protected override void OnCreate() => person = Get<Animation>();

    protected override void OnUpdate()
    {
        if (left > 0 && (left -= Time.Step) <= 0)
            CalmDown();
    }
}
