using System.Numerics;
using Bridges;
using Engine;
using Vesk.MiniGameBase;

namespace YvexDrawBridge;

/// <summary>Shows with the kit's hand what to draw: the road, then a prop, then the start button.</summary>
public sealed class DrawPlayerGuid : Component
{
    public List<Vector2> road = [];
    public List<Vector2> support = [];

    private PointingHand hand = null!;
    private EDrawStep? shown;

    private static BarCreatorUIMgr Creator => (BarCreatorUIMgr)BraskGame.GetMgr<Bridges.BarCreatorUIMgr>()!;

    private static Bridges.SpanUIMgr Controls => BraskGame.GetMgr<Bridges.SpanUIMgr>()!;

    protected override void OnStart()
    {
        hand = Controls.Get<PointingHand>(In.AllChildren);
        hand.Object.Active = true;
    }

    protected override void OnUpdate()
    {
        var isDrawing = BraskGame.GetMgr<Bridges.ProgressMgr>()!.curState == "drawing";
        var step = isDrawing ? Creator.eStpe : EDrawStep.End;
        if (step == shown || step is EDrawStep.StartDrawRoad or EDrawStep.StartDrawSupport)
            return;

        shown = step;
        if (step == EDrawStep.Start)
            Show(road);
        else if (step == EDrawStep.EndDrawRoad && support.Count > 0)
            Show(support);
        else if (isDrawing)
            hand.Show(Controls.StartBtn.Object.GetChild("Edge").Transform);
        else
            hand.Done();
    }

    protected override void OnDestroy()
    {
        if (hand != null)
            hand.Done();
    }

    private void Show(List<Vector2> way) => hand.Show([.. way.Select(place =>
    {
        var mark = Scene.Create("Mark", Object);
        mark.Transform.Position = new Vector3(place, Creator.depth);
        return mark.Transform;
    })]);
}
