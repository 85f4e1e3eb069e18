using System.Numerics;

namespace Engine;

/// <summary>Keeps ropes from passing through each other, piece by piece between their particles.</summary>
internal sealed class RopeCrossings
{
    private readonly List<Piece> pieces = [];
    private readonly List<(int First, int Second)> near = [];

    /// <summary>Notes which pieces may meet in a step.</summary>
    public void Find(List<ParticleRope> ropes, float seconds)
    {
        pieces.Clear();
        near.Clear();
        foreach (var rope in ropes)
            rope.ListPieces(pieces, seconds);
        pieces.Sort(static (a, b) => a.Min.X.CompareTo(b.Min.X));
        for (var i = 0; i < pieces.Count; i++)
        {
            var a = pieces[i];
            for (var j = i + 1; j < pieces.Count && pieces[j].Min.X <= a.Max.X; j++)
            {
                var b = pieces[j];
                if (a.Rope != b.Rope && a.Min.Y <= b.Max.Y && b.Min.Y <= a.Max.Y && a.Min.Z <= b.Max.Z && b.Min.Z <= a.Max.Z)
                    near.Add((i, j));
            }
        }
    }

    public void Solve()
    {
        foreach (var (first, second) in near)
            ParticleRope.KeepApart(pieces[first].Rope, pieces[first].Particle, pieces[second].Rope, pieces[second].Particle);
    }

    /// <param name="Particle">The first of the two.</param>
    internal readonly record struct Piece(ParticleRope Rope, int Particle, Vector3 Min, Vector3 Max);
}
