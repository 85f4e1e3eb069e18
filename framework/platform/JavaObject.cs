using System.Globalization;
using System.Reflection;
using Engine;

namespace Android;

/// <summary>
/// An object or a class of the Android side, used by the names that things have there. The client has no such side of its
/// own: C# classes stand in for those that matter, see <see cref="StandIns"/>. Everything else is an error, which callers
/// turn into a neutral answer.
/// </summary>
public sealed class JavaObject : IDisposable
{
    private const BindingFlags Any = BindingFlags.Public | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DoNotWrapExceptions;

    private readonly Type type;
    private readonly object? target;

    /// <param name="target">A C# object that takes the part of the Java one, as callbacks do.</param>
    public JavaObject(object target) => (type, this.target) = (target.GetType(), target);

    private JavaObject(Type type) => this.type = type;

    /// <summary>The client's window, as the Android side knows it.</summary>
    public static JavaObject CurrentActivity { get => Statics<State>.Now.Activity; internal set => Statics<State>.Now.Activity = value; }

    /// <summary>An object made by the constructor of a class.</summary>
    public static JavaObject New(string className, params object?[] arguments) =>
        new(Activator.CreateInstance(StandIns.Get(className), Array.ConvertAll(arguments, Unwrap))!);

    /// <summary>A class, for its static methods and fields.</summary>
    public static JavaObject Class(string className) => new(StandIns.Get(className));

    /// <summary>The class of this object.</summary>
    public JavaObject GetClass() => new(type);

    /// <summary>Calls a method. The types of the arguments must be those of the method, or smaller ones.</summary>
    public T? Call<T>(string method, params object?[] arguments) => Wrap<T>(Use(method, BindingFlags.InvokeMethod, arguments));

    public void Call(string method, params object?[] arguments) => Use(method, BindingFlags.InvokeMethod, arguments);

    public T? Get<T>(string field) => Wrap<T>(Use(field, BindingFlags.GetField | BindingFlags.GetProperty, []));

    public void Set(string field, object? value) => Use(field, BindingFlags.SetField | BindingFlags.SetProperty, [value]);

    /// <summary>Lets go of the Java object; nothing has to be done for a stand-in.</summary>
    public void Dispose()
    {
    }

    private static object? Unwrap(object? value) => value is JavaObject wrapped ? wrapped.target ?? wrapped.type : value;

    private static T? Wrap<T>(object? result) => (T?)(typeof(T) == typeof(JavaObject) && result != null ? new JavaObject(result) : result ?? default(T));

    private object? Use(string member, BindingFlags way, object?[] arguments)
    {
        if (type.IsDefined(typeof(AnswersAllAttribute)) && type.GetMember(member).Length == 0)
        {
            foreach (var callback in arguments.Select(Unwrap).OfType<IJavaCallback>())
                callback.Refuse();
            return null;
        }

        return type.InvokeMember(member, Any | way, null, target, Array.ConvertAll(arguments, Unwrap), CultureInfo.InvariantCulture);
    }

    private sealed class State { public JavaObject Activity = new(new DesktopActivity()); }
}
