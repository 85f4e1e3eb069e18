using Engine;

namespace TrampolineRace;

/// <summary>Paints what belongs to the rival's lane.</summary>
public sealed class LaneColor : Component
{
    /// <summary>What of the solid is painted.</summary>
    public string Name = "paint";

    public Color Foe = new(0.918f, 0.259f, 0.376f, 1);

    protected override void OnStart()
    {
        var part = Find<BasePart>(In.Parents);
        if (part != null ? part.isAI : Get<Trampoline>().isAI)
            Add<Dyed>().Set(Name, Foe);
    }
}
