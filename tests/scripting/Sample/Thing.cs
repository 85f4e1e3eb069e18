using System.Numerics;
using Engine;

namespace Scripting.Tests.Sample;

public enum Mood
{
    Calm,
    Cross = 5,
}

public enum LongMood : long
{
    Endless = 1L << 60,
}

public interface IGame
{
    int State { get; set; }

    void Open(int level, Thing owner);

    string Describe(string what);

    void Missing();
}

public delegate double Sum(double a, double b);

public delegate bool Split(string text, ref int count, out string rest);

/// <summary>Has a member of every kind that scripts use.</summary>
public class Thing
{
    public const string Species = "thing";

    public string Name = "thing";
    public Mood Mood;
    public Thing? Parent;
    public Sum? Adder;
    public Action? Done;
    public Split? Splitter;
    public object? Anything;
    public List<int> Numbers = [1, 2, 3];
    public Dictionary<string, Thing> Children = [];
    public string[] Words = ["a", "b"];
    public Ages<string, int> Ages = [];

    public Thing()
    {
    }

    public Thing(string name) => Name = name;

    public event Action<int>? Changed;

    public static Thing? Instance { get; set; }

    public static int Made { get; set; }

    public double Health { get; set; } = 10;

    public int Count => 3;

    public Vector3 Position { get; set; }

    public Color? Tint { get; set; }

    public int Listeners => Changed?.GetInvocationList().Length ?? 0;

    public static string Describe(Type type) => type.Name;

    public double Add(double a, double b) => a + b;

    public float Total(Vector3 v) => v.X + v.Y + v.Z;

    public long Next(long value) => value + 1;

    public string Over(long value) => $"long {value}";

    public string Over(double value) => $"double {value}";

    public string Over(string text, int count = 3) => $"string {text}{count}";

    public string Over(Thing thing) => $"thing {thing.Name}";

    public string Over(object value) => $"object {value}";

    public void Visit(Action call) => call();

    public void Visit(Action<Thing> call) => call(this);

    public string Optional(string text, int count = 3, Mood mood = Mood.Cross, float? part = 0.5f) => $"{text} {count} {mood} {part}";

    public string All(string separator, params int[] numbers) => string.Join(separator, numbers);

    public string Read(string text, params string[] marks) => $"text {text}{string.Concat(marks)}";

    public string Read(byte[] bytes, int first, int count) => $"bytes {first} {count}";

    public string Show(bool isShown) => $"shown {isShown}";

    public string Show(int level) => $"level {level}";

    public bool Try(string text, out int value) => int.TryParse(text, out value);

    public void Swap(ref int a, ref int b) => (a, b) = (b, a);

    public T Same<T>(T value) => value;

    public T? At<T>(T[] items, int index) => items[index];

    public string At(Thing[] items, int index) => items[index].Name;

    public string TypeName<T>(int count) where T : class => typeof(T).Name + count;

    public byte[] Bytes(byte[] bytes) => [.. bytes, 0, 255];

    public int Sum(IEnumerable<int> numbers) => numbers.Sum();

    public string Keys(Dictionary<string, int> values) => string.Join(",", values.Select(pair => $"{pair.Key}={pair.Value}").Order());

    public string Play(IGame game)
    {
        game.Missing();
        game.Open(7, this);
        game.State += 2;
        return game.Describe("x") + game.State;
    }

    public void Raise(int value) => Changed?.Invoke(value);

    public void Fail(string message) => throw new InvalidOperationException(message);

    public static class Inner
    {
        public static string Name => "inner";
    }
}

public sealed class SpecialThing : Thing
{
    public new string Play = "catch";

    public new int Health => 7;

    public string Over(bool truth) => $"bool {truth}";
}

public sealed class Ages<TKey, TValue> : Dictionary<TKey, TValue> where TKey : notnull;

public sealed class Box<T>
{
    public T? Content;
}

public static class ThingExtension
{
    public static string Greet(this Thing thing, string word) => $"{word} {thing.Name}";

    public static T? Open<T>(this Box<T> box) => box.Content;

    public static string Over(this Thing thing, float value) => "never";

    public static string NameWith<T>(this Thing thing, string word) => $"{word} {typeof(T).Name} {thing.Name}";
}

/// <summary>Knows every key.</summary>
public sealed class Shelf : Dictionary<string, string>
{
    public new string this[string key]
    {
        get => GetValueOrDefault(key, "new " + key);
        set => base[key] = value;
    }

    private string GetValueOrDefault(string key, string otherwise) => TryGetValue(key, out var value) ? value : otherwise;
}
