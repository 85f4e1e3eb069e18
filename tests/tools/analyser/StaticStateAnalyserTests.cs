using Microsoft.CodeAnalysis;

namespace Engine.Analyser.Tests;

public sealed class StaticStateAnalyserTests
{
    [Theory]
    [InlineData("static int count;")]
    [InlineData("static Peg? Last { get; set; }")]
    [InlineData("static event System.Action? Moved;")]
    [InlineData("static readonly Dictionary<string, int> known = [];")]
    [InlineData("static readonly Queue<int> waiting = [];")]
    [InlineData("static IList<int> Points { get; } = [];")]
    [InlineData("static Test Instance { get; } = new();")]
    public async Task What_changes_is_an_error(string member) => Assert.Equal("ENG002", Assert.Single(await Analyse(member)).Id);

    [Theory]
    [InlineData("const int Most = 3;")]
    [InlineData("int count;")]
    [InlineData("static readonly string[] names = [];")]
    [InlineData("static readonly IReadOnlyDictionary<string, int> known = new Dictionary<string, int>();")]
    [InlineData("static readonly System.Collections.Frozen.FrozenSet<int> set = System.Collections.Frozen.FrozenSet<int>.Empty;")]
    [InlineData("static readonly Rule rule = new(3);")]
    [InlineData("static int Count { get => Statics<Test>.Now.number; set => Statics<Test>.Now.number = value; }")]
    [InlineData("static event System.Action Moved { add => Statics<Test>.Now.moved += value; remove => Statics<Test>.Now.moved -= value; }")]
    public async Task What_stays_as_it_is_or_ends_with_the_game_is_fine(string member) => Assert.Empty(await Analyse(member));

    private static Task<IEnumerable<Diagnostic>> Analyse(string member) => Compiled.Analyse(
        new StaticStateAnalyser(),
        $$"""
        using System.Collections.Generic;
        using Engine;

        public class Peg : Component;

        public record Rule(int Most);

        public class Test
        {
            private int number;
            private System.Action? moved;

            {{member}}
        }
        """);
}
