namespace War.Battle;

/// <summary>How an actor is introduced.</summary>
public sealed class BattleBubbleData
{
    /// <summary>Whether the rest has been filled in.</summary>
    public bool valid;
    public string? heroName;
    public int starLv;
    public string? info1;
    public string? info2;
    public string? words;

    /// <summary>The number of the actor's camp, from 1.</summary>
    public int campID;
}
