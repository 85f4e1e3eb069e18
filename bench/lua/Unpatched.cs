/*
 * Pairs loops over the methods of a Plain.Unit with the same loops over a Woven.Unit, so that
 * whoever walks Calls can time one against the other. The two loops of an entry differ only in the
 * object they call, and both make as many calls as they are told. They share the static sum, so
 * they belong on one thread.
 */
namespace Lua.Bench;

/// <summary>The same calls of plain and of woven methods.</summary>
internal static class Unpatched
{
    private static readonly Plain.Unit plain = new();
    private static readonly Woven.Unit woven = new();

    public static readonly (string Name, Action<int> Plain, Action<int> Woven)[] Calls =
    [
        ("a property", ReadPlain, ReadWoven),
        ("a small method", AddPlain, AddWoven),
        ("a method that isn't inlined", AddApartPlain, AddApartWoven),
        ("a virtual method", GrowPlain, GrowWoven),
    ];

    /// <summary>
    /// Never set back: a loop goes on from what the former one left. Being a field, it keeps the
    /// results in use.
    /// </summary>
    private static int sum;

    private static void ReadPlain(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum += plain.Health;
    }

    private static void ReadWoven(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum += woven.Health;
    }

    /// <summary>
    /// Each call takes the last result, so no call can start before the former has ended.
    /// </summary>
    private static void AddPlain(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum = plain.Add(sum, i);
    }

    private static void AddWoven(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum = woven.Add(sum, i);
    }

    private static void AddApartPlain(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum = plain.AddApart(sum, i);
    }

    private static void AddApartWoven(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum = woven.AddApart(sum, i);
    }

    private static void GrowPlain(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum = plain.Grow(sum);
    }

    private static void GrowWoven(int calls)
    {
        for (var i = 0; i < calls; i++)
            sum = woven.Grow(sum);
    }
}
