using RopeBoard;

namespace RopeTangleMiniGame;

/// <summary>Ropes hang crossed from a ship's yard. The player moves their plugs until each hangs free.</summary>
public sealed class RopeTangleEnter : RopeEnter<RopeTangleEnter>
{
    protected override string Folder => "ropetangle";

    protected override string PlaceOf(int level) => level switch { <= 3 => "harbour", <= 5 => "island", <= 8 => "ice", _ => "night" };

    protected override object[] ResultOf(bool won) => [won, won ? 100 : 0];
}
