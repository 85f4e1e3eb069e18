namespace Vesk.MiniGameBase;

/// <summary>
/// Classes that scripts and older games know, though there is one way to do the same by now. To use one is an error, with that
/// way told. A game that needs the old name all the same says so in its project: <c>&lt;NoWarn&gt;OldTimers&lt;/NoWarn&gt;</c>.
/// </summary>
public static class OldNames
{
    public const string Pools = "OldPools";
    public const string Relays = "OldRelays";
    public const string Singletons = "OldSingletons";
    public const string Timers = "OldTimers";

    public const string UseListener = "Override the callback of the component, such as OnTriggerBegin3D; for the contacts of other objects, use CollisionTriggerListener.";
    public const string UseCopyPool = "Use CopyPool for scene objects, and for lists one of your own that you clear.";
}
