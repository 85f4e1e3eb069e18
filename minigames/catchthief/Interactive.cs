using Engine;
using ThiefBoard;

namespace CatchThief;

/// <summary>Later levels are played on other grounds.</summary>
public sealed class Interactive : ThiefBoard.Interactive
{
    public Sprite[] Sprite = [];

    protected override void OnStart()
    {
        var ground = LevelController.Instance.CurrentLevelNum switch
        {
            <= 32 => 0,
            <= 48 => 1,
            <= 64 => 2,
            _ => Sprite.Length,
        };
        if (ground < Sprite.Length)
            Get<Image>().Sprite = Sprite[ground];
    }
}
