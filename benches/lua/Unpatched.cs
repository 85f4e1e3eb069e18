/*
 * Runs the members of Plain.Unit and Woven.Unit in loops of a given length, so that the two can be
 * timed against each other. The arrays Plain and Woven list the loops in the same order, and an
 * index means the same member in both. Two loops of a pair may differ only in the instance they
 * call.
 */
namespace Lua.Bench;

/// <summary>The same calls of plain and of woven methods.</summary>
internal static class Unpatched
{
    /// <summary>
    /// Needs global::, since inside this class Plain and Woven mean the arrays below and not the
    /// namespaces.
    /// </summary>
    private static readonly global::Plain.Unit plain = new();
    private static readonly global::Woven.Unit woven = new();

    /// <summary>A property, a small method, one that isn't inlined, and a virtual one.</summary>
    public static readonly Action<int>[] Plain = [ReadPlain, AddPlain, AddApartPlain, GrowPlain];
    public static readonly Action<int>[] Woven = [ReadWoven, AddWoven, AddApartWoven, GrowWoven];

    private static int result; // so that nothing is left out

    /// <summary>
    /// Names the member directly; one loop shared through a delegate would add the delegate's cost
    /// to each call and hinder inlining.
    /// </summary>
    private static void ReadPlain(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum += plain.Health;
        result = sum;
    }

    private static void ReadWoven(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum += woven.Health;
        result = sum;
    }

    /// <summary>
    /// Feeds the sum back in, so that each call needs the result of the one before.
    /// </summary>
    private static void AddPlain(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum = plain.Add(sum, i);
        result = sum;
    }

    private static void AddWoven(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum = woven.Add(sum, i);
        result = sum;
    }

    /// <summary>
    /// AddApart is barred from inlining, so each turn pays for a real call.
    /// </summary>
    private static void AddApartPlain(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum = plain.AddApart(sum, i);
        result = sum;
    }

    private static void AddApartWoven(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum = woven.AddApart(sum, i);
        result = sum;
    }

    /// <summary>
    /// Health stays 3, so each virtual call adds 3: four calls give 12.
    /// </summary>
    private static void GrowPlain(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum = plain.Grow(sum);
        result = sum;
    }

    private static void GrowWoven(int calls)
    {
        var sum = 0;
        for (var i = 0; i < calls; i++)
            sum = woven.Grow(sum);
        result = sum;
    }
}
