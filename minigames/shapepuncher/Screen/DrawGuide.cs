using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ShapePuncher;

/// <summary>A hand draws what is new in a level, until the player has drawn it too.</summary>
public sealed class DrawGuide : Component
{
    private const float Size = 120;

    public PointingHand Hand = null!;
    public Image Sign = null!;
    public Sprite CircleSign = null!;
    public Sprite TriangleSign = null!;
    public List<UiRect> Places = [];

    private DrawType asked;

    protected override void OnStart()
    {
        PlayerMgr.Instance.Drawn += Answer;
        var level = ShapePuncherEnter.Instance.levelId;
        asked = level switch { 3 => DrawType.Circle, 5 => DrawType.Triangle, 7 => DrawType.TriangleDown, _ => DrawType.None };
        if (level == 1)
            Lead([SeenAt(PlayerMgr.Instance.ItemView.Body), SeenAt(EnemyMgr.Instance.EnemyItemViewList[0].Body)]);
        if (asked == DrawType.None)
            return;

        var corners = asked == DrawType.Circle ? Places.Count : 4;
        var start = asked == DrawType.TriangleDown ? -MathF.PI / 2 : MathF.PI / 2;
        Lead([.. Enumerable.Range(0, corners).Select(i => CenterOfSign + (Size * new Vector2(MathF.Cos(start + (MathF.Tau * i / (corners - 1))), MathF.Sin(start + (MathF.Tau * i / (corners - 1))))))]);
        Sign.Object.Active = true;
        Sign.Sprite = asked == DrawType.Circle ? CircleSign : TriangleSign;
        Sign.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, asked == DrawType.TriangleDown ? MathF.PI : 0);
    }

    protected override void OnUpdate()
    {
        if (BattleMgr.Instance.state == BattleState.GameOver) // it can end by other blows, too
            PutAway();
    }

    private Vector2 CenterOfSign => ((UiRect)Sign.Transform).AnchorOffset;

    private void Lead(Vector2[] way)
    {
        for (var i = 0; i < way.Length; i++)
            Places[i].AnchorOffset = way[i];
        Hand.Show([.. Places.Take(way.Length)]);
    }

    private void Answer(DrawType drawn)
    {
        if (drawn == asked)
            PutAway();
    }

    private void PutAway()
    {
        Hand.Done();
        Sign.Object.Active = false;
    }

    private Vector2 SeenAt(Vector3 place) => Camera.Main!.WorldToCanvas(place, (UiRect)Transform) ?? default;
}
