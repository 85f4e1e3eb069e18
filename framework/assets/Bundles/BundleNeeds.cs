namespace War.Base;

/// <summary>Which bundles each one needs, and which of those are in memory.</summary>
internal sealed class BundleNeeds
{
    private readonly Dictionary<string, string[]> needs = [];
    private readonly Dictionary<string, List<string>> owners = [];
    private readonly Dictionary<string, CountDictionary<string>> present = [];

    /// <summary>What a bundle needs, if somebody has asked for it already.</summary>
    public string[] KnownOf(string name) => needs.GetValueOrDefault(name) ?? [];

    public string[] Of(string name, Predicate<string> isInMemory)
    {
        if (needs.TryGetValue(name, out var known))
            return known;

        var found = needs[name] = [.. BundleSettings.Now.Manifest!.Dependencies(name)];
        if (found.Length == 0)
            return found;

        var state = present[name] = new CountDictionary<string>(found.Length);
        foreach (var other in found)
        {
            if (!owners.TryGetValue(other, out var needing))
                owners[other] = needing = [];
            needing.Add(name);
            if (isInMemory(other))
                state.Add(other, true);
        }

        return found;
    }

    /// <summary>Whether one bundle can't do without another.</summary>
    public bool Uses(string name, string other) =>
        needs.TryGetValue(name, out var known)
            ? known.Contains(other)
            : BundleSettings.Now.Manifest is var manifest && manifest != null && manifest.Dependencies(name).Contains(other);

    /// <summary>The bundles that need one, as far as somebody has asked for them.</summary>
    public List<string>? OwnersOf(string name) => owners.GetValueOrDefault(name);

    public bool HasAll(string name) => !present.TryGetValue(name, out var state) || state.initCount == needs[name].Length;

    public void NoteArrival(string name)
    {
        foreach (var owner in OwnersOf(name) ?? [])
            present[owner].Add(name, true);
    }

    public void NoteClosing(string name)
    {
        foreach (var owner in OwnersOf(name) ?? [])
            present[owner].Remove(name);
    }

    public void Forget(string name)
    {
        if (!needs.Remove(name, out var others))
            return;

        present.Remove(name);
        foreach (var other in others)
            if (owners.TryGetValue(other, out var needing) && needing.Remove(name) && needing.Count == 0)
                owners.Remove(other);
    }

    public void Clear()
    {
        needs.Clear();
        owners.Clear();
        present.Clear();
    }
}
