using System.Globalization;
using Engine;

namespace ElasticRings;

/// <summary>What the game says and offers in the header.</summary>
public sealed class MainPanel : BaseManager<MainPanel>
{
    public Button replayBtn = null!;
    public Text levelTitle = null!;

    public void RefreshLevelTitleNum(int levelId) => levelTitle.Content = "Level " + levelId.ToString(CultureInfo.InvariantCulture);

    protected override void OnStart() => replayBtn.Clicked.Add(Get<ElasticRingsLevelEnter>(In.Parents).OnReset);
}
