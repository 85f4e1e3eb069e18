using System.Collections;
using System.Numerics;
using System.Reflection;

namespace Engine.Tests;

/// <summary>Templates and scripts may give any number to any component. Whatever it makes of it, the frames go on.</summary>
public sealed class BadNumberTests : EngineTest
{
    private static readonly double[] bad = [double.NaN, double.PositiveInfinity, double.NegativeInfinity, 1e30, -1e30, int.MaxValue, int.MinValue, -1, 0];

    private readonly Dictionary<Type, object> stock = new()
    {
        [typeof(Mesh)] = new Mesh { Vertices = { Vector3.Zero, Vector3.UnitX, Vector3.UnitY }, Triangles = { 0, 1, 2 } },
        [typeof(Sprite)] = new Texture(8, 8).Whole,
        [typeof(SoundClip)] = new SoundClip(new short[4410]),
        [typeof(MixerGroup)] = MakeGroup(),
        [typeof(string)] = "some words",
    };

    public static TheoryData<Type> Components =>
        [.. typeof(Component).Assembly.GetExportedTypes().Where(static type => type.IsAssignableTo(typeof(Component)) && !type.IsAbstract)];

    [Theory]
    [MemberData(nameof(Components))]
    public void No_number_holds_up_the_game(Type type)
    {
        Play.Drawing = new Nowhere();
        foreach (var way in WaysToNumbers(type, []))
            foreach (var number in bad)
            {
                var busy = Environment.CpuUsage.TotalTime;
                Try(type, way, number);
                Assert.True((Environment.CpuUsage.TotalTime - busy).TotalSeconds < 10, $"{string.Join('.', way.Select(static member => member.Name))} = {number}");
            }
    }

    private void Try(Type type, MemberInfo[] way, double number)
    {
        var canvas = Scene.Create("Canvas");
        canvas.Add<Canvas>();
        var thing = Scene.Create("Thing", type.IsAssignableTo(typeof(Graphic)) ? canvas : null);
        thing.Active = false;
        if (type != typeof(Camera))
            thing.Add<Camera>(); // some need one
        var component = thing.Add(type);
        foreach (var member in Members(type))
            if (stock.TryGetValue(TypeOf(member), out var value))
                Set(member, component, value);
        try
        {
            Set(component, way, number);
        }
        catch (TargetInvocationException error) when (error.InnerException is ArgumentException)
        {
            // It says so, which is fine.
        }

        thing.Active = true;
        for (var frame = 0; frame < 5; frame++)
        {
            thing.Transform.Position += new Vector3(0.1f);
            Play.RunFrames();
        }

        thing.Destroy();
        canvas.Destroy();
        Play.RunFrames();
    }

    private static MixerGroup MakeGroup()
    {
        var mixer = new SoundMixer { Groups = { ["Master"] = "" } };
        ((IStoredHooks)mixer).AfterRead();
        return mixer.FindGroups("Master")[0];
    }

    /// <summary>The members that lead to each number, through records and lists.</summary>
    private static IEnumerable<MemberInfo[]> WaysToNumbers(Type type, MemberInfo[] before)
    {
        foreach (var member in Members(type))
        {
            var inner = TypeOf(member);
            if (inner.IsGenericType && inner.GetGenericTypeDefinition() == typeof(List<>))
                inner = inner.GenericTypeArguments[0];
            MemberInfo[] way = [.. before, member];
            if (inner == typeof(float) || inner == typeof(int))
                yield return way;
            else if (way.Length < 4 && inner.Namespace is nameof(Engine) or "System.Numerics" && !inner.IsEnum && !inner.IsAssignableTo(typeof(EngineObject)))
                foreach (var deeper in WaysToNumbers(inner, way))
                    yield return deeper;
        }
    }

    private static IEnumerable<MemberInfo> Members(Type type) => type.GetMembers(BindingFlags.Public | BindingFlags.Instance).Where(static member =>
        member is FieldInfo { IsInitOnly: false } or PropertyInfo { GetMethod.IsPublic: true, SetMethod.IsPublic: true } && (member as PropertyInfo)?.GetIndexParameters() is null or []);

    private static Type TypeOf(MemberInfo member) => (member as FieldInfo)?.FieldType ?? ((PropertyInfo)member).PropertyType;

    private static void Set(object owner, ReadOnlySpan<MemberInfo> way, double number)
    {
        var type = TypeOf(way[0]);
        var value = type.IsPrimitive ? Of(type, number) : (way[0] as FieldInfo)?.GetValue(owner) ?? (way[0] as PropertyInfo)?.GetValue(owner) ?? Activator.CreateInstance(type)!;
        if (value is IList list)
        {
            var item = type.GenericTypeArguments[0];
            var made = item.IsPrimitive ? Of(item, number) : Activator.CreateInstance(item)!;
            if (way.Length > 1)
                Set(made, way[1..], number);
            list.Add(made);
        }
        else if (way.Length > 1)
        {
            Set(value, way[1..], number);
        }

        Set(way[0], owner, value);
    }

    private static object Of(Type type, double number) => type == typeof(int) ? (object)(int)number : (float)number;

    private static void Set(MemberInfo member, object owner, object value)
    {
        (member as FieldInfo)?.SetValue(owner, value);
        (member as PropertyInfo)?.SetValue(owner, value);
    }

    private sealed class Nowhere : IDrawing
    {
        public void Draw(in View view, DrawList list)
        {
        }

        public void Present()
        {
        }
    }
}
