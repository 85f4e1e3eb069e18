using System.Diagnostics.CodeAnalysis;
using Engine;

namespace VeskBrainTeaser.SampleFrame02;

/// <summary>The base of classes of which there is one, made when it is first needed and forgotten with the game.</summary>
public abstract class BaseManager<T> where T : BaseManager<T>, new()
{
    /// <summary>Set to null, the next use makes another.</summary>
    [AllowNull]
    public static T Instance
    {
        get => Statics<State>.Now.Instance ??= new T();
        set => Statics<State>.Now.Instance = value;
    }

    private sealed class State
    {
        public T? Instance;
    }
}
