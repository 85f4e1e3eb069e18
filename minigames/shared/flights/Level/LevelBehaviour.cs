using System.Numerics;
using Engine;

namespace Flights;

/// <summary>The root of a level.</summary>
public sealed class LevelBehaviour : Component, IBattleStateListener
{
    public Vector3 mStartPos;
    public EFaceType mFaceType;

    /// <summary>Who flies, where that changes from level to level.</summary>
    public ERoleType mRoleType;

    /// <summary>The colour behind everything.</summary>
    public Color Sky = Color.White;

    /// <summary>Shows the way.</summary>
    public SceneObject? mGuideObj;

    /// <summary>Shows how to draw.</summary>
    public SceneObject? Hand;

    /// <summary>Whether the way is shown until the level is won; else only until the flight begins.</summary>
    public bool GuidesInFlight;

    public Vector3 StartPos => mStartPos;

    public EFaceType FaceType => mFaceType;

    public ERoleType RoleType => mRoleType;

    public void OnStartDraw() => Show(guide: true, hand: true);

    public void OnStartRun() => Show(guide: GuidesInFlight, hand: false);

    public void OnBattleResult(bool isWin) => Show(guide: GuidesInFlight && !isWin, hand: false);

    protected override void OnStart() => Camera.Main!.Background = Sky;

    private void Show(bool guide, bool hand)
    {
        if (mGuideObj != null)
            mGuideObj.Active = guide;
        if (Hand != null)
            Hand.Active = hand;
    }
}
