using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

namespace MiniGames.Tests;

/// <summary>
/// Runs a theory with each level from the first to the last. Where <see cref="Every"/> is given, only with the first, the last,
/// and each so manieth between them; LEVELS=all runs all.
/// </summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LevelsAttribute(int first, int last) : DataAttribute
{
    public int Every { get; init; } = 1;

    internal static bool AreAllWanted => Environment.GetEnvironmentVariable("LEVELS") == "all";

    public override ValueTask<IReadOnlyCollection<ITheoryDataRow>> GetData(MethodInfo testMethod, DisposalTracker disposalTracker) =>
        new([.. Enumerable.Range(first, last - first + 1)
            .Where(level => AreAllWanted || level == first || level == last || level % Every == 0)
            .Select(static level => new TheoryDataRow(level))]);

    public override bool SupportsDiscoveryEnumeration() => true;
}
