namespace Engine;

/// <summary>A figure of jointed parts, as the kit's rigs are: it plays movements, and has its place before or behind others.</summary>
[Needs(typeof(Animation))]
[Needs(typeof(SortingGroup))]
public sealed class Skeleton : Component
{
    /// <summary>The names under which the game knows the clips of the <see cref="Animation"/>.</summary>
    public Dictionary<string, string> Movements = [];

    /// <summary>Where it stands among the other figures: what has a higher one is in front.</summary>
    public int SortingOrder
    {
        get => Get<SortingGroup>().SortingOrder;
        set => Get<SortingGroup>().SortingOrder = value;
    }

    /// <summary>The seconds since the start of the movement. Chance values bring a crowd out of step.</summary>
    public float Time
    {
        get => Get<Animation>().Time;
        set => Get<Animation>().Time = value;
    }

    /// <summary>Plays a movement from its start.</summary>
    /// <param name="name">One of <see cref="Movements"/>, or a clip's own name.</param>
    /// <returns>Whether there is such a movement.</returns>
    public bool Play(string name) => Get<Animation>().Play(Movements.GetValueOrDefault(name, name));
}
