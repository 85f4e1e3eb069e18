using System.Numerics;
using Engine;

namespace Showcase.Diagnostics;

/// <summary>Shows a solid that turns on a stage of its own, far from everything else.</summary>
public sealed class Portrait : Component
{
    private const int Size = 480;
    private const float Apart = 100;

    public SceneObject Stage = null!;
    public SceneObject Model = null!;
    public int Number;

    private Camera camera = null!;

    protected override void OnCreate()
    {
        var stage = Scene.Create(Stage, new Vector3(Number * Apart, 0, 0), Quaternion.Identity);
        camera = stage.Get<Camera>(In.AllChildren);
        Scene.Create(Model, stage).Add<Rotate>();
    }

    protected override void OnUpdate() => Get<RawImage>().Picture = RenderObjectTool.Instance.RenderSceneObject(camera.Object, Object.Name, Size, Size, camera);

    protected override void OnDestroy() => RenderObjectTool.Instance.ReleaseRenderTexture(Object.Name);
}
