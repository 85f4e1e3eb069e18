using Engine;

namespace ThiefBoard;

/// <summary>The scenery, on the ground of the board. A tap on the car makes it honk.</summary>
public abstract class Interactive : Component
{
    protected const int Horn = 6;

    public Image imgCar = null!;

    private bool canCarClick = true;

    public void CarClick()
    {
        if (!canCarClick)
            return;

        canCarClick = false;
        MusicManager.Instance.PlayMusic(Horn);
        imgCar.Transform.ScaleTo(0.8f, 0.2f).Loops(2, Loop.BackAndForth).OnComplete(() => canCarClick = true);
    }
}
