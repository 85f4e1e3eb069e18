using System.Numerics;
using Engine;

namespace Diva;

/// <summary>What floats around the part that is played, and who watches.</summary>
public sealed class Surroundings : Component
{
    private const int LevelsInPlace = 6;

    public List<Place> Places = [];

    private SceneObject? garden;

    /// <summary>Every few levels, the islets and the sky are others.</summary>
    public void Dress(int level)
    {
        var place = Places[Math.Max(level - 1, 0) / LevelsInPlace % Places.Count];
        if (garden != null)
            garden.DestroyNow();
        garden = Scene.Create(place.Garden, Object);
        Camera.Main!.Background = place.Sky;
    }

    public void MoveTo(Vector3 part)
    {
        Transform.Position = part;
        React("idle");
    }

    public void React(string movement)
    {
        foreach (var watcher in FindAll<Animation>(In.AllChildren))
            watcher.Play(movement);
    }
}

public sealed class Place
{
    public Color Sky;
    public SceneObject Garden = null!;
}
