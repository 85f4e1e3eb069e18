using Engine;

namespace War.Battle;

/// <summary>Tells which node of a layout serves which place, and how many slots it has.</summary>
public sealed class BattleLayoutDescriptor : Component
{
    /// <summary>For each of the twelve places the number of its node; any other number stands for none.</summary>
    public int[] nodeMap = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11];

    /// <summary>Pairs of a letter and a digit, as in "F3B3": so many slots in front, at the back, or shared ("S").</summary>
    public string descriptor = "";

    /// <summary>The sum of all slots; 1 if a letter lacks its digit.</summary>
    public int GetMaxSlot()
    {
        if (descriptor.Length % 2 != 0)
            return 1;

        var sum = 0;
        for (var i = 0; i < descriptor.Length; i += 2)
            if (char.ToUpperInvariant(descriptor[i]) is 'F' or 'B' or 'S')
                sum += descriptor[i + 1] - '0';
        return sum;
    }
}
