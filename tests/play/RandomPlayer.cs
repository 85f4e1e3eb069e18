using System.Numerics;
using Engine;

namespace MiniGames.Tests;

/// <summary>Plays like somebody who understands nothing: taps, drags and draws anywhere, and rather at what can be touched.</summary>
internal sealed class RandomPlayer(int seed)
{
    private readonly Random chance = new(seed);

    /// <returns>Whether the level was won; null if it wasn't decided in time.</returns>
    public bool? Play(PlayedLevel level, float seconds)
    {
        for (var end = Time.Now + seconds; level.Won == null && Time.Now < end; level.Run(0.1f + (0.5f * chance.NextSingle())))
            Touch(level);
        return level.Won;
    }

    public void Touch(PlayedLevel level)
    {
        if (chance.Next(2) == 0)
            level.Tap(PickPoint());
        else
            level.Draw([.. Enumerable.Range(0, 2 + chance.Next(3)).Select(_ => PickPoint())]);
    }

    public Vector2 PickPoint()
    {
        var targets = chance.Next(2) == 0 ? FindTargets() : [];
        return targets.Count > 0
            ? targets[chance.Next(targets.Count)]
            : new Vector2(Screen.Width * chance.NextSingle(), (Screen.Height - 150) * chance.NextSingle());
    }

    private static List<Vector2> FindTargets()
    {
        var camera = Camera.Main;
        var points = new List<Vector2>();
        foreach (var component in Scene.FindAll<Component>())
        {
            var place = component switch
            {
                IPointerDown or IPointerClick or IDrag when component.Transform is UiRect rect => PointOf(rect),
                Collider2D or Collider3D when camera != null => camera.WorldToScreen(component.Transform.Position),
                _ => new Vector3(-1),
            };
            if (place.X >= 0 && place.X < Screen.Width && place.Y >= 0 && place.Y < Screen.Height - 150)
                points.Add(new Vector2(place.X, place.Y));
        }

        return points;
    }

    private static Vector3 PointOf(UiRect rect)
    {
        var point = rect.PointToWorld(new Vector3(rect.Rect.Center, 0));
        var canvas = rect.Object.Find<Canvas>(In.Parents);
        var camera = canvas != null ? canvas.EventCamera : null;
        return camera != null ? camera.WorldToScreen(point) : point;
    }
}
