using Engine;
using Vesk.MiniGameBase;

namespace RopeBoard;

/// <summary>A move that the hand shows: a rope's plug, then a place.</summary>
public sealed class GuideStep
{
    public int Rope;
    public int Place;
}

/// <summary>Shows the moves of the first level.</summary>
public sealed class PlaceParent : Component
{
    public PointingHand Hand = null!;
    public List<GuideStep> Steps = [];

    /// <summary>Whether the player can do nothing else meanwhile.</summary>
    public bool IsStrict;

    /// <summary>What it shows: at even numbers a plug, then the place for it.</summary>
    public int guid { get; private set; } = int.MaxValue;

    private bool IsOver => guid >= Steps.Count * 2;

    private GuideStep Step => Steps[guid / 2];

    public void Init()
    {
        guid = LevelsManager.instance.levelId == 1 ? 0 : int.MaxValue;
        Point();
    }

    public void NextPos()
    {
        if (IsOver)
            return;

        guid++;
        Point();
    }

    public void End()
    {
        guid = int.MaxValue;
        Hand.Done();
    }

    /// <summary>Whether the player may do that. If he needn't follow and doesn't, the hand leaves.</summary>
    internal bool Allows(Rope rope) => IsOver || Allows(guid % 2 == 0 && Step.Rope == rope.ID);

    /// <inheritdoc cref="Allows(Rope)"/>
    internal bool Allows(PlugPlace place) => IsOver || Allows(guid % 2 == 1 && Step.Place == place.ID);

    private bool Allows(bool isShown)
    {
        if (isShown || IsStrict)
            return isShown;

        End();
        return true;
    }

    private void Point()
    {
        if (IsOver)
        {
            Hand.Done();
            return;
        }

        Hand.Object.Active = true;
        Hand.Show(guid % 2 == 0 ? RopeManager.instance.ropes[Step.Rope].ropePlugger.Transform : PlugPlacesManager.instance.plugPlaces[Step.Place].Get<MeshRenderer>(In.Children).Transform);
    }
}
