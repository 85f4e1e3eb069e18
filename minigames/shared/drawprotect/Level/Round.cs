using Engine;

namespace DrawProtect;

/// <summary>How far the level has come, for all who take part. Each of them shows its own part under its own name.</summary>
internal sealed class Round
{
    public bool IsDecided;
    public bool IsDrawing;
    public bool IsBlocked;
    public int Walls;
    public float SecondsLeft;
    public bool IsTimeUp;
    public Transform[] Way = [];
    public Transform? End;
    public Animator? Judged;

    /// <summary>From the first wall to the end, the monsters are on their way.</summary>
    public bool IsRunning => Walls > 0 && !IsTimeUp && !IsDecided;

    public static Round Now => Statics<Holder>.Now.Round;

    public static void Begin() => Statics<Holder>.Now.Round = new Round();

    private sealed class Holder
    {
        public Round Round = new();
    }
}
