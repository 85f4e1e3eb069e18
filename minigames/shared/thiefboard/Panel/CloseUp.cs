using System.Numerics;
using Engine;

namespace ThiefBoard;

/// <summary>Stands on what lies on the floor. When the thief is caught, the picture draws near to him.</summary>
public sealed class CloseUp : Component
{
    private const float Duration = 0.9f;
    private const float Centring = 0.3f; // more would show where the ground ends
    private const float Before = 4; // the confetti, before the figures

    /// <summary>1 stays as far as before.</summary>
    public float nearer = 1.35f;

    protected override void OnStart() => GameManager.Instance.successCallBack += Show;

    private void Show()
    {
        var theif = ChessManager.Instance.theif;
        GameManager.Instance.FX_Success.Transform.Position = theif.Transform.Position - new Vector3(0, 0, Before);
        if (nearer == 1)
            return;

        var floor = (UiRect)Transform;
        var seen = theif.NowPoint.Place * new Vector2(1, MathF.Cos(floor.LocalAngles.X * MathF.PI / 180));
        floor.ScaleTo(nearer, Duration).Ease(Ease.InOutQuad);
        floor.MoveAnchorTo(floor.AnchorOffset - (seen * (nearer - 1 + Centring)), Duration).Ease(Ease.InOutQuad);
    }
}
