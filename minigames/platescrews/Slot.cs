using Engine;

namespace PlateScrews;

/// <summary>A hole in the desk, with its screw and its lock.</summary>
public sealed class Slot : Component
{
    public enum SlotState
    {
        Empty,
        HaveScrew,
        HaveLock,
        HaveScrewAndLock,
    }

    public SlotState InitState;
    public CircleCollider2D Collider = null!;
    public Image SlotImg = null!;

    /// <summary>Lights up while a lifted screw would fit in.</summary>
    public Image Glow = null!;
    public Screw? ScrewObj;
    public Lock? LockObj;
    public int ID;

    /// <summary>The holes in the plates above it, if there are any.</summary>
    public Image? SlotImgLow;

    /// <inheritdoc cref="SlotImgLow"/>
    public Image? SlotImgHight;

    private bool isSlotting;

    public bool IsSlotting => isSlotting;

    public void ChangeState(SlotState state)
    {
        InitState = state;
        if (ScrewObj != null)
            ScrewObj.Object.Active = state is SlotState.HaveScrew or SlotState.HaveScrewAndLock;
        if (LockObj != null)
            LockObj.Object.Active = state is SlotState.HaveLock or SlotState.HaveScrewAndLock;
    }

    public void DoSlotUpdate() => ChangeState(InitState);

    /// <summary>Makes a hole that lies on a plate one of the desk, under a hole in the plate.</summary>
    public void DoSlotting()
    {
        ChangeState(InitState);
        if (!isSlotting)
            isSlotting = Get<ScrewManager>(In.Parents).Slotting(this);
    }

    public void DoScrewUp()
    {
        if (ScrewObj != null)
            ScrewObj.Up(isAnim: true, isAudio: true);
    }

    public void DoScrewDown()
    {
        if (ScrewObj != null)
            ScrewObj.Down(isAnim: true, isAudio: true);
    }

    public void DoScrewDriveIn()
    {
        if (ScrewObj != null)
            ScrewObj.DriveIn();
        ChangeState(SlotState.HaveScrew);
    }

    public void DoScrewDriveOut()
    {
        if (ScrewObj != null)
            ScrewObj.DriveOut();
        ChangeState(SlotState.Empty);
    }

    public void DoUnlock()
    {
        if (LockObj == null)
            return;

        LockObj.Play(() =>
        {
            if (InitState == SlotState.HaveScrewAndLock)
                ChangeState(SlotState.HaveScrew);
            else if (InitState == SlotState.HaveLock)
                ChangeState(SlotState.Empty);
        });
    }

    public void DoClear() => isSlotting = false;

    protected override void OnContactBegin2D(Contact2D contact) =>
        Log.Info($"OnCollisionEnter2D, collision = {contact.Other.Object.Name}, base = {Object.Name}");
}
