using ThiefBoard;

namespace WexoUrgentPursuit;

/// <summary>Police cars surround a thief before he gets to an exit.</summary>
public sealed class WexoUrgentPursuitEnter : BoardEnter<WexoUrgentPursuitEnter>
{
    protected override string Folder => "wexourgentpursuit";
}
