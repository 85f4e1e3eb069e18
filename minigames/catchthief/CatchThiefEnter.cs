using ThiefBoard;

namespace CatchThief;

/// <summary>Police officers surround a thief before he gets to an exit.</summary>
public sealed class CatchThiefEnter : BoardEnter<CatchThiefEnter>
{
    protected override string Folder => "catchthief";
}
