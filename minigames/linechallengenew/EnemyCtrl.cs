using System.Globalization;
using System.Numerics;
using Engine;

namespace LineChallengeNew;

/// <summary>The enemies at the end of the path, on the object whose children are their figures.</summary>
public sealed class EnemyCtrl : Component
{
    private const string Stay = "xiaoguai_01";
    private const string Cheer = "xiaoguai_02";

    /// <summary>Says how many there are, and counts down in the fight.</summary>
    public Text text = null!;

    public int enemyCount { get; private set; }

    /// <summary>How many are left after the fight.</summary>
    public int enemyFinshCount { get; private set; }

    private int ShownCount
    {
        get;
        set
        {
            field = value;
            text.Content = value.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>Begins the fight.</summary>
    /// <param name="figures">How many come.</param>
    /// <returns>How many wait for them.</returns>
    public int PlayerComing(int figures)
    {
        enemyFinshCount = Math.Max(enemyCount - figures, 0);
        StartRoutine(CountDown());
        return enemyCount;
    }

    public void ShowWinAni()
    {
        foreach (var figure in Object.Children)
            figure.Get<Skeleton>().Play(Cheer);
        foreach (var straggler in Scene.FindAll<Straggler>())
            straggler.Get<Skeleton>(In.Children).Play(Cheer);
    }

    /// <summary>One who wasn't with the others yet will never come.</summary>
    internal void LoseStraggler()
    {
        enemyCount--;
        ShownCount--;
        if (!Tweens.IsRunning(text.Transform))
            text.Transform.PunchScale(new Vector3(0.3f), 0.3f, swings: 1);
    }

    public void AddEnemy(int n)
    {
        for (var i = 0; i < n; i++)
            Scene.Create(Object.Children[0], Object).Transform.LocalPosition = default;
    }

    protected override void OnEnable()
    {
        enemyCount = ShownCount = int.Parse(text.Content, CultureInfo.InvariantCulture);
        foreach (var figure in Object.Children)
            figure.Get<Skeleton>().SortingOrder = OrderAt(figure.Transform.LocalPosition.Y);
    }

    protected override void OnStart()
    {
        foreach (var figure in Object.Children)
        {
            var skeleton = figure.Get<Skeleton>();
            skeleton.Play(Stay);
            skeleton.Time = Chance.Range(0f, 2f); // they don't all blink at once
        }
    }

    /// <summary>Who stands lower is in front.</summary>
    private static int OrderAt(float y) => y switch
    {
        > 80 => 1,
        > 40 => 2,
        > -1 => 3,
        > -20 => 4,
        > -60 => 5,
        _ => 6,
    };

    private IEnumerator<Wait> CountDown()
    {
        while (ShownCount > enemyFinshCount)
        {
            ShownCount--;
            yield return Wait.Seconds(0.02f);
        }
    }
}
