using Engine;

namespace WheelScribble;

/// <summary>Gives the rival his looks, which change with the level.</summary>
public sealed class LunTaiMaters : Component
{
    /// <summary>Of the skin.</summary>
    public List<Color> Looks = [];

    /// <summary>What he wears: the levels go through both lists, whose lengths have no common divisor.</summary>
    public List<AnimationClip> Hats = [];
    public List<AnimationClip> Faces = [];

    protected override void OnCreate()
    {
        var level = MyGameManager.Instance.leveNum;
        Faces[level % Faces.Count].Sample(Object, 0);
        Hats[level % Hats.Count].Sample(Object, 0);
        Get<Dyed>().Set("skin", Looks[Chance.Range(0, Looks.Count)]);
    }
}
