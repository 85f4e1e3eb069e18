using System.Numerics;
using Engine;
using static VeskBrainTeaser.SampleFrame02.Scripts.Utilities.Utilities.Utilities;

namespace VeskBrainTeaser.SampleFrame02.Scripts.Activity;

/// <summary>Icons that burst apart, rest for a moment, and fly to a place, as coins to their counter.</summary>
public sealed class FlyAni(Vector3 targetPos, bool isLocal)
{
    public List<Transform> anis = [];

    /// <summary>Units a second.</summary>
    public float Speed;
    public float BurstTime = 0.3f;
    public float StopTime = 0.15f;

    /// <summary>Gets the number of each icon that has arrived.</summary>
    public Action<int>? ReachBack;

    private readonly List<Vector3> moveDir = [];
    private readonly List<Vector3> burstDir = [];
    private float timer;
    private int count;

    public void Init()
    {
        moveDir.Clear();
        foreach (var icon in anis)
            moveDir.Add(WayFrom(PlaceOf(icon)));
    }

    public void Burst()
    {
        for (var i = 0; i < moveDir.Count; i++)
            burstDir.Add(RotateZ(moveDir[i], 360 / moveDir.Count * i));
        FrameMgr.Instance.AddUpdate(UpdateBurst);
    }

    public void UpdateBurst()
    {
        for (var i = 0; i < anis.Count && timer < BurstTime; i++)
            Move(anis[i], PlaceOf(anis[i]) + (burstDir[i] * (Speed * 0.66f * Time.Step)));

        timer += Time.Step;
        if (timer < BurstTime + StopTime)
            return;

        FrameMgr.Instance.RemoveUpdate(UpdateBurst);
        Fly();
    }

    public void Fly()
    {
        count = 0;
        Init();
        FrameMgr.Instance.AddUpdate(UpdateFly);
    }

    public void UpdateFly()
    {
        for (var i = 0; i < anis.Count; i++)
        {
            if (!anis[i].Object.Active)
                continue;

            var next = PlaceOf(anis[i]) + (moveDir[i] * (Speed * 1.5f * Time.Step));
            if (Vector3.Dot(WayFrom(next), moveDir[i]) > 0)
                Move(anis[i], next);
            else
                Arrive(i);
        }
    }

    public void Stop()
    {
        FrameMgr.Instance.RemoveUpdate(UpdateBurst);
        FrameMgr.Instance.RemoveUpdate(UpdateFly);
    }

    private void Arrive(int icon)
    {
        Move(anis[icon], targetPos);
        ReachBack?.Invoke(icon);
        anis[icon].Object.Active = false;
        if (++count < moveDir.Count)
            return;

        Stop();
        anis.ForEach(static icon => Pool.Instance.Push(icon.Object));
        anis.Clear();
    }

    private Vector3 PlaceOf(Transform icon) => isLocal ? icon.LocalPosition : icon.Position;

    private void Move(Transform icon, Vector3 place)
    {
        if (isLocal)
            icon.LocalPosition = place;
        else
            icon.Position = place;
    }

    private Vector3 WayFrom(Vector3 place) => place == targetPos ? Vector3.Zero : Vector3.Normalize(targetPos - place);
}
