using Engine;

namespace WheelScribble;

/// <summary>Three, two, one: the first wheels start the race.</summary>
public sealed class CountDown : Component
{
    public Text textTimer = null!;

    /// <summary>Seconds left.</summary>
    public int fSecond { get; private set; } = 3;

    public bool CountOver { get; private set; }

    private bool hasBegun;

    public void Begin()
    {
        if (hasBegun)
            return;

        hasBegun = true;
        StartRoutine(Count());
    }

    private IEnumerator<Wait> Count()
    {
        var race = MyGameManager.Instance;
        race.changjcaozuo.FaDong();
        textTimer.Object.Active = true;
        for (fSecond = 3; fSecond > 0; fSecond--)
        {
            if (fSecond == 2 && race.aicaozuo != null)
                race.aicaozuo.FirstWheels();
            textTimer.Content = fSecond.ToString();
            textTimer.Transform.LocalScale = new(1.6f);
            textTimer.Transform.ScaleTo(1, 0.3f).Ease(Ease.OutBack);
            SoundManager.Ins.PlaySoundByType(SoundType.Count);
            yield return Wait.Seconds(1);
        }

        textTimer.Object.Active = false;
        SoundManager.Ins.PlaySoundByType(SoundType.CountOver);
        CountOver = true;
        race.StarGame();
    }
}
