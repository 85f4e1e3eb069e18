using System.Reflection;
using Xunit.Sdk;
using Xunit.v3;

namespace MiniGames.Tests;

/// <summary>Runs a theory with each level from the first to the last.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class LevelsAttribute(int first, int last) : DataAttribute
{
    public override ValueTask<IReadOnlyCollection<ITheoryDataRow>> GetData(MethodInfo testMethod, DisposalTracker disposalTracker) =>
        new([.. Enumerable.Range(first, last - first + 1).Select(static level => new TheoryDataRow(level))]);

    public override bool SupportsDiscoveryEnumeration() => true;
}
