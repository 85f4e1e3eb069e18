/*
 * Shows the pets on a wheel and the values of the chosen one on a chart. The wheel turns by
 * itself; after that, OnLateUpdate reads the places and the index from it and sets size, order,
 * name and chart.
 */
using Engine;
using War.Base;
using War.Script;

namespace Showcase.SceneKit;

public sealed class Pet
{
    public string Name = "";
    public float[] Values = [];
}

/// <summary>Whoever is in front of the wheel is the largest, and the chart shows what it is good at.</summary>
public sealed class PetChoice : Component
{
    /// <summary>
    /// In the order of the wheel, whose index is used here.
    /// </summary>
    public List<Pet> Pets = [];
    public CircleGroup Wheel = null!;
    public Radar Chart = null!;
    public Text Name = null!;

    private const float Middle = 1.1f; // of the wheel
    private const float Height = 1.08f;

    private float[] shown = [];
    private float[] velocities = [];

    protected override void OnStart()
    {
        // The first pet sets the number of values; the others need at least as many. The chart
        // grows from zero.
        shown = new float[Pets[0].Values.Length];
        velocities = new float[shown.Length];
        StartRoutine(PlayMusic());
    }

    protected override void OnLateUpdate()
    {
        foreach (var pet in Wheel.objectList)
        {
            // A height of 0.02 gives 1 and 2.18 gives -1, so sizes go from 1.5 down to 0.8 and
            // orders from 300 to 100.
            var nearness = (Middle - pet.Transform.Position.Y) / Height; // from -1 to 1
            pet.Transform.LocalScale = new(1.15f + (0.35f * nearness));
            pet.Get<SortingGroup>().SortingOrder = (int)(nearness * 100) + 200;
        }

        var chosen = Pets[Wheel.GetCurIndex()];
        Name.Content = chosen.Name;
        for (var i = 0; i < shown.Length; i++)
            shown[i] = Smooth.Step(shown[i], chosen.Values[i], ref velocities[i], 0.15f, Time.Step);
        Chart.EasyRadar(shown);
    }

    private static IEnumerator<Wait> PlayMusic()
    {
        yield return Wait.Until(static () => AssetLoader.IsReady);
        MusicController.SetBackgroundMusic(2, auto: true, loop: true, null);
    }
}
