using System.Numerics;
using Engine;

namespace CartScribble;

/// <summary>Looks at the stand, then follows the player. Who stands still for too long has lost.</summary>
public sealed class CameraManager : Component
{
    private const float Far = 17; // the rival is out of sight
    private const float Step = 0.5f;
    private const int LevelsOfSky = 10;

    private Vector3 lastPos;
    private float stopTimer;

    public CameraView gameCamera = null!;
    public CameraView drawCamera = null!;

    /// <summary>Sees the winner's face when all is over.</summary>
    public CameraView endCamera = null!;
    public float stopTime = 30;

    /// <summary>A new sky every ten levels.</summary>
    public List<Material> skyMats = [];

    /// <summary>How long the player has stood still.</summary>
    public float Stood => stopTimer;

    public void ShowRace() => gameCamera.Show();

    public void ShowEnd(CharactorCtrl winner)
    {
        endCamera.Get<SmoothFollow>().Target = winner.chair.Transform;
        endCamera.Show();
    }

    protected override void OnCreate()
    {
        var sky = skyMats[Math.Min((CartScribbleEnter.Instance.levelId - 1) / LevelsOfSky, skyMats.Count - 1)];
        (SceneSettings.Current.Sky, SceneSettings.Current.FogColor) = (sky, sky.Values.GetColor("_HorizonColor"));
    }

    protected override void OnFixedUpdate()
    {
        var game = GameManager.instance;
        if (!game.isRunning)
            return;

        UIGame.instance.enmeyIMG.Active = game.enemy.Z - game.charactor.Z > Far;
        var place = game.charactor.chair.Transform.Position;
        if (Vector3.Distance(place, lastPos) > Step)
            (lastPos, stopTimer) = (place, 0);
        stopTimer += Time.Step;
        if (stopTimer < stopTime)
            return;

        Log.Info("超过30s没有移动");
        game.GameFailed();
    }
}
