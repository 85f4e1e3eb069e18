using System.Numerics;
using Bridges;
using Engine;
using Vesk.MiniGameBase;

namespace YvexDrawBridge;

/// <summary>Shows with the kit's hand what to draw: the road, then props until they hold it, then the start button.</summary>
public sealed class DrawPlayerGuid : Component
{
    public List<Vector2> road = [];
    public List<Vector2> support = [];

    private PointingHand hand = null!;
    private (EDrawStep Step, int Bars)? shown;

    private static BarCreatorUIMgr Creator => (BarCreatorUIMgr)BraskGame.GetMgr<Bridges.BarCreatorUIMgr>()!;

    private static Bridges.SpanUIMgr Controls => BraskGame.GetMgr<Bridges.SpanUIMgr>()!;

    protected override void OnStart()
    {
        hand = Controls.Get<PointingHand>(In.AllChildren);
        hand.Object.Active = true;
    }

    protected override void OnUpdate()
    {
        var now = (Step: Creator.eStpe, Bars: BraskGame.GetMgr<SupportsMgr>()!.connections.Count);
        if (now == shown || now.Step is EDrawStep.StartDrawRoad or EDrawStep.StartDrawSupport)
            return;

        shown = now;
        if (now.Step == EDrawStep.End)
            hand.Done();
        else if (now.Step == EDrawStep.Start)
            Show(road);
        else if (FindMissing() is { Count: > 0 } missing)
            Show(missing);
        else
            hand.Show(Controls.StartBtn.Object.GetChild("Edge").Transform);
    }

    protected override void OnDestroy()
    {
        if (hand != null)
            hand.Done();
    }

    /// <summary>The part of the props' line that still has to be drawn.</summary>
    private List<Vector2> FindMissing()
    {
        var (first, last) = (support.FindIndex(static place => !HasProp(place)), support.FindLastIndex(static place => !HasProp(place)));
        if (first < 0)
            return [];

        if (first == last && last < support.Count - 1)
            last++;
        else if (first == last)
            first--;
        return support.GetRange(first, last - first + 1);
    }

    private static bool HasProp(Vector2 place) => BraskGame.GetMgr<GridMgr>()!.allPoints.Values.Any(point =>
        Vector2.Distance(point.posInGrid, place) <= StrokeCutter.AttachInterval && point.connectedSupports.Exists(static bar => bar is Bar { isRoad: false }));

    private void Show(List<Vector2> way) => hand.Show([.. way.Select(place =>
    {
        var mark = Scene.Create("Mark", Object);
        mark.Transform.Position = new Vector3(place, Creator.depth);
        return mark.Transform;
    })]);
}
