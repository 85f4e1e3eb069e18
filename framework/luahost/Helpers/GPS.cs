using System.Numerics;
using Engine;

public enum GPS_STATE
{
    NONE = 1,
    READY = 2,
    LOCATING = 3,
    SUC = 4,
    FAIL = 5,
    TIMEOUT = 6,
    NOT_ENABLE_BY_USER = 7,
}

/// <summary>Where the player is, for scripts that ask before its first frame and then look until it has finished.</summary>
public sealed class GPS : Component
{
    [NotStored]
    public GPS_STATE m_state = GPS_STATE.NONE;

    /// <summary>Latitude and longitude.</summary>
    [NotStored]
    public Vector2 m_v2LatLng;

    public void StartGPS() => m_state = GPS_STATE.READY;

    public void StopGPS() => m_state = GPS_STATE.NONE;

    public bool IsFinished() => m_state >= GPS_STATE.SUC;

    public bool IsSuc() => m_state == GPS_STATE.SUC;

    public Vector2 GetLatLng() => m_v2LatLng;

    /// <summary>Desktops don't tell where they are, which is the same as a player who doesn't want to.</summary>
    public IEnumerator<Wait> StartGPSService()
    {
        m_state = GPS_STATE.NOT_ENABLE_BY_USER;
        yield break;
    }

    protected override void OnStart()
    {
        if (m_state != GPS_STATE.READY)
            return;

        m_state = GPS_STATE.LOCATING;
        StartRoutine(StartGPSService());
    }
}
