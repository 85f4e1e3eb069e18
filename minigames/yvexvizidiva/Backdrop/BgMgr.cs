using System.Numerics;
using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>Where some of the levels are: pictures for the layers of the background, and for the ground.</summary>
public sealed class Place
{
    public Sprite Sky = null!;
    public Sprite Middle = null!;
    public Sprite Water = null!;
    public Sprite Earth = null!;
}

/// <summary>The background, which comes closer with the camera.</summary>
public sealed class BgMgr : BraskSceneSingleton<BraskGame, BgMgr>
{
    private const float Near = 1.1f;
    private const float ZoomTime = 1;
    private const int Levels = 3; // in one place

    [NotStored]
    public Vector3 initScaler;

    /// <summary>The levels go through them in turn, some in each.</summary>
    public List<Place> Places = [];

    public SpriteRenderer Sky = null!;
    public SpriteRenderer Middle = null!;
    public SpriteRenderer Water = null!;

    private Tween? _tween;

    public void BgAnim()
    {
        Transform.LocalScale = initScaler * Near / CameraMgr.Wideness;
        ScaleTo(initScaler / CameraMgr.Wideness);
    }

    public void BgAnim2() => ScaleTo(initScaler * Near / CameraMgr.Wideness);

    /// <summary>Goes where a level is, whose blocks are there.</summary>
    internal void Show(int level, IEnumerable<Wall> walls)
    {
        var place = Places[(level - 1) / Levels % Places.Count];
        (Sky.Sprite, Middle.Sprite, Water.Sprite) = (place.Sky, place.Middle, place.Water);
        foreach (var wall in walls)
            wall.Get<SpriteRenderer>().Sprite = place.Earth;
    }

    protected override void OnStart() => initScaler = Transform.LocalScale;

    private void ScaleTo(Vector3 scale)
    {
        _tween?.Kill();
        _tween = Transform.ScaleTo(scale, ZoomTime);
    }
}
