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
            if (CanGoOn && IsBack() && FindUnderFinger(mask) is { } back && IsFree(back))
                GoOn();
            return;
        }

        if (!isdown || FindUnderFinger(mask) is not { } place || TryDrawTo(place))
            return;

        (MovePos, blinked) = (Input.Pointer, 0);
        Block(place);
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

    private void Blink()
    {
        blinked += Time.Step;
        cross.Object.Active = blinked % 2 < 1;
    }
}
