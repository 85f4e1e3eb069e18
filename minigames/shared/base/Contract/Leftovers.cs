using System.Collections;
using System.Reflection;
using System.Runtime.CompilerServices;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>
/// Goes through what the static fields of a game lead to, and forgets the destroyed objects in there, which would keep their
/// pictures and sounds in memory. Since a destroyed object equals null, the game can't tell the difference.
/// </summary>
internal sealed class Leftovers
{
    private const BindingFlags Own = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    private readonly HashSet<Assembly> code;
    private readonly Dictionary<Type, FieldInfo[]> members = [];
    private readonly HashSet<object> seen = new(ReferenceEqualityComparer.Instance);
    private readonly Stack<object> waiting = [];

    private Leftovers(HashSet<Assembly> code) => this.code = code;

    public static void Forget(HashSet<Assembly> code)
    {
        var sweep = new Leftovers(code);
        foreach (var part in code)
            foreach (var field in sweep.FindStatics(part))
                sweep.Clean(field, null);
        foreach (var state in Statics.All)
            if (sweep.IsOurs(state.GetType()))
                sweep.waiting.Push(state);
        while (sweep.waiting.TryPop(out var holder))
            sweep.CleanInside(holder);
    }

    /// <summary>With those of generic base classes, of which each game has its own.</summary>
    private IEnumerable<FieldInfo> FindStatics(Assembly part) =>
        part.GetTypes()
            .Where(static type => !type.ContainsGenericParameters && !type.IsDefined(typeof(CompilerGeneratedAttribute)))
            .SelectMany(static type => WithBases(type))
            .Distinct()
            .SelectMany(static type => type.GetFields(Own | BindingFlags.Static))
            .Where(field => !field.IsLiteral && MayHold(field.FieldType));

    private static IEnumerable<Type> WithBases(Type type)
    {
        yield return type;
        for (var above = type.BaseType; above is { IsGenericType: true }; above = above.BaseType)
            yield return above;
    }

    private FieldInfo[] MembersOf(Type type)
    {
        if (members.TryGetValue(type, out var known))
            return known;

        var found = new List<FieldInfo>();
        for (var part = type; part != null; part = part.BaseType)
            found.AddRange(part.GetFields(Own | BindingFlags.Instance).Where(field => MayHold(field.FieldType)));
        return members[type] = [.. found];
    }

    private bool MayHold(Type type) =>
        !type.IsPrimitive && !type.IsEnum && !type.IsPointer && !type.IsByRefLike && type != typeof(string) && (!type.IsValueType || MembersOf(type).Length > 0);

    private static bool IsGone(object? value) => value is EngineObject { IsDestroyed: true };

    /// <returns>Whether the field has changed.</returns>
    private bool Clean(FieldInfo field, object? holder)
    {
        var value = field.GetValue(holder);
        if (!Clean(ref value) || (field.IsStatic && field.IsInitOnly))
            return false;

        field.SetValue(holder, value);
        return true;
    }

    /// <returns>Whether another value has to take its place.</returns>
    private bool Clean(ref object? value)
    {
        switch (value)
        {
            case EngineObject known:
                value = IsGone(known) ? null : known;
                return value == null;
            case null or string:
                return false;
            case Delegate calls:
                value = Clean(calls);
                return !ReferenceEquals(value, calls);
            case ValueType when !IsOurs(value.GetType()):
                return false;
            case ValueType:
                var hasChanged = false;
                foreach (var member in MembersOf(value.GetType()))
                    hasChanged |= Clean(member, value);
                return hasChanged;
            default:
                if (seen.Add(value))
                    waiting.Push(value);
                return false;
        }
    }

    private Delegate? Clean(Delegate calls)
    {
        Delegate? left = calls;
        foreach (var call in calls.GetInvocationList())
        {
            var target = call.Target;
            if (IsGone(target))
                left = Delegate.Remove(left, call);
            else
                Clean(ref target);
        }

        return left;
    }

    private void CleanInside(object holder)
    {
        switch (holder)
        {
            case IDictionary table:
                CleanTable(table);
                break;
            case IList list:
                CleanList(list);
                break;
            case IEnumerable items when !IsOurs(holder.GetType()):
                if (holder.GetType().Namespace?.StartsWith("System.Collections", StringComparison.Ordinal) == true && CleanItems(items))
                    holder.GetType().GetMethod("Clear", [])?.Invoke(holder, null);
                break;
            default:
                if (IsOurs(holder.GetType()))
                    foreach (var member in MembersOf(holder.GetType()))
                        Clean(member, holder);
                break;
        }
    }

    private void CleanTable(IDictionary table)
    {
        var gone = new List<object>();
        foreach (DictionaryEntry entry in table)
        {
            var (key, value) = ((object?)entry.Key, entry.Value);
            if (IsGone(key) || IsGone(value))
                gone.Add(entry.Key);
            else
                _ = Clean(ref key) | Clean(ref value);
        }

        foreach (var key in gone)
            table.Remove(key);
    }

    private void CleanList(IList list)
    {
        if (!MayHold(list.GetType().GetElementType() ?? list.GetType().GetGenericArguments().FirstOrDefault(typeof(object))))
            return;

        for (var i = list.Count - 1; i >= 0; i--)
        {
            var item = list[i];
            if (IsGone(item) && !list.IsFixedSize)
                list.RemoveAt(i);
            else if (Clean(ref item) && !list.IsReadOnly)
                list[i] = item;
        }
    }

    /// <returns>Whether one of them is gone.</returns>
    private bool CleanItems(IEnumerable items)
    {
        var hasGone = false;
        foreach (var each in items)
        {
            var item = each;
            hasGone |= IsGone(item);
            Clean(ref item);
        }

        return hasGone;
    }

    /// <summary>The engine's and the host's own objects are none of our business.</summary>
    private bool IsOurs(Type type) => code.Contains(type.Assembly) || (type.IsValueType && type.IsGenericType && type.Namespace is "System" or "System.Collections.Generic");
}
