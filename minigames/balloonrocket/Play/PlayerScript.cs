using System.Numerics;
using Engine;

namespace BalloonRocket;

/// <summary>A man: tools that are tied to him lift and push him.</summary>
public sealed class PlayerScript : Component
{
    private const float Lowest = 4; // below the shelves, only the tube saves him
    private const float Aside = 2.9f; // farther out, the picture's edge would cut him in half
    private const float Sinking = 0.45f;
    private const float PeepTime = 0.6f;
    private const float LastLook = 1.2f;
    private const float Bump = 2.5f;

    public Animation Figure = null!;
    public SceneObject Star = null!;
    public SceneObject Splash = null!;

    private readonly List<ToolScript> mList = [];
    private Body3D body = null!;
    private string clip = "";
    private bool isGone;

    public void AddTool(ToolScript tool) => mList.Add(tool);

    /// <summary>He slips into the tube.</summary>
    /// <returns>False if he has done so before.</returns>
    public bool Arrive(Vector3 tube)
    {
        if (isGone)
            return false;

        Leave();
        body.Simulated = false;
        Play("fall");
        Transform.MoveTo(tube - new Vector3(0, 1.7f, 0), Sinking).Ease(Ease.InQuad).OnComplete(() => Object.Active = false);
        return true;
    }

    /// <summary>He looks out of what he has fallen into.</summary>
    public void PeepOut(Vector3 place, string mood)
    {
        body.Simulated = false;
        Object.Active = true;
        Transform.Position = place - new Vector3(0, 1.5f, 0);
        Transform.MoveTo(place, Sinking).Ease(Ease.OutBack);
        Play(mood);
    }

    protected override void OnCreate() => body = Get<Body3D>();

    protected override void OnUpdate()
    {
        if (isGone)
            return;

        mList.RemoveAll(static tool => tool == null || tool.mState != ToolState.Bind);
        Play(mList.Exists(static tool => tool.mToolType == ToolType.Ballon) ? "hang" : body.Velocity.Y < -2 ? "fall" : mList.Count > 0 ? "balance" : "idle");
        if (Transform.Position.Y < Lowest)
            Fall();
    }

    protected override void OnContactBegin3D(Contact3D contact)
    {
        if (contact.RelativeSpeed < Bump)
            return;

        SoundManager.Instance.PlayBump();
        Scene.Create(Star, Object).Transform.Position = contact.Points[0].Position - new Vector3(0, 0, 1);
    }

    /// <summary>He has missed the tube, and ruefully looks over the drawer's edge.</summary>
    private void Fall()
    {
        Leave();
        SoundManager.Instance.PlayFall();
        Scene.Create(Splash, Transform.Position + new Vector3(0, 0.6f, -1), Quaternion.Identity, Object.Parent);
        var place = new Vector3(Math.Clamp(Transform.Position.X, -Aside, Aside), Lowest + 0.55f, Transform.Position.Z);
        Tweens.CallLater(PeepTime, () => PeepOut(place, "sad")).For(this);
        Tweens.CallLater(LastLook, BalloonRocketEnter.Instance.Fail).For(this);
    }

    private void Leave()
    {
        isGone = true;
        foreach (var tool in mList)
            tool.PlayDestroyEffect();
        mList.Clear();
    }

    private void Play(string name)
    {
        if (name == clip)
            return;

        clip = name;
        Figure.Play(name);
    }
}
