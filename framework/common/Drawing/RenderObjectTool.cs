using Engine;

/// <summary>Draws what a camera sees into textures that are kept by name.</summary>
public sealed class RenderObjectTool
{
    private static readonly Texture transparentBlack = new(1, 1);

    private readonly Dictionary<string, RenderTexture> cachedRenderer = [];

    private RenderObjectTool()
    {
    }

    public static RenderObjectTool Instance => Statics<RenderObjectTool>.Now;

    /// <param name="gameObj">For who reads the call; it is the camera that decides what is seen.</param>
    public RenderTexture? RenderSceneObject(SceneObject? gameObj, string rttName, int width, int height, Camera? renderCamera)
    {
        if (renderCamera == null)
        {
            Log.Error("摄像机不能设置为空");
            return null;
        }

        var texture = Find(rttName, width, height);
        texture.Draw(transparentBlack);
        renderCamera.Render(texture);
        return texture;
    }

    public void ReleaseRenderTexture(string rttName)
    {
        if (cachedRenderer.Remove(rttName, out var texture))
            texture.Return();
    }

    private RenderTexture Find(string name, int width, int height)
    {
        if (cachedRenderer.TryGetValue(name, out var texture) && texture != null && texture.Width == width && texture.Height == height)
            return texture;

        ReleaseRenderTexture(name);
        return cachedRenderer[name] = RenderTexture.Borrow(width, height);
    }
}
