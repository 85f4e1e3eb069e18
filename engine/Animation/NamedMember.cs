using System.Linq.Expressions;
using System.Numerics;
using System.Reflection;

namespace Engine;

/// <summary>
/// A field or property found by its name, or a part of one, as in "LocalPosition" or "Color.A". Numbers, vectors and
/// colours are read and set as up to four numbers, references as objects, by code that is compiled once.
/// </summary>
internal sealed class NamedMember
{
    private const BindingFlags Everywhere = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly ClassFacts<(Type Owner, string Path), NamedMember?> known = new(static member => member.Owner, static member => Look(member.Owner, member.Path));

    private static readonly Dictionary<Type, (int Count, LambdaExpression Split, LambdaExpression Join)> kinds = new()
    {
        [typeof(float)] = Kind<float>(1, value => new Vector4(value, 0, 0, 0), parts => parts.X),
        [typeof(double)] = Kind<double>(1, value => new Vector4((float)value, 0, 0, 0), parts => parts.X),
        [typeof(int)] = Kind<int>(1, value => new Vector4(value, 0, 0, 0), parts => (int)MathF.Round(parts.X)),
        [typeof(byte)] = Kind<byte>(1, value => new Vector4(value, 0, 0, 0), parts => (byte)MathF.Round(parts.X)),
        [typeof(bool)] = Kind<bool>(1, value => new Vector4(value ? 1 : 0, 0, 0, 0), parts => parts.X > 0.5f),
        [typeof(Vector2)] = Kind<Vector2>(2, value => new Vector4(value, 0, 0), parts => new Vector2(parts.X, parts.Y)),
        [typeof(Vector3)] = Kind<Vector3>(3, value => new Vector4(value, 0), parts => new Vector3(parts.X, parts.Y, parts.Z)),
        [typeof(Vector4)] = Kind<Vector4>(4, value => value, parts => parts),
        [typeof(Color)] = Kind<Color>(4, value => new Vector4(value.R, value.G, value.B, value.A), parts => new Color(parts.X, parts.Y, parts.Z, parts.W)),
        [typeof(Rect)] = Kind<Rect>(4, value => new Vector4(value.X, value.Y, value.Width, value.Height), parts => new Rect(parts.X, parts.Y, parts.Z, parts.W)),
    };

    private NamedMember(Type owner, List<MemberInfo> path)
    {
        Type = TypeOf(path[^1]);
        IsAngle = path[0].Name.EndsWith("Angles");
        var target = Expression.Parameter(typeof(object));
        var access = path.Aggregate((Expression)Expression.Convert(target, owner), Expression.MakeMemberAccess);
        if (IsObject)
        {
            var value = Expression.Parameter(typeof(object));
            GetObject = Expression.Lambda<Func<object, object?>>(access, target).Compile();
            SetObject = Expression.Lambda<Action<object, object?>>(Assign(Expression.Convert(target, owner), path, Expression.Convert(value, Type)), target, value).Compile();
        }
        else
        {
            var (count, split, join) = kinds[Type];
            var parts = Expression.Parameter(typeof(Vector4));
            Count = count;
            Get = Expression.Lambda<Func<object, Vector4>>(Expression.Invoke(split, access), target).Compile();
            Set = Expression.Lambda<Action<object, Vector4>>(Assign(Expression.Convert(target, owner), path, Expression.Invoke(join, parts)), target, parts).Compile();
        }
    }

    public Type Type { get; }

    /// <summary>How many numbers it has; none if it is a reference.</summary>
    public int Count { get; }

    public bool IsObject => Type.IsAssignableTo(typeof(EngineObject));

    /// <summary>Whether its numbers are degrees, of which 0 and 360 are the same.</summary>
    public bool IsAngle { get; }

    public Func<object, Vector4> Get { get; } = null!;

    public Action<object, Vector4> Set { get; } = null!;

    public Func<object, object?> GetObject { get; } = null!;

    public Action<object, object?> SetObject { get; } = null!;

    public static NamedMember? Find(Type owner, string path) => known[(owner, path)];

    /// <summary>As <see cref="Find"/>, but a part of a vector or colour, as "LocalAngles.Z", gives all of it and the part's number.</summary>
    /// <param name="part">-1 if the path doesn't end with a part.</param>
    public static NamedMember? FindWhole(Type owner, string path, out int part)
    {
        part = -1;
        var dot = path.LastIndexOf('.');
        var whole = dot < 0 ? null : Find(owner, path[..dot]);
        if (whole == null || whole.Count < 2)
            return Find(owner, path);

        part = path[(dot + 1)..].ToLowerInvariant() switch
        {
            "x" or "r" => 0,
            "y" or "g" => 1,
            "z" or "b" or "width" => 2,
            "w" or "a" or "height" => 3,
            _ => 4,
        };
        return part < whole.Count ? whole : null;
    }

    private static NamedMember? Look(Type owner, string path)
    {
        var members = new List<MemberInfo>();
        var type = owner;
        foreach (var name in path.Split('.'))
        {
            var next = FindMember(type, name);
            if (next == null)
                return null;

            members.Add(next);
            type = TypeOf(next);
        }

        return kinds.ContainsKey(type) || type.IsAssignableTo(typeof(EngineObject)) ? new NamedMember(owner, members) : null;
    }

    private static (int, LambdaExpression, LambdaExpression) Kind<T>(int count, Expression<Func<T, Vector4>> split, Expression<Func<Vector4, T>> join) =>
        (count, split, join);

    private static Type TypeOf(MemberInfo member) => member is FieldInfo field ? field.FieldType : ((PropertyInfo)member).PropertyType;

    /// <summary>What is public can be moved, and what is stored. Files write the parts of vectors small as well.</summary>
    private static MemberInfo? FindMember(Type type, string name)
    {
        for (var level = type; level != null; level = level.BaseType)
            foreach (var member in level.GetMembers(Everywhere | BindingFlags.DeclaredOnly))
            {
                var fits = member switch
                {
                    FieldInfo field => !field.IsInitOnly && (field.IsPublic || field.IsDefined(typeof(StoredAttribute))),
                    PropertyInfo property => property.GetIndexParameters().Length == 0 && property.CanRead && property.SetMethod != null
                        && (property.SetMethod.IsPublic || property.IsDefined(typeof(StoredAttribute))),
                    _ => false,
                };
                if (fits && string.Equals(member.Name, name, type.IsValueType ? StringComparison.OrdinalIgnoreCase : StringComparison.Ordinal))
                    return member;
            }

        return null;
    }

    /// <summary>Writes "target.A.B = value"; if A is a vector or the like, as "var a = target.A; a.B = value; target.A = a".</summary>
    private static Expression Assign(Expression target, List<MemberInfo> path, Expression value)
    {
        var member = Expression.MakeMemberAccess(target, path[0]);
        if (path.Count == 1)
            return Expression.Block(typeof(void), Expression.Assign(member, value));
        if (!member.Type.IsValueType)
            return Assign(member, path[1..], value);

        var part = Expression.Variable(member.Type);
        return Expression.Block(typeof(void), [part], Expression.Assign(part, member), Assign(part, path[1..], value), Expression.Assign(member, part));
    }
}
