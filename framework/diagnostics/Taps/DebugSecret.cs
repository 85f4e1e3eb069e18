using Engine;

namespace War.Base;

/// <summary>A hidden switch: taps on the thirds of the screen, 1 to 3 from the left, each within a second of the one before.</summary>
public class DebugSecret(int[] code)
{
    private float lastTime;
    private int rate;
    private bool matched;

    private static bool IsPressed
    {
        get
        {
            foreach (var touch in Input.AllTouches)
                if (touch.Phase == TouchPhase.Began)
                    return true;
            foreach (var stroke in Input.Keystrokes)
                if (Input.WasPressed(stroke.Key))
                    return true;
            return false;
        }
    }

    /// <summary>Looks at this frame's taps; to be called once in each frame.</summary>
    /// <returns>Whether the sequence is complete, from the frame after its last tap until <see cref="Reset"/>.</returns>
    public bool Check()
    {
        if (rate >= code.Length)
            matched = true;
        else if (IsPressed)
            TakeTap();
        return matched;
    }

    public void Reset()
    {
        matched = false;
        rate = 0;
    }

    public bool IsChecked() => matched;

    private void TakeTap()
    {
        var wait = Time.RealNow - lastTime;
        if (rate > 0 && wait >= 1)
        {
            if (wait > 1)
                rate = 0;
            return;
        }

        var region = (int)(Input.Pointer.X * 3 / Screen.Width) + 1;
        if (region != code[rate])
            return;

        rate++;
        lastTime = Time.RealNow;
    }
}
