namespace Engine;

/// <summary>Where something met a collider, in a flat world or in space.</summary>
internal interface IHit
{
    AnyCollider Collider { get; }

    float Distance { get; }
}

internal static class Hits
{
    /// <summary>Of a collider's several shapes, the nearest counts.</summary>
    public static void AddNearest<T>(this List<T> hits, T hit) where T : struct, IHit
    {
        for (var i = 0; i < hits.Count; i++)
        {
            if (hits[i].Collider != hit.Collider)
                continue;

            if (hit.Distance < hits[i].Distance)
                hits[i] = hit;
            return;
        }

        hits.Add(hit);
    }
}
