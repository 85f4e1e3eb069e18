using System.Runtime.InteropServices;

namespace Engine;

/// <summary>The colours of a mesh that go by names, and the copies that have others there.</summary>
/// <param name="names">With the colours that they usually stand for.</param>
/// <param name="dyeOf">For each vertex the number of its name, counted from 1, or 0.</param>
internal sealed class MeshDyes((string Name, Color Usual)[] names, byte[] dyeOf)
{
    private const int FramesKept = 60;

    private readonly List<(Color?[] Colors, Mesh Mesh)> copies = [];

    /// <summary>The mesh in these colours. All who want the same share it, so that they are drawn at once.</summary>
    public Mesh Dye(Mesh mesh, Dictionary<string, Color> wanted)
    {
        var colors = Find(wanted);
        if (Array.TrueForAll(colors, static color => color == null))
            return mesh;

        foreach (var (known, copy) in copies)
            if (known.AsSpan().SequenceEqual(colors))
                return copy;

        DropUnseen();
        var made = Make(mesh, wanted);
        copies.Add((colors, made));
        return made;
    }

    public void Clear()
    {
        foreach (var (_, copy) in copies)
            copy.DestroyNow();
        copies.Clear();
    }

    private Color?[] Find(Dictionary<string, Color> wanted) =>
        Array.ConvertAll(names, dye => wanted.TryGetValue(dye.Name, out var color) ? color : (Color?)null);

    /// <summary>A colour that changes all the time would leave a copy in each frame. Who shows one again later gets a new one.</summary>
    private void DropUnseen() => copies.RemoveAll(static copy =>
    {
        if (copy.Mesh.LastSeen >= Time.Frame - FramesKept)
            return false;

        copy.Mesh.DestroyNow();
        return true;
    });

    /// <summary>With coarser ones of its own.</summary>
    private Mesh Make(Mesh mesh, Dictionary<string, Color> wanted)
    {
        var made = new Mesh { Miss = mesh.Miss };
        made.CopyFrom(mesh);
        var dyes = Find(wanted);
        var colors = CollectionsMarshal.AsSpan(made.Colors);
        for (var i = 0; i < colors.Length; i++)
            if (dyeOf[i] > 0 && dyes[dyeOf[i] - 1] is { } color)
                colors[i] = StepOf(color, colors[i], names[dyeOf[i] - 1].Usual);
        if (mesh.Coarser != null && mesh.Coarser.Dyes != null)
            made.Coarser = mesh.Coarser.Dyes.Make(mesh.Coarser, wanted);
        return made;
    }

    /// <summary>As light or dark beside a colour as an old one was beside its own. What is darker is purer too, as in the palette.</summary>
    private static Color StepOf(Color color, Color old, Color usual)
    {
        var (sum, usualSum) = (old.R + old.G + old.B, usual.R + usual.G + usual.B);
        if (sum >= usualSum)
            return Color.Lerp(color, Color.White, (sum - usualSum) / MathF.Max(3 - usualSum, 0.01f)) with { A = old.A };

        var dark = Most(old) / Most(usual);
        var most = Most(color);
        var power = 1 + (1.5f * MathF.Max(1 - dark, 0));
        return new Color(Darker(color.R), Darker(color.G), Darker(color.B), old.A);

        float Darker(float part) => most * dark * MathF.Pow(part / most, power);
        static float Most(Color color) => MathF.Max(MathF.Max(color.R, color.G), MathF.Max(color.B, 0.001f));
    }
}
