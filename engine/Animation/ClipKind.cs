using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Reads animation clips. Members are looked up at once, so that a wrong name is reported with its line.</summary>
internal sealed class ClipKind() : AssetKind(".clip")
{
    public override EngineObject? Make(AssetFile file)
    {
        var reader = new StoredReader(file.Path, file.Bytes);
        var node = reader.Parse();
        if (node == null)
            return null;

        var clip = new AnimationClip { Name = Path.GetFileNameWithoutExtension(file.Path) };
        var curves = node.Find("Curves");
        node.Members.RemoveAll(static member => member.Name is "namespace" or "Curves");
        new RecordFormat(typeof(AnimationClip)).Read(node, clip, reader);

        var found = curves == null ? [] : FindCurves(curves, reader).ToList();
        if (clip.Length <= 0)
            clip.Length = found.SelectMany(curve => curve.Keys).Select(key => key.Time).Concat(clip.Events.Select(call => call.Time)).Append(0).Max();
        clip.Curves.AddRange(found.Select(curve => curve.Join(clip.Loop ? clip.Length : 0)));
        return clip;
    }

    /// <summary>Goes through children, their components and those's members.</summary>
    private static IEnumerable<RawCurve> FindCurves(StoredNode curves, StoredReader reader)
    {
        foreach (var (path, components) in reader.Members(curves, NodeKind.Map))
            foreach (var (className, members) in reader.Members(components, NodeKind.Map))
            {
                var type = KnownClasses.Find(className, reader.Namespace, typeof(EngineObject));
                if (type == null)
                {
                    reader.Report(members, $"there is no component \"{className}\"");
                    continue;
                }

                foreach (var (name, list) in reader.Members(members, NodeKind.Map))
                {
                    var member = NamedMember.FindWhole(type, name, out var part);
                    if (member == null)
                        reader.Report(list, $"{type.Name} has no \"{name}\" that could be moved");
                    else if (ReadKeys(list, member, part < 0 ? member.Count : 1, reader) is { Count: > 0 } keys)
                        yield return new RawCurve(path, type, member, part, keys);
                }
            }
    }

    private static List<RawKey> ReadKeys(StoredNode list, NamedMember member, int count, StoredReader reader)
    {
        var keys = new List<RawKey>();
        foreach (var (_, node) in reader.Members(list, NodeKind.List))
        {
            var parts = reader.Members(node, NodeKind.List).ConvertAll(part => part.Value);
            if (parts.Count < 2 || !TryNumber(parts[0], out var time))
                reader.Report(node, "expected [time, value]");
            else if (member.IsObject)
                keys.Add(new RawKey(time, default, (EngineObject?)ValueFormat.Of(member.Type)!.Read(parts[1], null, reader)));
            else if (ReadNumbers(time, parts, count, isSwitch: member.Type == typeof(bool)) is { } key)
                keys.Add(new RawKey(time, key, null));
            else
                reader.Report(node, $"expected [time, {(count == 1 ? "value" : count + " values")}], then perhaps \"corner\", \"step\" or the slopes before and after");
        }

        return keys;
    }

    private static ClipKey? ReadNumbers(float time, List<StoredNode> parts, int count, bool isSwitch)
    {
        var style = isSwitch ? KeyStyle.Step : KeyStyle.Smooth;
        if (parts[^1].Text is "corner" or "step")
        {
            style = parts[^1].Text == "step" ? KeyStyle.Step : KeyStyle.Corner;
            parts.RemoveAt(parts.Count - 1);
        }

        if (count == 4 && parts.Count == 2 && Color.TryParse(parts[1].Text, out var color))
            return new ClipKey(time, new Vector4(color.R, color.G, color.B, color.A), style);

        var numbers = new float[parts.Count - 1];
        for (var i = 0; i < numbers.Length; i++)
            if (!TryNumber(parts[i + 1], out numbers[i]))
                return null;

        if (numbers.Length == count)
            return new ClipKey(time, Join(numbers), style);
        return numbers.Length == 3 * count
            ? new ClipKey(time, Join(numbers[..count]), KeyStyle.Sloped, Join(numbers[count..(2 * count)]), Join(numbers[(2 * count)..]))
            : null;
    }

    private static Vector4 Join(float[] parts)
    {
        var joined = default(Vector4);
        for (var i = 0; i < parts.Length; i++)
            joined[i] = parts[i];
        return joined;
    }

    private static bool TryNumber(StoredNode node, out float number)
    {
        number = node.Text == "true" ? 1 : 0;
        return node.Text is "true" or "false" || float.TryParse(node.Text, CultureInfo.InvariantCulture, out number);
    }

    private readonly record struct RawKey(float Time, ClipKey Numbers, EngineObject? Object);

    /// <summary>A curve before the length of its clip is known.</summary>
    private sealed record RawCurve(string Path, Type Component, NamedMember Member, int Part, List<RawKey> Keys)
    {
        /// <param name="loop">The length of a clip that starts over, or 0.</param>
        public ClipCurve Join(float loop) => new(
            Path,
            Component,
            Member,
            Part,
            Member.IsObject ? null : new KeyLine(Keys.Select(key => key.Numbers), loop),
            Member.IsObject ? [.. Keys.Select(key => (key.Time, key.Object))] : []);
    }
}
