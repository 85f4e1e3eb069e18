using static Scripting.Lua;

namespace Scripting;

/// <summary>
/// A table or function of a script, held by C#. Two are equal if they mean the same. The script's value is kept until this is
/// disposed or collected.
/// </summary>
public abstract class ScriptReference : IDisposable
{
    private bool isReleased;

    private protected ScriptReference(nint L, int place)
    {
        State = ScriptState.Of(L);
        State.ReleaseDropped();
        Identity = lua_topointer(L, place);
        lua_pushvalue(L, place);
        Reference = luaL_ref(L, Registry);
    }

    ~ScriptReference() => State?.Drop(this);

    public ScriptState State { get; }

    /// <summary>Its place in Lua's registry.</summary>
    internal int Reference { get; }

    /// <summary>The address in Lua, which is the value's own for as long as it is kept.</summary>
    internal nint Identity { get; }

    /// <summary>The delegate or interface type for which this was made, if C# sees it as one.</summary>
    internal Type? SeenAs { get; init; }

    /// <summary>How many of its calls have gone on and on, and were ended.</summary>
    internal int TimesEnded { get; set; }

    internal bool IsUsable => !isReleased && !State.IsDisposed;

    public static bool operator ==(ScriptReference? a, ScriptReference? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(ScriptReference? a, ScriptReference? b) => !(a == b);

    public sealed override bool Equals(object? other) =>
        ReferenceEquals(this, other) || (other is ScriptReference { IsUsable: true } same && IsUsable && same.Identity == Identity && same.State == State);

    public sealed override int GetHashCode() => Identity.GetHashCode();

    public void Dispose()
    {
        if (isReleased)
            return;

        isReleased = true;
        GC.SuppressFinalize(this);
        State.Drop(this);
    }

    /// <summary>Throws if C# can't use it now.</summary>
    internal void Check()
    {
        State.Check();
        ObjectDisposedException.ThrowIf(isReleased, this);
    }

    /// <summary>Pushes the script's value.</summary>
    internal void Push(nint L)
    {
        ObjectDisposedException.ThrowIf(isReleased, this);
        if (ScriptState.Of(L) != State)
            throw new InvalidOperationException("This table or function belongs to another script state.");
        lua_rawgeti(L, Registry, Reference);
    }
}
