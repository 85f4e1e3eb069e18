using System.Numerics;
using System.Reflection;
using System.Reflection.Emit;

namespace Engine;

/// <summary>
/// A field or property found by its name, or a part of one, as in "LocalPosition" or "Color.A". Numbers, vectors and
/// colours are read and set as up to four numbers, references as objects, by code that is compiled once.
/// </summary>
internal sealed class NamedMember
{
    private const BindingFlags Everywhere = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;

    private static readonly ClassFacts<(Type Owner, string Path), NamedMember?> known = new(static member => member.Owner, static member => Look(member.Owner, member.Path));

    private static readonly Dictionary<Type, (int Count, MethodInfo Split, MethodInfo Join)> kinds = new()
    {
        [typeof(float)] = Kind<float>(1, Split, JoinFloat),
        [typeof(double)] = Kind<double>(1, Split, JoinDouble),
        [typeof(int)] = Kind<int>(1, Split, JoinInt),
        [typeof(byte)] = Kind<byte>(1, Split, JoinByte),
        [typeof(bool)] = Kind<bool>(1, Split, JoinBool),
        [typeof(Vector2)] = Kind<Vector2>(2, Split, JoinVector2),
        [typeof(Vector3)] = Kind<Vector3>(3, Split, JoinVector3),
        [typeof(Vector4)] = Kind<Vector4>(4, Split, Split),
        [typeof(Color)] = Kind<Color>(4, Split, JoinColor),
        [typeof(Rect)] = Kind<Rect>(4, Split, JoinRect),
    };

    private NamedMember(Type owner, List<MemberInfo> path)
    {
        Type = TypeOf(path[^1]);
        IsAngle = path[0].Name.EndsWith("Angles");
        if (IsObject)
        {
            GetObject = CompileGet<Func<object, object?>>(owner, path, null);
            SetObject = CompileSet<Action<object, object?>>(owner, path, null);
        }
        else
        {
            (Count, var split, var join) = kinds[Type];
            Get = CompileGet<Func<object, Vector4>>(owner, path, split);
            Set = CompileSet<Action<object, Vector4>>(owner, path, join);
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

    private static (int, MethodInfo, MethodInfo) Kind<T>(int count, Func<T, Vector4> split, Func<Vector4, T> join) => (count, split.Method, join.Method);

    private static Vector4 Split(float value) => new(value, 0, 0, 0);

    private static Vector4 Split(double value) => new((float)value, 0, 0, 0);

    private static Vector4 Split(int value) => new(value, 0, 0, 0);

    private static Vector4 Split(byte value) => new(value, 0, 0, 0);

    private static Vector4 Split(bool value) => new(value ? 1 : 0, 0, 0, 0);

    private static Vector4 Split(Vector2 value) => new(value, 0, 0);

    private static Vector4 Split(Vector3 value) => new(value, 0);

    private static Vector4 Split(Vector4 value) => value;

    private static Vector4 Split(Color value) => new(value.R, value.G, value.B, value.A);

    private static Vector4 Split(Rect value) => new(value.X, value.Y, value.Width, value.Height);

    private static float JoinFloat(Vector4 parts) => parts.X;

    private static double JoinDouble(Vector4 parts) => parts.X;

    private static int JoinInt(Vector4 parts) => (int)MathF.Round(parts.X);

    private static byte JoinByte(Vector4 parts) => (byte)MathF.Round(parts.X);

    private static bool JoinBool(Vector4 parts) => parts.X > 0.5f;

    private static Vector2 JoinVector2(Vector4 parts) => new(parts.X, parts.Y);

    private static Vector3 JoinVector3(Vector4 parts) => new(parts.X, parts.Y, parts.Z);

    private static Color JoinColor(Vector4 parts) => new(parts.X, parts.Y, parts.Z, parts.W);

    private static Rect JoinRect(Vector4 parts) => new(parts.X, parts.Y, parts.Z, parts.W);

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

    private static T CompileGet<T>(Type owner, List<MemberInfo> path, MethodInfo? convert) where T : Delegate =>
        Compile<T>(owner, (code, target) =>
        {
            foreach (var member in path)
                target = Read(code, target, member);
            code.Emit(OpCodes.Ldloc, target);
            if (convert != null)
                code.Emit(OpCodes.Call, convert);
        });

    private static T CompileSet<T>(Type owner, List<MemberInfo> path, MethodInfo? convert) where T : Delegate =>
        Compile<T>(owner, (code, target) => Assign(code, target, path, () =>
        {
            code.Emit(OpCodes.Ldarg_1);
            if (convert != null)
                code.Emit(OpCodes.Call, convert);
            else
                code.Emit(OpCodes.Castclass, TypeOf(path[^1]));
        }));

    /// <summary>Makes a function whose first argument is the object that has the member.</summary>
    private static T Compile<T>(Type owner, Action<ILGenerator, LocalBuilder> write) where T : Delegate
    {
        var signature = typeof(T).GetMethod("Invoke")!;
        var method = new DynamicMethod(owner.Name, signature.ReturnType, [.. signature.GetParameters().Select(static parameter => parameter.ParameterType)], typeof(NamedMember), skipVisibility: true);
        var code = method.GetILGenerator();
        var target = code.DeclareLocal(owner);
        code.Emit(OpCodes.Ldarg_0);
        code.Emit(OpCodes.Castclass, owner);
        code.Emit(OpCodes.Stloc, target);
        write(code, target);
        code.Emit(OpCodes.Ret);
        return method.CreateDelegate<T>();
    }

    /// <summary>Writes "target.A.B = value"; if A is a vector or the like, as "var a = target.A; a.B = value; target.A = a".</summary>
    private static void Assign(ILGenerator code, LocalBuilder target, List<MemberInfo> path, Action pushValue)
    {
        if (path.Count > 1)
        {
            var part = Read(code, target, path[0]);
            Assign(code, part, path[1..], pushValue);
            if (!part.LocalType.IsValueType)
                return;
            pushValue = () => code.Emit(OpCodes.Ldloc, part);
        }

        PushTarget(code, target);
        pushValue();
        if (path[0] is FieldInfo field)
            code.Emit(OpCodes.Stfld, field);
        else
            code.Emit(CallOf(target), ((PropertyInfo)path[0]).SetMethod!);
    }

    /// <summary>Writes "var value = target.Member".</summary>
    private static LocalBuilder Read(ILGenerator code, LocalBuilder target, MemberInfo member)
    {
        PushTarget(code, target);
        if (member is FieldInfo field)
            code.Emit(OpCodes.Ldfld, field);
        else
            code.Emit(CallOf(target), ((PropertyInfo)member).GetMethod!);
        var value = code.DeclareLocal(TypeOf(member));
        code.Emit(OpCodes.Stloc, value);
        return value;
    }

    private static void PushTarget(ILGenerator code, LocalBuilder target) => code.Emit(target.LocalType.IsValueType ? OpCodes.Ldloca : OpCodes.Ldloc, target);

    private static OpCode CallOf(LocalBuilder target) => target.LocalType.IsValueType ? OpCodes.Call : OpCodes.Callvirt;
}
