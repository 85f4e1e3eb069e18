using Engine;

namespace WheelScribble;

/// <summary>The judge: places the riders at the start, and sets them off.</summary>
public sealed class GameDetermine : Component
{
    public Transform PlayerPlace = null!;
    public Transform RivalPlace = null!;

    /// <summary>The wheels that the rival knows.</summary>
    public TextAsset Tires = null!;

    /// <param name="template">The bicycle that both ride.</param>
    public void Place(SceneObject template, bool hasRival)
    {
        var race = MyGameManager.Instance;
        race.changjcaozuo = Create<TireCreate>(template, PlayerPlace, "Player");
        if (!hasRival)
            return;

        race.aicaozuo = Create<AILogic>(template, RivalPlace, "Rival");
        race.aicaozuo.Learn(Tires.Text);
    }

    private T Create<T>(SceneObject template, Transform place, string name) where T : Rider
    {
        var bicycle = Scene.Create(template, place.Position, place.Rotation, Object);
        bicycle.Name = name;
        var parts = bicycle.Get<RiderParts>();
        return parts.Man<T>();
    }
}
