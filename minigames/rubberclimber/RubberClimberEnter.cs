using Engine;
using TinyStaticData;
using Vesk.MiniGameBase;

namespace RubberClimber;

/// <summary>A rubber frog climbs to the biscuits: the player drags one hand or foot after the other to the next hold, and the body comes after.</summary>
public sealed class RubberClimberEnter : MiniGameEntry<RubberClimberEnter>
{
    private const int Drag = 25141001;
    private const int Extend = 25141002;

    private string prompt1 = "";
    private string prompt2 = "";

    /// <summary>What the guide says at first. The host can write words of its own before it opens the game; "" changes nothing.</summary>
    public string promptStr1
    {
        get => prompt1.Length > 0 ? prompt1 : TinyLang.LangCompleted ? TinyLang.Get(Drag) : "拖动四肢进行移动";
        set => prompt1 = string.IsNullOrEmpty(value) ? prompt1 : value;
    }

    /// <summary>The same where a mechanism has to be held.</summary>
    public string promptStr2
    {
        get => prompt2.Length > 0 ? prompt2 : TinyLang.LangCompleted ? TinyLang.Get(Extend) : "按住机关控制延长手";
        set => prompt2 = string.IsNullOrEmpty(value) ? prompt2 : value;
    }

    public override void Fail()
    {
        if (gameObj != null && GameManager.Instance.gaming)
            GameManager.Instance.GameFailed(); // and comes back
        else
            base.Fail();
    }

    public override void Success()
    {
        if (gameObj != null && GameManager.Instance.gaming)
            GameManager.Instance.GameSucceed(); // and comes back
        else
            base.Success();
    }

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
