using Engine;

namespace LineChallengeNew;

/// <summary>Shows the level's number, which it reads off the level object two steps above: "le12(Clone)" is "Level 12".</summary>
public sealed class TitleMng : Component
{
    public Text titleText = null!;

    protected override void OnEnable() => titleText.Content = "Level " + Object.Parent!.Parent!.Name[2..].Split('(')[0];
}
