using ThiefBoard;

namespace CatchThief;

/// <summary>Police officers surround a thief before he gets to an exit.</summary>
public sealed class CatchThiefEnter : BoardEnter<CatchThiefEnter>
{
    protected override string Folder => "catchthief";

    /// <summary>Each group of police has another hall.</summary>
    protected override string PlaceOf(int level) => level switch
    {
        <= 16 => "hall",
        <= 32 => "hall-17",
        <= 48 => "hall-33",
        _ => "hall-49",
    };
}
