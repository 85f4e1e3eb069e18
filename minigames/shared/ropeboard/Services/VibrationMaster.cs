using Vesk.MiniGameBase;

namespace RopeBoard;

public sealed class VibrationSettingData : Serializable<VibrationSettingData>
{
    public bool isVibrate = true;
}

/// <summary>The device vibrates only if the player wants it to. His choice is kept.</summary>
public static class VibrationMaster
{
    public static bool isVibrate
    {
        get => VibrationSettingData.instance.isVibrate;
        set
        {
            VibrationSettingData.instance.isVibrate = value;
            VibrationSettingData.instance.Save();
        }
    }

    public static void Vibrate(long milliseconds)
    {
        if (isVibrate)
            MiniVibration.PlayConstant(milliseconds / 1000f, 1, 1);
    }
}
