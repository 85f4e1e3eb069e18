using System.Numerics;
using Engine;

namespace War.Battle;

/// <summary>Where a model has its head, its middle and the points of casting and being hit; all in its own units.</summary>
public sealed class CardConfig : Component
{
    /// <summary>The head: centred in the box that the card gets, and where bubbles are fixed.</summary>
    public Vector2 anchor;

    /// <summary>The middle of the card's rectangle.</summary>
    public Vector2 center;

    public Vector2 size = new(5.82f, 8.9f);
    public Vector2 shifaPoint;
    public Vector2 shoujiPoint;
    public Alignment aligment;

    /// <summary>How a card is fitted into a box: the first ones by its width, those beginning with "Fit" by its height.</summary>
    public enum Alignment
    {
        Auto = 0,
        UpperFit = 1,
        MiddleFit = 2,
        LowerFit = 3,
        FitLeft = 4,
        FitCenter = 5,
        FitRight = 6,
        HeadFit = 7,
        FitHead = 8,
    }

    protected override void OnCreate() => GetOrAdd<Card>();
}
