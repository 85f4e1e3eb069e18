using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace BalloonRocket;

/// <summary>Hands out tools, and ties them to what they are let go over.</summary>
public sealed class GameManager : OneInLevel<GameManager>
{
    private const float Depth = -2; // of a tool in the finger's hand, before all else
    private const float Lift = 0.45f; // above the finger, so that the thread's end is seen
    private const float Glow = 0.28f;

    public SceneObject mTmpToolObj = null!;

    /// <summary>Marks what the tool would be tied to.</summary>
    public SceneObject mCentreDot = null!;

    private readonly List<MeshRenderer> outlines = []; // of all that can be tied
    private ToolScript? mCurToolScript;
    private SceneObject? mIsTouchObj;
    private float time;

    /// <summary>The player takes a tool from its button.</summary>
    public void AddOneTool(ToolType toolType, Vector2 finger)
    {
        if (mCurToolScript != null)
            return;

        mCurToolScript = Scene.Create(mTmpToolObj, Object).Get<ToolScript>();
        mCurToolScript.SetTool(toolType);
        time = 0;
        foreach (var body in Scene.FindAll<Body3D>())
            if (GameLayer.ToTieTo.Contains(body.Object.Layer))
                outlines.AddRange(body.FindAll<MeshRenderer>(In.Children));
        Move(finger);
        SoundManager.Instance.PlaySelectItem();
    }

    public void Move(Vector2 finger)
    {
        if (mCurToolScript == null)
            return;

        var camera = Camera.Main!;
        mCurToolScript.HoldAt(camera.ScreenToWorld(finger, Depth - camera.Transform.Position.Z) + new Vector3(0, Lift, 0));
        CheckPoint();
    }

    public void Release()
    {
        if (mCurToolScript == null)
            return;

        CheckPoint();
        var tool = mCurToolScript;
        mCurToolScript = null;
        mCentreDot.Active = false;
        Shine(0);
        outlines.Clear();
        if (Input.IsCanceled || mIsTouchObj == null)
        {
            SoundManager.Instance.PlayMiss();
            tool.Transform.ScaleTo(0, 0.2f).OnComplete(() => tool.Object.Destroy());
            return;
        }

        tool.BindPlayer(mIsTouchObj);
        var man = mIsTouchObj.Find<PlayerScript>();
        if (man != null)
            man.AddTool(tool);
        GuideManager.Instance.HearOf(tool, mIsTouchObj);
    }

    protected override void OnUpdate()
    {
        if (mCurToolScript == null)
            return;

        time += Time.Step;
        Shine(Glow * (0.6f - (0.4f * MathF.Cos(time * MathF.Tau))));
        CheckPoint(); // men may move below it
    }

    private void CheckPoint()
    {
        mIsTouchObj = mCurToolScript!.CheckContactPoint();
        mCentreDot.Active = mIsTouchObj != null;
        mCentreDot.Transform.Position = mCurToolScript.mContactPoint;
    }

    private void Shine(float light)
    {
        foreach (var renderer in outlines)
            if (renderer != null)
                renderer.Values.Set("_EmissionColor", new Color(light, light, light * 0.6f));
    }
}

/// <summary>Taps on balloons, rockets and bombs.</summary>
public sealed class ScreenClick : Component
{
    private const float Reach = 40;
    private const float Thumb = 0.35f; // so far beside a thing that flies, it is still meant

    private readonly List<Hit3D> found = [];

    protected override void OnUpdate()
    {
        foreach (var touch in Input.Touches)
            if (touch.Phase == TouchPhase.Began)
                Tap(Camera.Main!.RayThrough(touch.Position));
    }

    private void Tap(Ray ray)
    {
        Physics3D.Sweep(Area3D.Sphere(ray.Origin, Thumb), ray.Direction, Reach, found, LayerSet.Of(GameLayer.Sticable, GameLayer.TooL));
        var nearest = found.Select(static hit => hit.Collider).Where(static collider => collider.Body != null && collider.Body.Object.Tag == GameTag.Tool)
            .MinBy(collider => Vector3.Cross(ray.Direction, collider.Bounds.Center - ray.Origin).LengthSquared());
        if (nearest == null)
            return;

        var tapped = nearest.Body!.Object;
        var tool = tapped.Find<ToolScript>();
        if (tool != null)
        {
            tool.PlayDestroyEffect();
            GuideManager.Instance.HearOfTap();
        }

        var bomb = tapped.Find<BmobScript>();
        if (bomb != null)
            bomb.OnClickThis();
    }
}
