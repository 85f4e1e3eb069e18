using Engine;

namespace ThiefBoard;

/// <summary>The thief, a grandma or a box.</summary>
public sealed class AIController : BaseController
{
    /// <summary>The thief's pictures for groups of levels; without any, he keeps his own.</summary>
    public Sprite[] Sprite = [];

    public Image image = null!;

    /// <summary>Lies on a box while the thief can't enter. Others have none.</summary>
    public SceneObject? lid;

    /// <summary>A box has the thief inside, or a grandma shelters him.</summary>
    public bool isTheifHide { get; set; }

    /// <summary>For how many more moves of the thief a box stays shut.</summary>
    public int intervalTime { get; set; }

    internal bool CanHide => !isTheifHide && intervalTime == 0;

    internal void ShowLid()
    {
        if (lid != null)
            lid.Active = !isTheifHide && intervalTime > 0;
    }

    protected override void OnStart()
    {
        var picture = LevelController.Instance.CurrentLevelNum switch
        {
            >= 1 and <= 16 => 2,
            >= 17 and <= 32 => 1,
            >= 33 and <= 48 => 0,
            >= 49 and <= 64 => 3,
            _ => Sprite.Length,
        };
        if (picture < Sprite.Length)
            image.Sprite = Sprite[picture];
    }
}
