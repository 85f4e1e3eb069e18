using System.Numerics;
using BallMaze;
using Engine;
using MiniGames.Tests;

namespace Crowds.Bench;

/// <summary>Small marbles in a wheel that a finger turns to and fro. Those that fall into the jar are replaced.</summary>
internal sealed class Marbles() : Crowd("ballmaze", 1)
{
    private const int Batch = 30;
    private const float Reach = 250; // of the finger, around the middle of the wheel

    private float time;

    public override string Name => "marbles in a turning wheel";
    public override int Promised => 300;
    public override int Count => BallFac.Instance.ballList.Count;

    private static Transform Wheel => MazeRotateCtrl.Instance.Transform;

    public override void Gather()
    {
        BallFac.Instance.scaleList = [0.6f];
        Level.Press(Finger);
        while (Count < Promised)
        {
            BallFac.Instance.BeginBornBall(Wheel, Batch);
            Level.Run(seconds: 0.3f);
        }
    }

    public override void KeepUp()
    {
        BallFac.Instance.BeginBornBall(Wheel, Promised - Count);
        time += 1 / 60f;
        Input.Post(new InputEvent(InputKind.Move, Finger));
    }

    private Vector2 Finger
    {
        get
        {
            var (sin, cos) = MathF.SinCos(2 * MathF.Sin(time));
            return PlayedLevel.PointOf(Wheel.Position) + (new Vector2(cos, sin) * Reach);
        }
    }
}
