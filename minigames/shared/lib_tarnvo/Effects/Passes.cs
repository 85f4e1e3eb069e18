using Engine;

namespace lib_Tarnvo;

internal static class Passes
{
    private static readonly string[] names = ["PASS0", "PASS1", "PASS2", "PASS3"];

    /// <summary>Draws with one of the numbered parts of a material's shader: it finds "PASS" with the number defined.</summary>
    public static void Draw(this Material material, int pass, Texture source, RenderTexture target)
    {
        material.Keywords.RemoveAll(static keyword => keyword.StartsWith("PASS", StringComparison.Ordinal));
        material.Keywords.Add(names[pass]);
        target.Draw(source, material);
    }
}
