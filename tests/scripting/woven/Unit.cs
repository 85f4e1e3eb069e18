using System.Runtime.CompilerServices;

namespace Woven;

/// <summary>What scripts can replace: one of each kind.</summary>
public class Unit
{
    public readonly string Log = "made";

    public Unit()
        : this(1)
    {
    }

    public Unit(int health)
    {
        Health = health;
        Log += " with " + health;
    }

    public int Health { get; set; }

    public static int Twice(int value)
    {
        try
        {
            return checked(value * 2);
        }
        catch (OverflowException)
        {
            return -1;
        }
    }

    public int Add(int a, int b) => a + b;

    public string Add(string a) => a + "!";

    public bool Find(string key, ref int count, out int value)
    {
        count++;
        value = key.Length;
        return value > 0;
    }

    public T Pick<T>(T a, T b) => a;

    public void Fill<T>(ref T a, out T b) => b = a;

    public int UseSecret() => Secret(5);

    public IEnumerable<int> Steps(int count)
    {
        for (var i = 0; i < count; i++)
            yield return i;
    }

    public async Task<int> Later(int value)
    {
        await Task.Yield();
        return value;
    }

    public virtual int Always()
    {
        try
        {
            throw new InvalidOperationException("always");
        }
        catch (InvalidOperationException error) when (error.Message == "")
        {
            throw;
        }
    }

    public int SpanLength(ReadOnlySpan<char> text) => text.Length;

    public string Fail([CallerLineNumber] int line = 0) => throw new InvalidOperationException(line.ToString());

    private int Secret(int value) => value + 1;
}

public sealed class Box<T>(T content)
{
    public T Content { get; set; } = content;

    public string Describe(string prefix) => prefix + Content;

    public T Swap(T other)
    {
        (other, Content) = (Content, other);
        return other;
    }
}

public struct Pair
{
    public int A;
    public int B;

    public Pair(int a, int b) => (A, B) = (a, b);

    public readonly int Sum(int more) => A + B + more;

    public void Grow() => A++;
}

internal sealed class Hidden
{
    public static string Name() => "hidden";
}

public static class Door
{
    public static string ToHidden() => Hidden.Name();
}

/// <summary>Its constructor hands on a lambda that keeps the parameter.</summary>
public sealed class Promise
{
    public static Func<int>? Last;

    private readonly int more;

    public Promise(int value, bool isLate)
    {
        more = 1;
        Keep(() => isLate ? value : Add(value));
    }

    private static void Keep(Func<int> answer) => Last = answer;

    private int Add(int value) => value + more;
}
