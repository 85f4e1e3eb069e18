using System.Reflection;
using Engine;

namespace Scripting;

/// <summary>
/// What is public for the main program and for tests, and what scripts don't see: called from inside a frame it would end the
/// game, or lose what the player has saved.
/// </summary>
internal static class HostOnly
{
    private static readonly HashSet<Type> types = [typeof(PlayedGame), typeof(Window)];

    private static readonly HashSet<(Type, string)> members =
    [
        (typeof(Game), nameof(Game.Run)),
        (typeof(Game), nameof(Game.RunFrame)),
        (typeof(Game), nameof(Game.Reset)),
        (typeof(Game), "add_" + nameof(Game.Ended)),
        (typeof(Game), "remove_" + nameof(Game.Ended)),
        (typeof(Screen), nameof(Screen.Fit)),
        (typeof(Assets), "set_" + nameof(Assets.Folder)),
        (typeof(BuiltIn), "set_" + nameof(BuiltIn.Folder)),
        (typeof(Folders), "set_" + nameof(Folders.Package)),
        (typeof(Folders), "set_" + nameof(Folders.Persistent)),
        (typeof(Folders), "set_" + nameof(Folders.Temporary)),
        (typeof(ScriptState), nameof(ScriptState.Claim)),
        (typeof(ScriptState), nameof(ScriptState.Dispose)),
        (typeof(ScriptState), "set_" + nameof(ScriptState.LongestCall)),
    ];

    public static bool Has(Type type) => types.Contains(type);

    public static bool Has(MethodBase method) => types.Contains(method.DeclaringType!) || members.Contains((method.DeclaringType!, method.Name));
}
