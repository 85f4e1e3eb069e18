using Engine;

namespace HoleGame;

/// <summary>On the camera, which hangs on the hole's rig: a near and a far view of the field, and those of the fight.</summary>
public sealed class CameraChange : HolePart
{
    /// <summary>What is behind everything, for each kind of map.</summary>
    public Color[] Backgrounds = [];

    /// <summary>The sun, for games in which the boss has a light of his own.</summary>
    public Transform? lightTran;

    private bool bchangecameraview;
    private float fogStart; // in the view of the smallest hole
    private float fogEnd;

    /// <summary>The near view.</summary>
    public bool bchangesmall { get; private set; } = true;

    /// <summary>The size of the hole when the view was last changed.</summary>
    public int nstartlevel { get; private set; }

    public int nmaxlevel { get; private set; }

    /// <summary>For a button.</summary>
    public void ChangeCameraView()
    {
        if (bchangecameraview)
            return;

        var hole = Manager.playerMove;
        (bchangecameraview, bchangesmall) = (true, !bchangesmall);
        (nstartlevel, nmaxlevel) = (hole.fSizeLevel, (2 * hole.LargestKind) + 2);
        var isSmall = nstartlevel + 2 < nmaxlevel;
        var size = bchangesmall
            ? isSmall ? ((nstartlevel - 1) * 0.2f) + 1 : hole.CameraSize
            : (0.2f * (isSmall ? nstartlevel + 1 : nmaxlevel + 1)) + 1;
        PlayerMove.Grow(hole.Rig, size, 1);
        Tweens.CallLater(1, () => bchangecameraview = false).For(this);
    }

    /// <summary>Down behind the hole, from where the boss is seen coming.</summary>
    public void ChangeCameraBattle()
    {
        if (lightTran != null)
            lightTran.LocalAngles = new(55, -320.025f, -79.238f);
        Transform.TurnLocalTo(new(5, 0, 0), 1);
        Transform.MoveLocalZTo(-0.2f, 1);
        Transform.MoveLocalYTo(-0.3f, 1).OnComplete(Manager.monster.StageChange);
    }

    /// <summary>Knocked over by the boss.</summary>
    public void ChangeCameraFailed()
    {
        Transform.MoveLocalYTo(-0.05f, 1);
        Transform.TurnLocalTo(new(5, 0, -70), 2).Ease(Ease.OutElastic);
    }

    protected override void OnCreate()
    {
        Manager.cameraChange = this;
        var row = LevelData.GetData();
        nstartlevel = row.nLevelSize;
        if (Backgrounds.Length > 0)
            Get<Camera>().Background = Backgrounds[row.nMapType < Backgrounds.Length ? row.nMapType : 0];
        (fogStart, fogEnd) = (SceneSettings.Current.FogStart, SceneSettings.Current.FogEnd);
    }

    /// <summary>However far the camera draws back, the haze begins behind the hole.</summary>
    protected override void OnLateUpdate()
    {
        var (settings, view) = (SceneSettings.Current, Manager.playerMove.Rig.LocalScale.X);
        if (settings.Fog)
            (settings.FogStart, settings.FogEnd) = (fogStart * view, fogEnd * view);
    }
}

/// <summary>The button that changes between the near and the far view.</summary>
public sealed class ScailingBtn : HolePart
{
    public Sprite amplification = null!;
    public Sprite reduce = null!;
    public Image Icon = null!;

    public void ChangeImg()
    {
        Manager.cameraChange.ChangeCameraView();
        Icon.Sprite = Manager.cameraChange.bchangesmall ? amplification : reduce;
    }
}
