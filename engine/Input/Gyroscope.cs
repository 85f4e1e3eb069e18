using System.Numerics;
using SDL;
using static SDL.SDL3;

namespace Engine;

/// <summary>Tells how the device turns, where it can feel that: tablets can, most desktops can't.</summary>
public static unsafe class Gyroscope
{
    private static SDL_Sensor* sensor;

    /// <summary>Switched off until somebody needs it.</summary>
    public static bool Enabled
    {
        get;
        set
        {
            if (field == value)
                return;

            field = value;
            if (value)
                Open();
            else
                Close();
        }
    }

    /// <summary>In radians a second about each axis of the screen; zero if nothing can feel it.</summary>
    public static Vector3 RotationRate
    {
        get
        {
            var rate = Vector3.Zero;
            if (sensor == null)
                return rate;

            SDL_UpdateSensors();
            return SDL_GetSensorData(sensor, &rate.X, 3) ? rate : Vector3.Zero;
        }
    }

    private static void Open()
    {
        Game.Ended += SwitchOff;
        if (!SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_SENSOR))
            return;

        using var found = SDL_GetSensors();
        for (var i = 0; found != null && i < found.Count && sensor == null; i++)
            if (SDL_GetSensorTypeForID(found[i]) == SDL_SensorType.SDL_SENSOR_GYRO)
                sensor = SDL_OpenSensor(found[i]);
        if (sensor == null)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_SENSOR);
    }

    private static void Close()
    {
        Game.Ended -= SwitchOff;
        if (sensor == null)
            return;

        SDL_CloseSensor(sensor);
        sensor = null;
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_SENSOR);
    }

    private static void SwitchOff() => Enabled = false;
}
