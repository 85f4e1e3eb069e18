using System.Numerics;
using Engine;

namespace DrawProtectA;

/// <summary>Whoever draws into something has to come back to where the line ends. Walls that go across monsters are light.</summary>
public sealed class DrawLines : DrawProtect.DrawLines
{
    private const float Back = 40; // pixels of a picture 720 wide
    private const float AtMonster = 0.05f;

    public Transform monsterParent = null!;

    private Vector2 MovePos; // of the finger when it was blocked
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
            if (CanGoOn && IsBack() && FindUnderFinger(CDmask) == null)
                GoOn();
            return;
        }

        if (!isdown)
            return;

        if ((FindUnderFinger(CDmask) ?? FindOnWay()) is { } obstacle)
        {
            (MovePos, blinked) = (Input.Pointer, 0);
            Block(obstacle);
        }
        else if (FindUnderFinger(mask) is { } place)
        {
            DrawTo(place);
        }
    }

    protected override void OnPiece(Vector3 place)
    {
        foreach (var monster in monsterParent.Object.Children)
            if (MathF.Abs(monster.Transform.Position.X - place.X) < AtMonster && MathF.Abs(monster.Transform.Position.Z - place.Z) < AtMonster)
                checkCount++;
    }

    protected override void OnStop() => checkCount = 0;

    private bool IsBack()
    {
        var way = Vector2.Abs(Input.Pointer - MovePos) * 720 / Screen.Width;
        return way != Vector2.Zero && MathF.Max(way.X, way.Y) < Back;
    }

    /// <summary>A quick finger may be past it already.</summary>
    private Vector3? FindOnWay() =>
        FindUnderFinger(mask) is { } place ? Physics3D.CastLine(lastPos, place, CDmask, triggers: false)?.Point : null;

    private void Blink()
    {
        blinked += Time.Step;
        cross.Object.Active = blinked % 2 < 1;
    }
}
