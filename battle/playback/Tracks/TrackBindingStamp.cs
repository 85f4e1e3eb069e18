namespace War.Battle;

/// <summary>Whom in a skill a track acts on, where its author may choose.</summary>
public enum TrackBindingStamp
{
    Binding_Default = 0,

    /// <summary>The caster.</summary>
    Binding_Src = 1,

    /// <summary>The targets of the track's segment.</summary>
    Binding_Dest = 2,
    Binding_SrcArea = 3,
    Binding_DestArea = 4,
}
