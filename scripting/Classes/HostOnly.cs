using System.Reflection;
using Engine;

namespace Scripting;

/// <summary>
/// What is public for the main program and for tests, and what scripts don't see: called from inside a frame it would end the
/// game, or lose what the player has saved.
/// </summary>
internal static class HostOnly
{
    /// <summary>The members of each class; if none is named, all of it.</summary>
    private static readonly Dictionary<Type, string[]> hidden = new()
    {
        [typeof(PlayedGame)] = [],
        [typeof(Window)] = [],
        [typeof(Game)] = [nameof(Game.Run), nameof(Game.RunFrame), nameof(Game.Reset), "add_" + nameof(Game.Ended), "remove_" + nameof(Game.Ended)],
        [typeof(Screen)] = [nameof(Screen.Fit)],
        [typeof(Assets)] = ["set_" + nameof(Assets.Folder)],
        [typeof(BuiltIn)] = ["set_" + nameof(BuiltIn.Folder)],
        [typeof(Folders)] = ["set_" + nameof(Folders.Package), "set_" + nameof(Folders.Persistent), "set_" + nameof(Folders.Temporary)],
        [typeof(ScriptState)] = [nameof(ScriptState.Claim), nameof(ScriptState.Dispose), "set_" + nameof(ScriptState.LongestCall)],
    };

    public static bool Has(Type type) => hidden.TryGetValue(type, out var names) && names.Length == 0;

    public static bool Has(MethodBase method) =>
        hidden.TryGetValue(method.DeclaringType!, out var names) && (names.Length == 0 || names.Contains(method.Name));
}
