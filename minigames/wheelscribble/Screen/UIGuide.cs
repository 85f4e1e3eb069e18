using System.Numerics;
using Engine;
using Races;
using Vesk.MiniGameBase;

namespace WheelScribble;

/// <summary>A hand that draws on the slate: a ring before the first two races, and what suits the land for those who are stuck.</summary>
public sealed class UIGuide : Component
{
    private const int LastLevel = 2;
    private const int FirstHint = 310180;
    private const float Patience = 3;
    private const float PatienceInRace = 5.4f; // longer than the highest lift is away

    private readonly List<Transform> places = [];
    private bool isShown;
    private float waited; // for the first wheels

    /// <summary>The ring, in units of the slate.</summary>
    public List<Vector2> LinePoints = [];

    /// <summary>Paddles, wings and claws.</summary>
    public List<Vector2> Zigzag = [];

    public PointingHand hand = null!;
    public DrawnStroke line = null!;
    public TinyLocalizationText hint = null!;

    public void Stop()
    {
        hint.Get<Text>().FadeAlpha(0, 1);
        if (!isShown)
            return;

        isShown = false;
        hand.Done();
        line.Clear();
    }

    protected override void OnCreate()
    {
        var level = MyGameManager.Instance.leveNum;
        hint.id = FirstHint + Math.Min(level, LastLevel) - 1;
        hint.Object.Active = level <= LastLevel;
        hand.Object.Active = false;
    }

    protected override void OnStart()
    {
        if (MyGameManager.Instance.leveNum <= LastLevel)
            Show(LinePoints);
    }

    protected override void OnUpdate()
    {
        var player = MyGameManager.Instance.changjcaozuo;
        if (player.reachend)
        {
            Stop();
            return;
        }

        waited += player.startmove ? 0 : Time.Step;
        var isStuck = player.startmove ? player.IsRacing && player.Stood > PatienceInRace : waited > Patience;
        if (isShown && player.IsRacing && player.Stood < 1 && !hand.IsPressing) // it draws to the end
            Stop();
        if (!isShown && isStuck)
            Show(player.Land is Land.Ground or Land.Magma ? LinePoints : Zigzag);
    }

    private void Show(List<Vector2> way)
    {
        isShown = true;
        line.Clear();
        for (var i = 0; i < way.Count; i++)
        {
            if (i == places.Count)
                places.Add(Scene.Create("Place", Object).Add<UiRect>());
            places[i].LocalPosition = new Vector3(way[i], 0);
            line.Add(way[i]);
        }

        hand.Object.Active = true;
        hand.Show([.. places.Take(way.Count)]);
    }
}
