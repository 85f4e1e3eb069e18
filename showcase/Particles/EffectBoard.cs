/*
 * Creates a fresh copy of every effect in a grid each time the interval has passed, filling rows
 * from left to right and downwards.
 */
using System.Numerics;
using Engine;

namespace Showcase.Particles;

/// <summary>Shows effects side by side, again and again.</summary>
public sealed class EffectBoard : Component
{
    public List<SceneObject> Effects = [];
    public int Columns = 3;
    public Vector2 Cell = new(2.3f, 2.8f);
    public float Interval = 1.5f;

    protected override void OnStart() => CallRepeatedly(nameof(PlayAll), 0, Interval);

    private void PlayAll()
    {
        for (var i = 0; i < Effects.Count; i++)
        {
            var place = new Vector2(i % Columns, -(i / Columns)) * Cell;
            var made = Scene.Create(Effects[i], Object);
            made.Transform.LocalPosition = new Vector3(place, 0);
            // Gone when the next round is due, so that copies don't pile up.
            made.Destroy(Interval);
        }
    }
}
