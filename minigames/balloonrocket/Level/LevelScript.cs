using Engine;
using Vesk.MiniGameBase;

namespace BalloonRocket;

/// <summary>A tool that the hand ties to something; without one, it taps the thing, or a tool that is tied.</summary>
public sealed class HelpStep
{
    public ToolType Tool;

    /// <summary>The kind of the tool that it taps.</summary>
    public ToolType Bursts;

    /// <summary>To whom, if to no thing.</summary>
    public int Man;
    public Transform? Thing;
}

/// <summary>Puts the men of a level onto their places.</summary>
public sealed class LevelScript : OneInLevel<LevelScript>
{
    private const string Template = "casualgame/balloonrocket/template/levelcomponents/{0}.template";

    /// <summary>The colour of the cupboard's back.</summary>
    public Color Paper = new(0.75f, 0.89f, 0.97f);

    /// <summary>Which template the men have.</summary>
    public string mPlayerName = "Player";

    public Transform? point;
    public Transform? point2;
    public Transform? point3;

    /// <summary>What the hand does for those who are stuck, in this order.</summary>
    public List<HelpStep> Help = [];

    public List<PlayerScript> Men { get; } = [];

    protected override void OnStart() => LoadMgr.Instance.LoadAsset(string.Format(Template, mPlayerName.ToLowerInvariant()), asset =>
    {
        if (asset is not SceneObject template)
        {
            BalloonRocketEnter.Instance.Fail();
            return;
        }

        foreach (var place in (ReadOnlySpan<Transform?>)[point, point2, point3])
            if (place != null)
            {
                var man = Scene.Create(template, Object);
                man.Transform.Position = place.Position;
                Men.Add(man.Get<PlayerScript>());
            }

        GuideManager.Instance.Begin(BalloonRocketEnter.Instance.levelId);
    });
}
