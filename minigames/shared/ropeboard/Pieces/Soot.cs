using Engine;

namespace RopeBoard;

/// <summary>What a bomb leaves on those who stood too near.</summary>
public static class Soot
{
    private static readonly Color soot = Color.FromBytes(0xffa6938a);

    /// <summary>Blackens a face. What the head wears keeps its colours.</summary>
    public static Dyed Blacken(SceneObject head)
    {
        var worn = head.Find<Dyed>(In.Parents);
        var dye = head.Add<Dyed>();
        if (worn != null)
            dye.Colors = new Dictionary<string, Color>(worn.Colors);
        dye.Set("skin", soot);
        return dye;
    }
}
