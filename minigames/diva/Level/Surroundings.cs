using System.Numerics;
using Engine;

namespace Diva;

/// <summary>What floats around the part that is played, and who watches.</summary>
public sealed class Surroundings : Component
{
    private const int LevelsInPlace = 6;

    public List<Place> Places = [];

    /// <summary>Where the watchers stand.</summary>
    public Transform[] Seats = [];

    /// <summary>What they can do.</summary>
    public List<AnimationClip> Movements = [];

    private readonly List<Animation> watchers = [];
    private Place place = null!;
    private SceneObject? garden;
    private int next;

    /// <summary>Every few levels, the islets and the sky are others.</summary>
    public void Dress(int level)
    {
        next = Math.Max(level - 1, 0);
        place = Places[next / LevelsInPlace % Places.Count];
        if (garden != null)
            garden.DestroyNow();
        garden = Scene.Create(place.Garden, Object);
        Camera.Main!.Background = place.Sky;
    }

    /// <summary>At each part, others of the place watch.</summary>
    public void MoveTo(Vector3 part)
    {
        Transform.Position = part;
        foreach (var watcher in watchers)
            watcher.Object.Destroy();
        watchers.Clear();
        foreach (var seat in Seats)
        {
            var watcher = Scene.Create(place.Watchers[next++ % place.Watchers.Count], seat.Object).GetOrAdd<Animation>();
            watcher.Clips = Movements;
            watchers.Add(watcher);
        }
    }

    public void React(string movement)
    {
        foreach (var watcher in watchers)
            watcher.Play(movement);
    }
}

public sealed class Place
{
    public Color Sky;
    public SceneObject Garden = null!;
    public List<SceneObject> Watchers = [];
}
