using RopeBoard;

namespace RopeTangleDollMiniGame;

/// <summary>Circus artists are tangled in their own ropes. The player frees their hands.</summary>
public sealed class RopeTangleDollEnter : RopeEnter<RopeTangleDollEnter>
{
    protected override string Folder => "ropetangledoll";

    protected override string PlaceOf(int level) => level switch { <= 2 => "tent", <= 4 => "beach", <= 7 => "town", _ => "snow" };

    protected override object[] ResultOf(bool won) => [0, won, won ? 100 : 0];
}
