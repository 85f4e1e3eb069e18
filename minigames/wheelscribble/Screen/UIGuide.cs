using System.Numerics;
using Engine;
using Races;
using Vesk.MiniGameBase;

namespace WheelScribble;

/// <summary>A hand that draws a ring on the slate, in the first two levels.</summary>
public sealed class UIGuide : Component
{
    private const int LastLevel = 2;
    private const int FirstHint = 310180;

    /// <summary>The ring, in units of the slate.</summary>
    public List<Vector2> LinePoints = [];

    public PointingHand hand = null!;
    public DrawnStroke line = null!;
    public TinyLocalizationText hint = null!;

    public void Stop()
    {
        hand.Done();
        hint.Get<Text>().FadeTo(0, 1);
        line.FadeTo(0, 1).OnComplete(() => Object.Active = false);
    }

    protected override void OnCreate()
    {
        var level = MyGameManager.Instance.leveNum;
        if (level > LastLevel)
        {
            Object.Active = false;
            return;
        }

        hint.id = FirstHint + level - 1;
        var way = new Transform[LinePoints.Count];
        for (var i = 0; i < way.Length; i++)
        {
            var place = Scene.Create("Place", Object).Add<UiRect>();
            place.LocalPosition = new Vector3(LinePoints[i], 0);
            way[i] = place;
            line.Add(LinePoints[i]);
        }

        hand.Show(way);
    }
}
