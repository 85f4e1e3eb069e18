using System.Globalization;
using Engine;
using Races;

namespace WheelScribble;

/// <summary>How far both have come, between the number of this level and that of the next.</summary>
public sealed class UIDistance : Component
{
    private float maxDistance = 1;
    private float playerDistance;
    private float? aiDistance;

    public RaceBar slider = null!;
    public Text CurLevel = null!;
    public Text NextLevel = null!;

    public void SetSliderPlayerPos(float maxDistance, float playerDistance)
    {
        (this.maxDistance, this.playerDistance) = (maxDistance, playerDistance);
        Show();
    }

    public void SetSliderAIPos(float aiDistance)
    {
        this.aiDistance = aiDistance;
        Show();
    }

    /// <summary>The player has arrived.</summary>
    public void ReachEnd() => Object.Active = false;

    protected override void OnCreate() => MyGameManager.Instance.uidis = this;

    protected override void OnStart()
    {
        var level = MyGameManager.Instance.leveNum;
        CurLevel.Content = level.ToString(CultureInfo.InvariantCulture);
        NextLevel.Content = level < LevelData.dataList.Count ? (level + 1).ToString(CultureInfo.InvariantCulture) : "";
    }

    private void Show() => slider.Show(playerDistance / maxDistance, aiDistance / maxDistance);
}
