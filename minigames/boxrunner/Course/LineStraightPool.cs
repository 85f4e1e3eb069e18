using System.Globalization;
using System.Numerics;
using Engine;
using Pirell.Pool;

namespace BoxRunner;

/// <summary>A strip of the end: five more gaps, and another tenth for the score.</summary>
public sealed class LineStraight : Pooled_BehaviorUnit
{
    public TextMesh text = null!;
    public Dyed paint = null!;
    public List<CubeHoleNEW> cubeHoleNews = [];
    public List<ConfettiTrigger> confettiTriggers = [];

    /// <summary>The colours of the first strip, and of the eleventh and all after it.</summary>
    public Color first;

    public Color last;

    public int index { get; private set; }

    public void Init(int index)
    {
        this.index = index;
        text.Content = index == 0 ? "1.0x" : ((10 + index) / 10m).ToString("0.#", CultureInfo.InvariantCulture) + "x";
        paint.Set("paint", Color.Lerp(first, last, MathF.Min(1, 0.1f * index)));
        foreach (var gap in cubeHoleNews)
            gap.Reset();
        foreach (var trigger in confettiTriggers)
            trigger.Reset();
    }
}

public sealed class LineStraightPool : ItemPool<LineStraight>
{
    public static LineStraightPool instance => Scene.Get<LineStraightPool>();

    public LineStraight CreateItem(int id, SceneObject target, float x, float y, float z, int idx)
    {
        var strip = Take(id, target, new Vector3(x, y, z));
        strip.Init(idx);
        return strip;
    }
}

/// <summary>Celebrates the runner who passes.</summary>
public sealed class ConfettiTrigger : Component
{
    public List<SceneObject> ConfettiWithSticks = [];

    private bool isFired;

    public void Reset()
    {
        isFired = false;
        foreach (var confetti in ConfettiWithSticks)
            confetti.Active = false;
    }

    /// <param name="strip">Later ones sound higher.</param>
    public void Fire(int strip)
    {
        if (isFired)
            return;

        isFired = true;
        SoundManager.Instance.Play(SoundId.LevelComplete, pitch: 1 + (0.08f * strip));
        foreach (var confetti in ConfettiWithSticks)
            confetti.Active = true;
    }
}

/// <summary>The last step, on which the runner's tower ends.</summary>
public sealed class EndExit : Component
{
    public SceneObject endFx = null!;
    public SceneObject endFx1 = null!;

    /// <summary>Shines as soon as nothing can go wrong any more.</summary>
    public SceneObject boxFx = null!;

    public Dyed bottomMesh = null!;
    public Color bottomColor;

    public static EndExit instance => Scene.Get<EndExit>();

    public void Reset()
    {
        endFx.Active = endFx1.Active = boxFx.Active = false;
        bottomMesh.Set("paint", bottomColor);
    }

    public void ShowBoxFx() => boxFx.Active = true;

    public IEnumerator<Wait> OnEnd()
    {
        bottomMesh.Set("paint", Color.White);
        yield return Wait.Seconds(0.5f);
        endFx.Active = endFx1.Active = true;
        yield return Wait.Seconds(1.5f);
        PlayerControl.instance.OnResult(isSuccess: true);
    }

    public IEnumerator<Wait> OnEndLittle()
    {
        yield return Wait.Seconds(0.01f);
        PlayerControl.instance.OnResult(isSuccess: true);
    }
}
