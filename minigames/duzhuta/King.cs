using System.Numerics;
using Engine;
using ThiefBoard;

namespace DuZhuTa;

/// <summary>He waits for his crown. It jumps back to him when the thief is caught.</summary>
public sealed class King : Component
{
    private const string Hat = "Doll/all/hips/body/head/hat"; // of the thief
    private const float Wait = 0.2f;
    private const float Duration = 0.7f;
    private const float Height = 2.5f;
    private const int Coin = 4;

    /// <summary>Where he wears it.</summary>
    public Transform head = null!;

    protected override void OnStart() => ThiefBoard.GameManager.Instance.successCallBack += () => Tweens.CallLater(Wait, TakeCrown).For(this);

    private void TakeCrown()
    {
        var crown = ChessManager.Instance.theif.Object.GetChild(Hat);
        crown.SetParent(head.Object);

        var flying = crown.Transform;
        var (place, turn, size) = (flying.LocalPosition, flying.LocalRotation, flying.LocalScale);
        Tweens.Number(0, 1, Duration, Fly).For(this).Ease(Ease.InOutSine).OnComplete(Wear);

        void Fly(float part)
        {
            flying.LocalPosition = Vector3.Lerp(place, Vector3.Zero, part) + new Vector3(0, Height * MathF.Sin(part * MathF.PI), 0);
            flying.LocalRotation = Quaternion.Slerp(turn, Quaternion.Identity, part);
            flying.LocalScale = Vector3.Lerp(size, Vector3.One, part);
        }
    }

    private void Wear()
    {
        ThiefBoard.MusicManager.Instance.PlayMusic(Coin);
        Get<Animation>().Play("cheer");
    }
}
