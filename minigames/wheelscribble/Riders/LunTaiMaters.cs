using Engine;

namespace WheelScribble;

/// <summary>Gives a rider one of a few looks.</summary>
public sealed class LunTaiMaters : Component
{
    /// <summary>Of the skin.</summary>
    public List<Color> Looks = [];

    protected override void OnCreate() => Get<Dyed>().Set("skin", Looks[Chance.Range(0, Looks.Count)]);
}
