using Vesk.MiniGameBase;

namespace PlateScrews;

// Nothing can be lost here, but a player can get stuck. Then "again" swells, and the robot is at a loss.
public sealed partial class ScrewManager
{
    private const int MovesForScrew = 2; // more than any plate needs
    private const int LooksWithoutHole = 3; // one a second, so that no plate merely swings past the holes
    private const int LooksBetweenHints = 4;

    private int moves;
    private int closedLooks;
    private int looks;
    private float nextLook;

    /// <summary>Whether no screw fits anywhere any more, or many moves have brought no plate down.</summary>
    public bool IsStuck { get; private set; }

    private void UpdateHelp()
    {
        if (resultPanel.Active || gameTime < nextLook)
            return;

        nextLook = gameTime + 1;
        closedLooks = HasOpenSlot() ? 0 : closedLooks + 1;
        IsStuck = closedLooks >= LooksWithoutHole || moves >= screws.Count * MovesForScrew;
        looks = IsStuck ? looks + 1 : 0;
        if (looks % LooksBetweenHints == 1)
            GameHeader.SwellAgain();
    }

    private bool HasOpenSlot()
    {
        foreach (var slot in slots)
            if (slot.InitState == Slot.SlotState.Empty && IsOpen(slot))
                return true;
        return false;
    }
}
