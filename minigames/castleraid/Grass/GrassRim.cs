using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>The tufts on the edge of the grass.</summary>
public sealed class GrassRim : Component
{
    private const float Apart = 46; // between tufts

    private readonly List<(Vector2 From, Vector2 To, float Distance)> cuts = [];
    private readonly List<SceneObject> tufts = [];
    private CutCollider2D ground = null!;
    private SceneObject template = null!;

    internal void Begin(CutCollider2D ground, SceneObject template) => (this.ground, this.template) = (ground, template);

    internal void NoteCut(Vector2 from, Vector2 to, float distance) => cuts.Add((from, to, distance));

    protected override void OnStart()
    {
        foreach (var outline in ground.Outlines)
            for (var i = 1; i < outline.Count; i++)
                for (var way = IsFoot(outline[i - 1], outline[i]) ? float.PositiveInfinity : 0f; way < Vector2.Distance(outline[i - 1], outline[i]); way += Apart * 1.6f)
                    AddTuft(ToWorld(outline[i - 1] + (Vector2.Normalize(outline[i] - outline[i - 1]) * way)));
    }

    protected override void OnLateUpdate()
    {
        if (cuts.Count == 0)
            return;

        for (var i = tufts.Count - 1; i >= 0; i--)
        {
            var place = tufts[i].Transform.Position;
            if (!IsCut(new Vector2(place.X, place.Y), -1))
                continue;

            GrassObjectPool.Me.SetObj(template.Name, tufts[i]);
            tufts.RemoveAt(i);
        }

        foreach (var outline in ground.Outlines)
            foreach (var point in outline)
                if (ToWorld(point) is var place && IsCut(place, 2) && IsFree(place))
                    AddTuft(place);
        cuts.Clear();
    }

    /// <summary>Below the field, the grass goes on.</summary>
    private bool IsFoot(Vector2 from, Vector2 to) => from.Y == to.Y && from.Y == ground.Points.Min(static point => point.Y);

    private Vector2 ToWorld(Vector2 point)
    {
        var place = Transform.PointToWorld(new Vector3(point, 0));
        return new Vector2(place.X, place.Y);
    }

    private bool IsCut(Vector2 place, float more)
    {
        foreach (var (from, to, distance) in cuts)
        {
            var way = to - from;
            var part = way == Vector2.Zero ? 0 : Math.Clamp(Vector2.Dot(place - from, way) / way.LengthSquared(), 0, 1);
            if (Vector2.Distance(place, from + (way * part)) < distance + more)
                return true;
        }

        return false;
    }

    private bool IsFree(Vector2 place)
    {
        foreach (var tuft in tufts)
            if (Vector2.DistanceSquared(new Vector2(tuft.Transform.Position.X, tuft.Transform.Position.Y), place) < Apart * Apart)
                return false;
        return true;
    }

    private void AddTuft(Vector2 place)
    {
        var tuft = GrassObjectPool.Me.GetObj(template.Name);
        if (tuft == null)
            return;

        tuft.SetParent(Object);
        tuft.Transform.Position = new Vector3(place, 0);
        tuft.Transform.LocalScale = new Vector3(GrassGloabelSetting.GRASS_SCALE * Chance.Range(0.8f, 1), GrassGloabelSetting.GRASS_SCALE * Chance.Range(0.8f, 1), 1);
        tuft.Get<SpriteRenderer>().SortingOrder = Fighter.OrderAt(place.Y);
        tuft.Active = true;
        tufts.Add(tuft);
    }
}
