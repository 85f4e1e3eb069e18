using System.Numerics;
using Engine;
using Races;

namespace CartScribble;

/// <summary>
/// Rolls along the course in a window of its own while wheels are drawn, again and again, on what there is of them: so one sees
/// what they must roll over, and pass under.
/// </summary>
public sealed class Scout : Component
{
    private const float Start = 7; // nearer ones would be seen beside the stand
    private const float Speed = 8;
    private const float Fall = 20;
    private const float Climb = 6;
    private const float AxleDistance = 1.2f; // from the middle
    private const float BareAxle = 0.3f;
    private const int Steps = 6; // from the axle to the rim, on both sides

    private readonly float[] heights = new float[2]; // of the axles, the front one first
    private readonly float[] falling = new float[2];

    /// <summary>Sees it from the side, in the window.</summary>
    public Camera Eye = null!;
    public Vector3 EyePlace = new(15, 3.4f, 1.5f);
    public UiRect Window = null!;

    /// <summary>Holds the looks of its wheels.</summary>
    public SceneObject Wheels = null!;

    private static GameManager Game => GameManager.instance;

    private float Z => Transform.Position.Z;

    public void End()
    {
        Window.Object.Active = false;
        Eye.Object.Active = false;
        Object.Destroy();
    }

    protected override void OnStart()
    {
        UIGame.instance.areaDrawLine.Changed += ShowWheels;
        ShowWheels();
        Begin();
    }

    protected override void OnUpdate()
    {
        var screen = new Vector2(Screen.Width, Screen.Height);
        var (from, to) = (Window.PointToWorld(new Vector3(Window.Rect.Min, 0)), Window.PointToWorld(new Vector3(Window.Rect.Max, 0)));
        var corner = new Vector2(from.X, from.Y) / screen;
        Eye.Viewport = new Rect(corner, (new Vector2(to.X, to.Y) / screen) - corner);

        var z = Z + (Speed * Time.Step);
        for (var i = 0; i < heights.Length; i++)
            Roll(i, z + (i == 0 ? AxleDistance : -AxleDistance));
        Transform.Position = new Vector3(0, (heights[0] + heights[1]) / 2, z);
        Transform.Rotation = Quaternion.CreateFromAxisAngle(Vector3.UnitX, MathF.Atan2(heights[1] - heights[0], 2 * AxleDistance));
        Eye.Transform.Position = EyePlace + new Vector3(0, Math.Max(Game.Course.HeightAt(z), Eye.Transform.Position.Y - EyePlace.Y - (Climb * Time.Step)), z);
        if (z > Game.Course.End || heights[0] < Game.Course.Lowest)
            Begin();
    }

    private void Begin()
    {
        Transform.Position = new Vector3(0, 0, Start);
        heights.AsSpan().Fill(Game.Course.HeightAt(Start) + 1);
        falling.AsSpan().Clear();
    }

    /// <summary>As a round wheel does: it falls into what is wider than itself, and takes its time to climb out.</summary>
    private void Roll(int number, float z)
    {
        var axis = Game.charactor.axises[number];
        var radius = UIGame.instance.areaDrawLine.ReachOf(axis);
        if (radius == 0)
            radius = BareAxle;
        var held = float.MinValue;
        for (var i = -Steps; i <= Steps; i++)
        {
            var part = (float)i / Steps;
            if (Game.Course.FloorAt(z + (radius * part)) is { } floor)
                held = Math.Max(held, floor + (radius * MathF.Sqrt(1 - (part * part))));
        }

        falling[number] += Fall * Time.Step;
        var height = heights[number] - (falling[number] * Time.Step);
        if (height <= held)
            (height, falling[number]) = (Math.Min(held, heights[number] + (Climb * Time.Step)), 0);
        heights[number] = height;
    }

    private void ShowWheels()
    {
        if (!Game.isDrawing)
            return;

        foreach (var look in Wheels.Children)
            look.Destroy();
        foreach (var line in UIGame.instance.areaDrawLine.Lines)
            Copy(line.Near, line.Far, Vector3.Zero);
        foreach (var axis in Game.charactor.axises)
        {
            var wheel = axis.Get<DrawnWheel>();
            if (wheel.Bars.Count > 0)
                Copy(wheel.Right, wheel.Left, axis.Transform.Position - Game.charactor.chair.Transform.Position);
        }
    }

    private void Copy(MeshRenderer near, MeshRenderer far, Vector3 place)
    {
        foreach (var side in (ReadOnlySpan<MeshRenderer>)[near, far])
        {
            var look = Scene.Create("Wheel", Wheels);
            look.Transform.LocalPosition = place + new Vector3(side.Transform.LocalPosition.X, 0, 0);
            look.Add<MeshRenderer>().Mesh = near.Mesh;
        }
    }
}
