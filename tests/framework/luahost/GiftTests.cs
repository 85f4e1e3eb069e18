using System.Reflection;
using System.Runtime.CompilerServices;
using Engine;
using War.Base;
using War.Base.ApplicationMonitor;
using War.Render;
using War.Script;

namespace Framework.Tests;

/// <summary>Scripts give components functions that know them. If a component kept one beyond its end, both would stay for ever.</summary>
public sealed class GiftTests : HostTest
{
    private const string Gift = "function() return it end";

    /// <summary>Of these there is one, for as long as the client runs.</summary>
    private static readonly Type[] lasting =
    [
        typeof(MainLoop), typeof(LuaManager), typeof(LuaEnvironment), typeof(UtilityManager), typeof(ApplicationMonitor), typeof(AssetBundleManager),
        typeof(GameSchemeMgr), typeof(ShaderCollectionWarmUp),
    ];

    [Fact]
    public void Each_component_lets_go_of_all_functions_that_it_was_given()
    {
        Begin("");
        var components = new[] { typeof(Component), typeof(MainLoop) }.SelectMany(static known => known.Assembly.GetExportedTypes())
            .Where(static type => type.IsSubclassOf(typeof(Component)) && !type.IsAbstract && !lasting.Contains(type));
        var gifts = components.SelectMany(static type => type.GetMembers(BindingFlags.Public | BindingFlags.Instance).Select(HowToGive).OfType<string>().Select(code => (type, code)));
        var given = gifts.Select(static gift => (Name: $"{gift.type.Name}: {gift.code}", Component: Give(gift.type, gift.code))).ToList();
        CollectGarbage();
        Assert.True(given.Count > 100);
        Assert.Empty(given.Where(static gift => gift.Component.IsAlive).Select(static gift => gift.Name));
    }

    /// <summary>A script's code that gives a function to "it" by this member, or null if it takes none.</summary>
    private static string? HowToGive(MemberInfo member) => member switch
    {
        EventInfo => $"it:add_{member.Name}({Gift})",
        PropertyInfo property when property.PropertyType.IsSubclassOf(typeof(StoredEvent)) => $"it.{member.Name}:Add({Gift})",
        PropertyInfo { SetMethod.IsPublic: true } property when IsFunction(property.PropertyType) => $"it.{member.Name} = {Gift}",
        FieldInfo { IsInitOnly: false } field when IsFunction(field.FieldType) => $"it.{member.Name} = {Gift}",
        MethodInfo { IsSpecialName: false } method when method.GetParameters().Any(static parameter => IsFunction(parameter.ParameterType)) =>
            $"it:{member.Name}({string.Join(", ", method.GetParameters().Select(static parameter => ArgumentFor(parameter.ParameterType)))})",
        _ => null,
    };

    private static bool IsFunction(Type type) => type.IsSubclassOf(typeof(Delegate));

    private static string ArgumentFor(Type type) =>
        IsFunction(type) ? Gift : type == typeof(string) ? "'a'" : type == typeof(bool) ? "true" : type.IsPrimitive ? "1" : type.IsValueType ? $"Client.{type.FullName}()" : "nil";

    [MethodImpl(MethodImplOptions.NoInlining)]
    private static WeakReference Give(Type type, string code)
    {
        var component = Scene.Create("Thing").Add(type);
        Scripts.Globals.Set("it", component);
        Scripts.Run($"local it = it _G.it = nil pcall(function() {code} end)");
        component.Object.Destroy();
        return new WeakReference(component);
    }
}
