using System.Numerics;
using Engine;

namespace Flights;

/// <summary>Flies along the way, and holds somebody by his hands.</summary>
public sealed class HandleBehaviour : Component
{
    /// <summary>Who hangs on it, if that doesn't change from level to level: in the order of the joints.</summary>
    public List<Body3D> mConnectedBodyList = [];

    /// <summary>How it drifts away at the end of its way, in units a second.</summary>
    public Vector3 Drift;

    /// <summary>Heard when he lets go at the end of the way.</summary>
    public SoundClip? Release;

    private readonly List<FixedJoint3D> mConnectedJointList = [];
    private SoundSource wind = null!;

    /// <summary>How it flies.</summary>
    public Animation Ani { get; private set; } = null!;

    public Body3D Body { get; private set; } = null!;

    public bool IsBroken { get; private set; } = true;

    public void ClearConnectBody() => mConnectedBodyList.Clear();

    public void AddConnectBody(Body3D rigidbody) => mConnectedBodyList.Add(rigidbody);

    public void BreakJoint()
    {
        IsBroken = true;
        wind.Stop();
        foreach (var joint in mConnectedJointList)
            (joint.Enabled, joint.ConnectedBody) = (false, null); // one without a second body would hold on to the world
    }

    public void ConnectJoint()
    {
        IsBroken = false;
        for (var i = 0; i < mConnectedJointList.Count; i++)
            (mConnectedJointList[i].ConnectedBody, mConnectedJointList[i].Enabled) = (mConnectedBodyList[i], true);
    }

    internal void Fly()
    {
        Ani.Play();
        wind.Play();
    }

    /// <summary>Its work is done.</summary>
    /// <param name="hasCarried">Whether he held on until here.</param>
    internal void Leave(bool hasCarried)
    {
        Body.Velocity = Drift;
        if (hasCarried)
            wind.PlayOneShot(Release);
    }

    internal void Rest()
    {
        Body.Velocity = Vector3.Zero;
        Ani.Rewind();
        Ani.Stop();
        wind.Stop();
    }

    protected override void OnCreate()
    {
        (Ani, Body, wind) = (Get<Animation>(), Get<Body3D>(), Get<SoundSource>());
        Body.Collides = false;
        mConnectedJointList.AddRange(FindAll<FixedJoint3D>());
        foreach (var joint in mConnectedJointList)
            joint.Enabled = false;
    }
}
