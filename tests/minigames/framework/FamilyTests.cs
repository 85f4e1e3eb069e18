using System.Numerics;
using BraskG;
using Engine;
using Engine.Tests;

namespace MiniGames.Tests.Framework;

public sealed class Bloom : Component;

public sealed class NorthCameras : EffectCameraMgr<North>;

public sealed class FamilyTests : EngineTest
{
    [Fact]
    public void Cameras_shake_and_save_effects_when_frames_are_slow()
    {
        Games.Open<North, NorthEntry>();
        Play.RunFrames(3);
        var rig = Scene.Create("Rig");
        rig.Active = false;
        var eye = Scene.Create("Eye", rig);
        var bloom = eye.Add<Bloom>();
        var cameras = rig.Add<NorthCameras>();
        cameras.mainCam = eye.Add<Camera>();
        rig.Active = true;
        Assert.Equal(cameras.mainCam, North.Instance!.mainCam);

        var rates = North.GetMgr<DelegateMgr<North>>()!;
        foreach (var (rate, isOn) in new[] { (45, true), (39, false), (45, false), (51, true) })
        {
            rates.Fire(rate);
            Assert.Equal(isOn, bloom.Enabled);
        }

        cameras.Shake(0.15f, 0.1f, 1);
        Play.RunFrames(3);
        cameras.Shake(0.15f, 0.1f, 1);
        Assert.NotEqual(Vector3.Zero, rig.Transform.LocalPosition);
        Play.Run(1);
        Assert.Equal(Vector3.Zero, rig.Transform.LocalPosition);
    }
}
