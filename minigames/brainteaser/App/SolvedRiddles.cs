using VeskBrainTeaser.Plugins.Morvane.QeltCore.ExSQLite;

namespace VeskBrainTeaser.Scripts.Common;

/// <summary>The riddles that the player has solved himself, wherever he began.</summary>
public sealed class SolvedRiddles : ISerializableData
{
    public List<int> levels = [];

    public void Add(int level)
    {
        if (levels.Contains(level))
            return;

        levels.Add(level);
        IsDataDirty = true;
    }
}
