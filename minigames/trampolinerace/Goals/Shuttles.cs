using System.Numerics;
using Engine;

namespace TrampolineRace;

/// <summary>What goes to and fro without end. It does so by its own clock, so anybody can know where it will be.</summary>
public interface IShuttle
{
    /// <returns>How far it will have come.</returns>
    Vector3 WayIn(float seconds);
}

/// <summary>Even ways to and fro; one way takes 1.</summary>
internal static class Shuttle
{
    /// <returns>Up from 0 to 1, and back.</returns>
    public static float FromEnd(float ways) => 1 - MathF.Abs((ways % 2) - 1);

    /// <returns>From 0 to 1, and from then on between that and -1.</returns>
    public static float FromMiddle(float ways) => ways < 1 ? ways : 1 - (2 * FromEnd(ways - 1));
}

/// <summary>A cup that slides.</summary>
public sealed class LiftofCup : Component, IShuttle
{
    /// <summary>Seconds a way.</summary>
    public float mTime = 2;

    /// <summary>How far it goes to each side of its middle.</summary>
    public float mDef = 1;

    public Transform Lifting = null!;

    private float clock;

    public Vector3 WayIn(float seconds) => PlaceAt(clock + seconds) - PlaceAt(clock);

    public void OnReSet() => clock = 0;

    protected override void OnUpdate()
    {
        clock += Time.Step;
        Lifting.LocalPosition = PlaceAt(clock);
    }

    private Vector3 PlaceAt(float time) => new(0, 0, mDef * Shuttle.FromMiddle(time / mTime));
}

public enum LiftingState
{
    High,
    Low,
}

/// <summary>A cup on a lift.</summary>
public sealed class Lifting : Component, IShuttle
{
    public Transform moveObj = null!;

    /// <summary>Where it begins.</summary>
    public LiftingState InitState;

    public float Speed = 1;
    public float MaxY = 1.5f;
    public float MinY = 0.2f;

    private float clock;

    public Vector3 WayIn(float seconds) => new(0, HeightAt(clock + seconds) - HeightAt(clock), 0);

    public void OnReSet() => clock = 0;

    protected override void OnUpdate()
    {
        clock += Time.Step;
        moveObj.LocalPosition = moveObj.LocalPosition with { Y = HeightAt(clock) };
    }

    private float HeightAt(float time)
    {
        var part = Shuttle.FromEnd(time * Speed / (MaxY - MinY));
        return float.Lerp(MinY, MaxY, InitState == LiftingState.Low ? part : 1 - part);
    }
}
