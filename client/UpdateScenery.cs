using System.Numerics;
using Engine;
using War.Base;

namespace Client;

/// <summary>What moves around the progress of an update: balloons sway, the truck's wheels turn, and when something is wrong it smokes.</summary>
public sealed class UpdateScenery : Component
{
    private const float SwayTime = 3;
    private const float SwayAngle = 2;
    private const float PuffTime = 1.8f;
    private const int Puffs = 3;

    public List<Transform> Balloons = [];
    public UiRect Truck = null!;
    public Sprite Smoke = null!;

    private readonly List<Image> smoke = [];
    private float[] angles = [];
    private float place;

    protected override void OnStart()
    {
        angles = [.. Balloons.Select(static balloon => balloon.LocalAngles.Z)];
        place = Truck.Position.X;
        AssetsUpdator.OnError += Stop;
        AssetsUpdator.OnProgress += GoOn;
    }

    protected override void OnDestroy()
    {
        AssetsUpdator.OnError -= Stop;
        AssetsUpdator.OnProgress -= GoOn;
    }

    protected override void OnUpdate()
    {
        for (var i = 0; i < Balloons.Count; i++)
            Balloons[i].LocalAngles = new Vector3(0, 0, angles[i] + (SwayAngle * MathF.Sin(((Time.RealNow / SwayTime) + (i * 0.3f)) * MathF.Tau)));
        TurnWheels();
        for (var i = 0; i < smoke.Count; i++)
            Rise(smoke[i], ((Time.RealNow / PuffTime) + (i / (float)Puffs)) % 1);
    }

    /// <summary>As far as the truck has driven.</summary>
    private void TurnWheels()
    {
        var way = Truck.Position.X - place;
        place += way;
        foreach (var wheel in Truck.Object.Children)
            if (way != 0 && smoke.Count == 0)
                wheel.Transform.LocalAngles -= new Vector3(0, 0, way / ((UiRect)wheel.Transform).Size.X * 2 * 180 / MathF.PI);
    }

    private void Stop(AssetsUpdator.ErrCode code, string message)
    {
        if (smoke.Count > 0 || code is AssetsUpdator.ErrCode.EReinstall or AssetsUpdator.ErrCode.EShowAppStoreUI)
            return;

        for (var i = 0; i < Puffs; i++)
        {
            var puff = Scene.Create("Smoke", Truck.Object).Add<Image>();
            puff.Sprite = Smoke;
            smoke.Add(puff);
        }
    }

    private void GoOn(int current, int total)
    {
        foreach (var puff in smoke)
            puff.Object.Destroy();
        smoke.Clear();
    }

    /// <summary>A puff goes up from the hood, grows and fades.</summary>
    private static void Rise(Image puff, float part)
    {
        var place = puff.UiRect;
        place.AnchorOffset = new Vector2(100 - (30 * part), 40 + (130 * part));
        place.SizeDelta = new Vector2(40 + (70 * part));
        puff.Color = Color.White with { A = 0.8f * (1 - part) };
    }
}
