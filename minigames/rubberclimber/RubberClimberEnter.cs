using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>A rubber frog climbs to the biscuits: the player drags one hand or foot after the other to the next hold, and the body comes after.</summary>
public sealed class RubberClimberEnter : MiniGameEntry<RubberClimberEnter>
{
    private readonly HostWords drag = new("拖动四肢进行移动", 25141001);
    private readonly HostWords extend = new("按住机关控制延长手", 25141002);

    /// <summary>What the guide says at first.</summary>
    public string promptStr1 { get => drag.Text; set => drag.Text = value; }

    /// <summary>The same where a mechanism has to be held.</summary>
    public string promptStr2 { get => extend.Text; set => extend.Text = value; }

    protected override IEnumerator<Wait> Build(int level)
    {
        var template = Load<SceneObject>($"casualgame/rubberclimber/template/levelcomponents/level{level}.template");
        var texts = Load<TextAsset>(TinyLang.GetAbPath("rubberclimber"));
        yield return template;
        yield return texts;

        ReadTexts(texts);
        Layers.Collisions3D[LayerManager.HeadAndBody, LayerManager.Limb] = false;
        Layers.Collisions3D[LayerManager.Limb, LayerManager.Limb] = false;
        CreateRoot(template.Asset);
    }

    protected override void OnDecided(bool won) => GameManager.Instance.End(won);
}

/// <summary>The layers that tell the parts of the game apart.</summary>
public static class LayerManager
{
    public const int HeadAndBody = 12;

    /// <summary>Hands, feet and their reach.</summary>
    public const int Limb = 13;

    /// <summary>What they can cling to.</summary>
    public const int Boundary = 14;

    /// <summary>What they can carry.</summary>
    public const int Prop = 15;
}

public static class TagManager
{
    public const string Head = "tag2";
    public const string BreakWood = "tag3";
    public const string Gun = "tag4";
    public const string Enemy = "tag6";
    public const string Bubble = "tag7";
    public const string Key = "tag8";
    public const string Zhuanzi = "tag9";
    public const string MoveWood = "tag10";
}
