namespace Engine;

/// <summary>Keeps numbers of scripts and templates within what a frame can bear, and says so.</summary>
internal static class Limit
{
    /// <param name="name">How the report calls the number.</param>
    public static float Keep(float value, float least, float most, string name)
    {
        if (value >= least && value <= most)
            return value;

        var kept = value > most ? most : least; // what is no number, too
        Log.Warning($"{name} can't be {value}. It is {kept} now.");
        return kept;
    }

    /// <inheritdoc cref="Keep(float, float, float, string)"/>
    public static int Keep(int value, int least, int most, string name) => (int)Keep((float)value, least, most, name);
}
