using Engine;

/// <summary>The addresses by which others have opened the game, the oldest first.</summary>
public static class DeepLink
{
    public static List<string> deeplinkSet => Statics<State>.Now.Links;

    public static void AddDeepLink(string deeplink) => deeplinkSet.Add(deeplink);

    public static List<string> GetDeepLink() => deeplinkSet;

    private sealed class State
    {
        public readonly List<string> Links = [];
    }
}
