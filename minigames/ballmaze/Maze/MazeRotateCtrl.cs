using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BallMaze;

/// <summary>The wheel follows the angle that a finger sweeps around it.</summary>
public sealed class MazeRotateCtrl : OneInLevel<MazeRotateCtrl>
{
    internal const string Won = "casualgame/ballmaze/template/win.template";

    private const float WonTime = 1.5f;
    private const float Speed = 150; // degrees a second; if it turned faster, gaps would pass below marbles that can't fall so soon

    // Untouched for a while, it rocks.
    private const float Patience = 3;
    private const float Rock = 2;

    // How far from the middle its rings are.
    private const float FirstRing = 1.25f;
    private const float RingStep = 1.05f;

    private const float MoreThanChance = 20; // degrees

    private readonly Dictionary<int, Vector2> fingers = []; // where they were last
    private readonly int[] best = [1, 1, 1]; // what a marble can become at each ring
    private float start;
    private float goal;
    private float angle;
    private float shown;
    private float idle;

    /// <summary>Whether the player has turned it.</summary>
    internal bool IsTurned => MathF.Abs(goal - start) > MoreThanChance;

    protected override void OnStart()
    {
        start = goal = angle = shown = Transform.LocalAngles.Z;
        MainCtxEvtManager.AddEvtListener(MainEventDefine.GAME_RESUT_EVENT, Celebrate);
        foreach (var door in FindAll<FunctionDoor>(In.AllChildren))
            if (door.doorType == EnumDoorType.kMultiply)
            {
                var ring = (int)MathF.Round((door.Transform.LocalPosition.Length() - FirstRing) / RingStep);
                best[ring] = Math.Max(best[ring], door.functionNum);
            }
    }

    /// <summary>How many marbles could still come out, if all goes well.</summary>
    public int CountHopes()
    {
        var hopes = 0;
        foreach (var ball in BallFac.Instance.ballList)
        {
            if (ball.Object.Parent != Object)
                continue;

            var many = 1;
            for (var ring = 0; ring < best.Length; ring++)
                if (ball.Transform.LocalPosition.Length() < FirstRing + (RingStep * ring))
                    many *= best[ring];
            hopes += many;
        }

        return hopes;
    }

    protected override void OnDestroy() => MainCtxEvtManager.RemoveEvtListener(MainEventDefine.GAME_RESUT_EVENT, Celebrate);

    protected override void OnUpdate()
    {
        var touches = Input.Touches;
        var turn = 0f; // two hands turn it as far as one
        foreach (var touch in touches)
        {
            if (fingers.TryGetValue(touch.Finger, out var before))
                turn = MathF.MaxMagnitude(turn, Sweep(before, touch.Position));
            fingers[touch.Finger] = touch.Position;
            if (touch.Phase >= TouchPhase.Ended)
                fingers.Remove(touch.Finger);
        }

        goal += turn;
        if (touches.Count == 0)
            fingers.Clear();
        idle = touches.Count == 0 && angle == goal ? idle + Time.Step : 0;
        var way = Speed * Time.Step;
        angle += Math.Clamp(goal - angle, -way, way);
        var rock = idle > Patience ? Rock * MathF.Sin((idle - Patience) * 2.5f) : 0;
        Turn(angle + rock);
    }

    /// <summary>The marbles below it are turned along, so that no wall can pass through them, but glass slips: each rolls against the turn as fast as that takes it away.</summary>
    private void Turn(float to)
    {
        if (Time.Step == 0)
            return; // after a pause, the marbles go on as they did

        var speed = (to - shown) / Time.Step * MathF.PI / 180;
        shown = to;
        Transform.LocalAngles = new Vector3(0, 0, to);
        foreach (var ball in BallFac.Instance.ballList)
        {
            if (ball.Object.Parent != Object)
                continue;

            var place = ball.Transform.Position - Transform.Position;
            ball.SetCarried(new Vector3(-place.Y, place.X, 0) * speed);
        }
    }

    /// <summary>The angle between two points of the screen, seen from the middle of the wheel. Close to that it is less, as the eye is far.</summary>
    private float Sweep(Vector2 from, Vector2 to)
    {
        var middle = GameMgr.Instance.levelCamera.WorldToScreen(Transform.Position);
        var (a, b) = (new Vector3(from, 0) - middle, new Vector3(to, 0) - middle);
        var cross = Vector3.Cross(a, b);
        return MathF.CopySign(MathF.Atan2(cross.Length(), Vector3.Dot(a, b)), cross.Z) * 180 / MathF.PI;
    }

    private void Celebrate(object? result)
    {
        if (result is not (1 or 1L))
            return;

        SoundMgr.Instance.PlayAudio(SoundMgr.Won);
        LoadMgr.Instance.LoadAsset(Won, asset =>
        {
            if (asset is not SceneObject effect)
                return;

            var shown = Scene.Create(effect, Object.Parent!);
            shown.Transform.LocalPosition = Vector3.Zero;
            shown.Transform.LocalScale = new Vector3(1.5f);
            shown.Destroy(WonTime);
        });
    }
}

/// <summary>Around the maze. What leaves it no longer turns along.</summary>
public sealed class OutMazeTrigger : Component
{
    protected override void OnTriggerEnd3D(Collider3D other)
    {
        var maze = MazeRotateCtrl.Instance.Object;
        if (!BallTrigger.IsBall(other, out var ball) || ball.Object.Parent != maze)
            return;

        ball.SetCarried(Vector3.Zero);
        ball.Object.SetParent(maze.Parent);
    }
}
