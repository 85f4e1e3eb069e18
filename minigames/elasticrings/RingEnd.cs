namespace ElasticRings;

public enum E_HeadOrEnd
{
    Head,
    End,
}

/// <summary>One of the two ends of a band. Pulls are hundredths of the longest one.</summary>
public sealed class RingEnd(Ring ring, E_HeadOrEnd kind)
{
    public E_HeadOrEnd Kind => kind;

    /// <summary>The way out, along the band's x axis.</summary>
    public int Outwards => kind == E_HeadOrEnd.Head ? 1 : -1;

    public DragBox Handle { get; internal set; } = null!;

    public Pedestal Pedestal { get; internal set; } = null!;

    /// <summary>The band that it leans on.</summary>
    public Ring? Stopper { get; internal set; }

    /// <summary>How far it is pulled in when its mole holds it.</summary>
    public float RestPull { get; } = ring.FirstPullOf(kind);

    /// <summary>It runs in.</summary>
    internal bool IsReleased { get; set; }

    /// <summary>How far it is pulled in when it has run as far as it can.</summary>
    public float StopPull { get; internal set; }

    /// <summary>How far it is pulled in now.</summary>
    public float Pull
    {
        get;
        internal set
        {
            field = value;
            ring.ShowPull(this);
            PlaceHandle();
        }
    } = ring.FirstPullOf(kind);

    public bool IsAtRest => Pull <= RestPull;

    /// <summary>Along the band's x axis.</summary>
    internal float X => Outwards * ((RingMesh.RingMaxLength / 2) - (Pull * RingMesh.Ratio));

    internal void PlaceHandle() => Handle.PlaceAt(X);
}
