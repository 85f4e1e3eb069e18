using Engine;

namespace WexoShadowTrick;

/// <summary>The stage, on which each level puts its toy.</summary>
public sealed class LevelEnter : Component
{
    private const int LevelsPerBackground = 2;

    public TextAsset textAsset = null!;
    public SceneObject levelNode = null!;

    /// <summary>Where shadows fall.</summary>
    public Transform blackNode = null!;

    /// <summary>The cloths; one serves two levels.</summary>
    public List<SceneObject> backGrounds = [];

    /// <summary>What there is to see of the lamp.</summary>
    public List<SceneObject> lights = [];

    /// <summary>Bursts when the shadow is right.</summary>
    public SceneObject winpar = null!;

    /// <summary>How far the toy still has to be turned.</summary>
    public Text angleText = null!;

    // What the first levels explain: to turn sideways (hand, tipText), the button (hand2, circle, tipText3), to turn up and
    // down (hand3, tipImage, tipText4); tipText2 says a word about the game.
    public SceneObject hand = null!;
    public SceneObject hand2 = null!;
    public SceneObject hand3 = null!;
    public SceneObject circle = null!;
    public SceneObject tipImage = null!;
    public Text tipText = null!;
    public Text tipText2 = null!;
    public Text tipText3 = null!;
    public Text tipText4 = null!;

    private int num;

    /// <summary>The number of the background, from 0.</summary>
    public int GetNum() => num;

    public void SetLightActive(bool on)
    {
        foreach (var light in lights)
            light.Active = on;
    }

    internal void Init(int levelId, SceneObject level)
    {
        WexoShadowTrickEnter.Instance.InitLevel(textAsset.Text);
        num = (levelId - 1) / LevelsPerBackground % backGrounds.Count;
        for (var i = 0; i < backGrounds.Count; i++)
            backGrounds[i].Active = i == num;
        Scene.Create(level, levelNode);
    }
}
