using Engine;

namespace MiniGames.Tests;

/// <summary>What play leaves behind: things that others bump into, lines, numbers. Figures may stand otherwise than before.</summary>
internal static class Traces
{
    private static readonly string[] others = ["/Playing/", "/Presses", "/Lobby", "/Menu", "/Result"];

    /// <summary>All that there are in the game now.</summary>
    public static List<string> Read()
    {
        var found = new List<string>();
        foreach (var component in Scene.FindAll<Component>())
        {
            var trace = component switch
            {
                Collider2D or Collider3D => "",
                Text { Color.A: > 0 } text => text.Content,
                TextMesh text => text.Content,
                LineRenderer line => $"{line.Points.Count} points",
                _ => null,
            };
            if (trace != null && !Array.Exists(others, component.Object.Path.StartsWith))
                found.Add($"{component.Object.Path} {component.GetType().Name} {trace}");
        }

        found.Sort(StringComparer.Ordinal);
        return found;
    }

    /// <summary>Those that one list has more often than the other.</summary>
    public static List<string> Compare(List<string> before, List<string> after)
    {
        var left = new List<string>(after);
        var lost = before.FindAll(trace => !left.Remove(trace));
        return [.. lost.Select(static trace => "- " + trace), .. left.Select(static trace => "+ " + trace)];
    }
}
