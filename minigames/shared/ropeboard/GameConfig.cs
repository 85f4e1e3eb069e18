using System.Numerics;

namespace RopeBoard;

/// <summary>Where things stand, by how many there are.</summary>
public static class GameConfig
{
    /// <summary>What the entry and the game tell each other.</summary>
    public enum RopeTangleEnter_MsgCode
    {
        STAGE_NONE = 1,
        STAGE_OPEM,
        STAGE_RESET,
        STAGE_PAUSE,
        STAGE_RESUME,
        STAGE_FAIL,
        STAGE_CLOSE,
        GAME_SUCCESS,
        GAME_FAIL,
        GAME_CLOSE,
    }

    public const int MostPlaces = 5;
    public const int MostRopes = 4;

    public static readonly PosInfo[] PlugPlacePosInfo = [.. Enumerable.Range(1, MostPlaces).Select(static count => PosInfo.Row(count, 0.74f, 0))];

    /// <summary>The upper ends of the ropes, seen from the hanger.</summary>
    public static readonly PosInfo[] RopePosInfo = [.. Enumerable.Range(1, MostRopes).Select(static count => PosInfo.Row(count, 0.4f, 2.11f))];

    public sealed record PosInfo(Vector3[] vector3s)
    {
        internal static PosInfo Row(int count, float gap, float z) =>
            new([.. Enumerable.Range(0, count).Select(i => new Vector3((i - ((count - 1) / 2f)) * gap, 0, z))]);
    }
}
