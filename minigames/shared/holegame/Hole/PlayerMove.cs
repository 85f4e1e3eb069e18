using System.Numerics;
using Engine;

namespace HoleGame;

/// <summary>
/// How the hole grows, and grows faster with it. Its children are the rig that holds the camera, what is seen of the hole, and
/// what swallows things.
/// </summary>
public sealed class PlayerMove : HolePart
{
    private const int SpeedSteps = 10;
    private const float SpeedStepTime = 0.15f;

    /// <summary>Whether the hole sheds what it has swallowed, so that it begins the fight large.</summary>
    public bool StaysLarge;

    /// <summary>Each growth is told in words.</summary>
    public bool HasBanner = true;

    private int nLevelmax;
    private float flastsize;
    private float fcamerasize;
    private int flevelID;
    private bool bsizemax;
    private int fSpeedLevel;

    /// <summary>The player has touched the screen, and the time runs.</summary>
    public bool StartMove { get; set; }

    /// <summary>Each level needs ten points more than the one before.</summary>
    public int fPlayerLevel { get; set; }

    /// <summary>Decides what the hole can swallow.</summary>
    public int fSizeLevel { get; private set; }

    public float fmultspeed { get; private set; } = 1;

    internal Transform Rig => Object.Children[0].Transform;

    internal int LargestKind => nLevelmax;

    internal float CameraSize => fcamerasize;

    private Transform Look => Object.Children[1].Transform;

    /// <summary>Beyond this size, the hole doesn't grow.</summary>
    private bool IsGrown => fSizeLevel >= 4 * nLevelmax;

    public void PlayerStartMove()
    {
        if (Manager.countDown.fcountime > 0)
            StartMove = true;
    }

    public void PlayerLevelUp()
    {
        Manager.levelUpNum++;
        fPlayerLevel++;
        if (HasBanner)
            Manager.canvasmanager.TellOfGrowth();
        PlayerSizeUp();
    }

    public void PlayerSizeUp()
    {
        fSizeLevel++;
        bsizemax |= fSizeLevel > (2 * nLevelmax) + 1;
        if (!IsGrown)
            SpeedUp();
        Manager.canvasmanager.ShowUnlocked(fSizeLevel);
        SoundManager.Ins.PlaySoundByLevelUp((int)SoundType.sizeUP);

        Log.Info(!bsizemax ? "正常升级" : IsGrown ? "到头了" : "软上限升级");
        if (!bsizemax)
            flastsize += flevelID <= 10 ? 0.3f : 0.4f;
        else if (!IsGrown)
            flastsize += 0.1f;
        Manager.blackHole.fscale = flastsize;
        Manager.blackHole.CreateMesh();
        ShowSize();
        if (Manager.levelUpNum >= 2)
        {
            Manager.levelUpNum = 0;
            CameraChange();
        }

        var effect = Manager.blackHole.sizeffect;
        effect.Transform.LocalScale = new Vector3(0.35f * Look.LocalScale.X);
        effect.Play();
    }

    /// <summary>The time is up: the hole goes back to its first size, and the fight begins.</summary>
    public void StageChange()
    {
        var hole = Manager.blackHole;
        hole.fscale = 1;
        hole.CreateMesh();
        Grow(Rig, 1, 0.5f);
        Grow(Look, StaysLarge ? MathF.Min(1 + (0.01f * Manager.getScore.weaponNum), 3) : 1, 0.5f);
        Object.Children[2].Transform.MoveLocalYTo(-0.1f, 0.5f).OnComplete(Manager.cameraChange.ChangeCameraBattle);
    }

    /// <summary>Something has been thrown out.</summary>
    public void ChangSize(int count)
    {
        if (StaysLarge && Look.LocalScale.X > 1)
            Look.LocalScale = new Vector3(MathF.Max(1, Look.LocalScale.X - (0.01f * count)));
    }

    protected override void OnCreate() => Manager.playerMove = this;

    protected override void OnStart()
    {
        var row = LevelData.GetData();
        (flevelID, nLevelmax, fSizeLevel, fSpeedLevel) = (row.nLevelID, row.nWeaponMaxlevel, row.nLevelSize, row.nLevelSize);
        var grown = row.nLevelSize - 1;
        fmultspeed = (grown * (flevelID < 10 ? 0.15f : 0.2f)) + 1;
        flastsize = fcamerasize = (grown * 0.4f) + 1;
        Manager.blackHole.fscale = flastsize;
        Manager.blackHole.CreateMesh();
        Look.LocalScale = new Vector3(flastsize);
        Rig.LocalScale = new Vector3(((flastsize - 1) * 0.5f) + 1);
    }

    internal static void Grow(Transform part, float size, float seconds)
    {
        Tweens.Kill(part);
        part.ScaleTo(size, seconds);
    }

    /// <summary>A hole that stays large jumps to its new size, and a little beyond.</summary>
    private void ShowSize()
    {
        if (!StaysLarge)
        {
            Grow(Look, flastsize, 1);
            return;
        }

        Tweens.Kill(Look);
        Look.ScaleTo(flastsize + 0.2f, 0.2f).OnComplete(() => Look.ScaleTo(flastsize, 0.5f));
    }

    private void SpeedUp()
    {
        fSpeedLevel++;
        Log.Info($"等级提升，速度加快 ：{fSpeedLevel}");
        if (bsizemax)
            fmultspeed += 0.05f;
        else
            StartRoutine(SpeedUpSlowly());
    }

    private IEnumerator<Wait> SpeedUpSlowly()
    {
        for (var i = 0; i < SpeedSteps; i++)
        {
            fmultspeed += flevelID < 10 ? 0.015f : 0.02f;
            yield return Wait.Seconds(SpeedStepTime);
        }
    }

    /// <summary>The camera draws back from a larger hole.</summary>
    private void CameraChange()
    {
        var view = Manager.cameraChange;
        if (bsizemax)
        {
            if (IsGrown || fSizeLevel % 2 == 0)
                return;

            if (view.bchangesmall)
                Grow(Rig, fcamerasize, 1);
            fcamerasize += 0.1f;
            return;
        }

        var size = ((flastsize - 1) * 0.5f) + 1;
        if (view.bchangesmall)
            Grow(Rig, size, 1);
        else if (view.nstartlevel + 2 < view.nmaxlevel && fSizeLevel - 2 < view.nmaxlevel)
            Grow(Rig, size + 0.4f, 1);
        else if (fSizeLevel - 2 == view.nmaxlevel)
            Grow(Rig, ((view.nmaxlevel + 1) * 0.2f) + 1, 1);
        fcamerasize = MathF.Max(fcamerasize + 0.2f, size); // it never comes nearer to a hole that has grown
    }
}
