using System.Numerics;
using Engine;

namespace DrawProtectA;

/// <summary>Whoever draws into something has to come back to where the line ends. Walls that go across monsters are light.</summary>
public sealed class DrawLines : DrawProtect.DrawLines
{
    private const float Back = 40; // pixels of a picture 720 wide
    private const float AtMonster = 0.05f;
    private const float RingSize = 0.3f;

    public Transform monsterParent = null!;

    /// <summary>Lies around the end of a line that something is in the way of: there, it goes on.</summary>
    public Transform Ring = null!;

    private Vector2 MovePos; // on the screen, where the line ended when it was blocked
    private float blinked;
    private int checkCount;

    protected override float Mass => checkCount switch
    {
        <= 5 => 5,
        <= 15 => 1,
        _ => 0.5f,
    };

    protected override bool IsContinuous => true;

    protected override void Draw()
    {
        if (CantDraw)
        {
            Blink();
            if (CanGoOn && IsBack() && FindUnderFinger(mask) is { } back && IsFree(back))
            {
                GoOn();
                ShowRing(false);
            }

            return;
        }

        if (!isdown || FindUnderFinger(mask) is not { } place || TryDrawTo(place))
            return;

        var end = m_maincamera.WorldToScreen(lastPos);
        (MovePos, blinked) = (new Vector2(end.X, end.Y), 0);
        Block(place);
        ShowRing(true);
    }

    protected override void OnPiece(Vector3 place)
    {
        foreach (var monster in monsterParent.Object.Children)
            if (MathF.Abs(monster.Transform.Position.X - place.X) < AtMonster && MathF.Abs(monster.Transform.Position.Z - place.Z) < AtMonster)
                checkCount++;
    }

    protected override void OnStop()
    {
        checkCount = 0;
        ShowRing(false);
    }

    private bool IsBack()
    {
        var way = Vector2.Abs(Input.Pointer - MovePos) * 720 / Screen.Width;
        return Input.PointerDelta != Vector2.Zero && MathF.Max(way.X, way.Y) < Back;
    }

    private void Blink()
    {
        blinked += Time.Step;
        cross.Object.Active = blinked % 2 < 1;
        Ring.LocalScale = new Vector3(RingSize * (1 + (0.15f * MathF.Sin(blinked * MathF.Tau))));
    }

    private void ShowRing(bool isShown)
    {
        Ring.Object.Active = isShown;
        Ring.Position = lastPos with { Y = 0.1f };
    }
}
