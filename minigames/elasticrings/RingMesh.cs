using System.Numerics;
using Engine;

namespace ElasticRings;

/// <summary>The lengths of all bands.</summary>
public static class GameData
{
    public const float RingMaxLength = 2.154575f;
    public const float RingMinLength = 0.106976f;

    /// <summary>What a hundredth of a pull takes off the length.</summary>
    public const float GetRatio = (RingMaxLength - RingMinLength) / 100;
}

/// <summary>The shape of all bands, at its longest along x. Its other shapes pull either half in, and bend it to and fro.</summary>
internal static class RingMesh
{
    private const float Tip = 0.035f; // the length ends this far behind the middle of the neck
    private const float Neck = 0.075f;
    private const float Thickness = 0.022f; // to each side
    private const float Rim = 0.005f;
    private const float Bend = 0.03f;
    private const float Lowered = 0.012f; // below its object
    private const int RoundParts = 10;
    private const int StraightParts = 10;
    private const int Sides = 8;

    public static Mesh Make()
    {
        var mesh = new Mesh();
        var (toHead, toEnd, aside) = (new List<Vector3>(), new List<Vector3>(), new List<Vector3>());
        AddTube(Thickness, isRim: false);
        AddTube(Thickness + Rim, isRim: true);
        mesh.BlendShapes.Add(new BlendShape("End", [.. toHead]));
        mesh.BlendShapes.Add(new BlendShape("Head", [.. toEnd]));
        mesh.BlendShapes.Add(new BlendShape("Wobble", [.. aside]));
        mesh.RecalculateNormals();
        for (var i = mesh.Vertices.Count / 2; i < mesh.Vertices.Count; i++)
            mesh.Normals[i] = Vector3.Zero; // the rim takes no light
        mesh.Apply();
        return mesh;

        void AddTube(float radius, bool isRim)
        {
            var first = mesh.Vertices.Count;
            const int rings = 2 * (RoundParts + StraightParts);
            for (var ring = 0; ring < rings; ring++)
            {
                var (middle, outwards, share) = PlaceOn(ring);
                for (var side = 0; side < Sides; side++)
                {
                    var (sin, cos) = MathF.SinCos(side * MathF.Tau / Sides);
                    mesh.Vertices.Add(middle + (radius * ((outwards * cos) + (Vector3.UnitY * sin))));
                    mesh.Colors.Add(isRim ? new Color(0.5f, 0.45f, 0.55f) : Color.White);
                    toHead.Add(new Vector3((1 - share) * 100 * GameData.GetRatio, 0, 0));
                    toEnd.Add(new Vector3(-share * 100 * GameData.GetRatio, 0, 0));
                    aside.Add(new Vector3(0, 0, Bend * MathF.Sin(share * MathF.PI)));

                    var (next, nextSide) = ((ring + 1) % rings, (side + 1) % Sides);
                    var (a, b, c, d) = (first + (ring * Sides) + side, first + (next * Sides) + side, first + (next * Sides) + nextSide, first + (ring * Sides) + nextSide);
                    mesh.Triangles.AddRange(isRim ? [a, b, c, a, c, d] : [a, c, b, a, d, c]);
                }
            }
        }
    }

    /// <summary>A place on the line round both necks, the way out there, and how far it lies towards the head, from 0 to 1.</summary>
    private static (Vector3 Middle, Vector3 Outwards, float Share) PlaceOn(int ring)
    {
        const float neck = (GameData.RingMaxLength / 2) - Tip;
        var isBack = ring >= RoundParts + StraightParts;
        var part = ring % (RoundParts + StraightParts);
        var side = isBack ? -1 : 1;
        var angle = MathF.PI * (Math.Min(part, RoundParts) / (float)RoundParts - 0.5f);
        var outwards = new Vector3(side * MathF.Cos(angle), 0, side * MathF.Sin(angle));
        var walked = Math.Max(part - RoundParts, 0) / (float)StraightParts; // from one neck to the other
        var share = isBack ? walked : 1 - walked;
        return (new Vector3(((2 * share) - 1) * neck, -Lowered, 0) + (Neck * outwards), outwards, share);
    }
}
