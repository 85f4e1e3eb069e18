using System.Numerics;
using Vesk.MiniGameBase;

namespace ThiefBoard;

/// <summary>The player's half of a turn: which police piece is picked, and where it goes.</summary>
public sealed class PoliceManager : SingletonNode<PoliceManager>
{
    public List<PlayerController> polices = [];

    /// <summary>The size of a piece that isn't picked.</summary>
    public Vector3 scale { get; private set; }

    /// <summary>Puts all pieces on their places.</summary>
    public void ChangeSprite(int num)
    {
        foreach (var police in polices)
            police.StandUp();
        scale = polices[0].Transform.LocalScale;
    }

    public void ChangeChoose(PlayerController player)
    {
        Deselect();
        player.Choose(true);
        player.Feel("guard");
    }

    public void ClearAllChoose()
    {
        Deselect();
        foreach (var police in polices)
            police.NowPoint.canMovePointList.Clear();
    }

    /// <summary>Moves the picked piece, if it can go there. Then it is the thief's turn.</summary>
    public void MovePolice(MovePoint point)
    {
        var police = polices.Find(police => police.isChoose && police.NowPoint.canMovePointList.Contains(point));
        if (police == null)
        {
            Refuse(point);
            return;
        }

        if (Guide.Instance != null)
            Guide.Instance.CheckHide();
        ClearAllChoose();
        ChessManager.Instance.CheckLeaveLight(police);
        police.move(point);
        ChessManager.Instance.CheckInLight(police);
        ChessManager.Instance.isPlayerMove = true;
    }

    public bool CheckAllPoliceCanMove()
    {
        var canMove = polices.Exists(static police => !ChessManager.Instance.isInLight(police) && police.NowPoint.IsCanMove());
        ClearAllChoose();
        return canMove;
    }

    /// <summary>Who is picked can't go there, or nobody is picked.</summary>
    private void Refuse(MovePoint point)
    {
        if (ChessManager.Instance.isGameOver)
            return;

        var picked = polices.Find(static police => police.isChoose);
        if (picked != null)
            picked.Refuse();
        else
            Refusal.Show(point.Object);
    }

    private void Deselect()
    {
        foreach (var police in polices)
        {
            if (!police.isChoose)
                continue;

            police.NowPoint.ChangeBKPoint(false);
            police.Choose(false);
            police.Feel("idle");
        }
    }
}
