using Android;
using Engine;

namespace VirtualKeyboardArea;

/// <summary>Measures the keyboard that a system without a real one shows on the screen. All in pixels.</summary>
public static class VirtualKeyboard
{
    private const int NoView = 2;
    private const int NoInput = 4;

    /// <summary>How much of the screen the keyboard covers; 0 if there is none.</summary>
    /// <param name="includeInput">Whether the text field counts that the system shows above it.</param>
    /// <param name="inputDlgFiledName">In which field of the game's view that text field is found.</param>
    /// <param name="screenResolutionFactor">The game's pixels for one of the system.</param>
    public static int GetHeight(out KeyboardInfo keyboardInfo, bool includeInput, string inputDlgFiledName, float screenResolutionFactor)
    {
        keyboardInfo = new KeyboardInfo { error = 1 };
        try
        {
            var activity = JavaObject.CurrentActivity;
            if (FindVisibleHeight(activity) is not { } visible)
            {
                keyboardInfo.error = NoView;
                return 0;
            }

            keyboardInfo.visibleDisplayHeight = visible;
            keyboardInfo.screenHeight = (int)(Screen.Height / screenResolutionFactor);
            keyboardInfo.graphicHeight = keyboardInfo.screenHeight - visible;
            if (includeInput)
                Measure(activity.Get<JavaObject>("player")!.Get<JavaObject>(inputDlgFiledName), ref keyboardInfo);
            return keyboardInfo.graphicHeight + keyboardInfo.decorHeight;
        }
        catch (Exception error)
        {
            Log.Error("VirtualKeyboard.GetHeight: " + error);
            return 0;
        }
    }

    /// <summary>How high the part of the game's view is that nothing covers; null if there is no such view.</summary>
    internal static int? FindVisibleHeight(JavaObject activity)
    {
        if (activity.Get<JavaObject>("player")?.Call<JavaObject>("getView") is not { } view)
            return null;

        var visible = JavaObject.New("android.graphics.Rect");
        view.Call("getWindowVisibleDisplayFrame", visible);
        return visible.Call<int>("height");
    }

    private static void Measure(JavaObject? input, ref KeyboardInfo keyboardInfo)
    {
        if (input?.Call<JavaObject>("getWindow")?.Call<JavaObject>("getDecorView") is { } decor)
            keyboardInfo.decorHeight = decor.Call<int>("getHeight");
        else
            keyboardInfo.error = NoInput;
    }
}

public struct KeyboardInfo
{
    public int screenHeight;

    /// <summary>What the keyboard covers.</summary>
    public int graphicHeight;

    /// <summary>The height of the text field above it.</summary>
    public int decorHeight;

    public int visibleDisplayHeight;

    /// <summary>1 if all went well, 2 if the game has no view, 4 if there is no such text field.</summary>
    public int error;
}
