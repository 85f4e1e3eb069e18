using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>Hangs on a locked rope, in the colour of the rope whose key opens it.</summary>
public sealed class Lock : Component
{
    public int ID { get; internal set; }
}

public sealed class LockManager : QuarnSingleton<LockManager>
{
    private const float FallTime = 1;

    public SceneObject locker = null!;

    /// <summary>Shown where a lock is opened.</summary>
    public SceneObject lockerParticle = null!;
    public SoundClip UnlockSound = null!;

    public Lock? CurLocker { get; private set; }

    /// <param name="ID">The rope with the key.</param>
    /// <param name="position">At (0, 0, 0) there is no lock.</param>
    public void InstantiateNewLocker(int ID, Vector3 position)
    {
        RemoveAll();
        if (position == Vector3.Zero)
            return;

        Log.Info("InstantiateNewLock");
        var made = Scene.Create(locker, Object);
        made.Transform.LocalPosition = position;
        CurLocker = made.Get<Lock>();
        CurLocker.ID = ID;
        var keyRope = RopeManager.instance.GetRope(ID);
        if (keyRope == null)
            return;

        var color = RopeManager.instance.materialRopeColors[keyRope.colorID];
        CurLocker.Get<Dyed>().Set("paint", color);
        keyRope.Key.Get<Dyed>().Set("paint", color);
    }

    /// <summary>The lock opens and falls.</summary>
    public void DestroyLockSceneObject()
    {
        if (CurLocker == null)
            return;

        var falling = CurLocker;
        CurLocker = null;
        RopeTangleGame.instance.Play(UnlockSound);
        Scene.Create(lockerParticle, falling.Transform.Position, Quaternion.Identity, Object).Destroy(2);
        falling.Transform.MoveYTo(-3, FallTime).Ease(Ease.InBack);
        falling.Transform.TurnLocalTo(new Vector3(0, 0, 70), FallTime);
        falling.Object.Destroy(FallTime);
    }

    public void RemoveAll()
    {
        if (CurLocker != null)
            CurLocker.Object.Destroy();
        CurLocker = null;
    }
}
