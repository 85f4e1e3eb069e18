using Engine;

namespace War.Battle;

public partial class BattleEvent
{
    public delegate void RoundActionBindHandler(Director director, Timeline timeline, EpisodeAction e);

    /// <summary>Binds the tracks of a skill's timeline, before it plays.</summary>
    public static RoundActionBindHandler? OnRoundActionBind { get => Now.OnRoundActionBind; set => Now.OnRoundActionBind = value; }

    private sealed partial class State
    {
        public RoundActionBindHandler? OnRoundActionBind;
    }
}
