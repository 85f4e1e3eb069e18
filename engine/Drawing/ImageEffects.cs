using System.Numerics;

namespace Engine;

/// <summary>Post-processing: changes the picture of the camera on whose object it stands. Several work one after the other.</summary>
public interface IImageEffect
{
    /// <summary>Whether it changes the solid things only, and all that others shine through is drawn afterwards.</summary>
    bool IsForSolid => false;

    /// <param name="target">Has to be filled, mostly by <see cref="RenderTexture.Draw"/>.</param>
    void Draw(RenderTexture source, RenderTexture target);
}

/// <summary>Draws a camera's picture into a texture first, if effects want to change it.</summary>
internal static class ImageEffects
{
    private static readonly Material copy = new() { Blend = Blend.None, DepthTest = Compare.Always, DepthWriting = Switch.Off };
    private static readonly Material depth = new() { Shader = "Depth" };
    private static readonly List<Renderer> solids = [];
    private static RenderTexture? depths;

    /// <returns>False if the camera has no effects.</returns>
    public static bool Draw(Camera camera, in View view, DrawList list)
    {
        if (!HasAny(camera, null))
            return false;

        var (width, height) = (Math.Max((int)camera.Area.Width, 1), Math.Max((int)camera.Area.Height, 1));
        if (camera.DepthTextureMode.HasFlag(DepthTextureMode.Depth))
            DrawDepth(camera, view, width, height);

        var clear = view.Clear == ClearMode.Sky ? ClearMode.Sky : ClearMode.Color;
        var background = view.Clear is ClearMode.Color or ClearMode.Sky ? view.Background : Color.Clear;
        var whole = view with { Clear = clear, Background = background, Target = RenderTexture.Borrow(width, height), Area = default };
        if (HasAny(camera, true))
        {
            Picture.Send(whole with { Part = ViewPart.Solid }, list);
            var changed = Apply(camera, whole.Target!, forSolid: true);
            if (changed != whole.Target)
            {
                Picture.Copy(changed, copy, new View(Matrix4x4.Identity, ClearMode.Nothing, default) { Target = whole.Target }); // whose depths stay
                changed.Return();
            }

            Picture.Send(whole with { Part = ViewPart.Clear, Clear = ClearMode.Nothing }, list);
        }
        else
        {
            Picture.Send(whole, list);
        }

        var result = Apply(camera, whole.Target!, forSolid: false);
        Picture.Copy(result, view.Clear is ClearMode.Color or ClearMode.Sky ? copy : null, view with { ToClip = Matrix4x4.Identity, FromSun = null });
        result.Return();
        return true;
    }

    public static void GiveMemoryBack()
    {
        solids.Clear();
        if (depths != null)
            depths.DestroyNow();
        depths = null;
    }

    /// <returns>The texture with the result. The first one is given back, unless it is the result or is still needed.</returns>
    private static RenderTexture Apply(Camera camera, RenderTexture picture, bool forSolid)
    {
        var first = picture;
        for (var i = 0; i < camera.Object.Components.Count; i++)
        {
            var component = camera.Object.Components[i];
            if (component is not IImageEffect effect || !Works(component, forSolid))
                continue;

            var next = RenderTexture.Borrow(picture.Width, picture.Height);
            if (!component.Run(static (_, call) => call.effect.Draw(call.picture, call.next), (effect, picture, next)))
            {
                next.Return(); // the picture stays as it is
                continue;
            }

            if (picture != first || !forSolid)
                picture.Return();
            picture = next;
        }

        return picture;
    }

    /// <param name="forSolid">Null for effects of both kinds.</param>
    private static bool HasAny(Camera camera, bool? forSolid)
    {
        foreach (var component in camera.Object.Components)
            if (Works(component, forSolid))
                return true;
        return false;
    }

    private static bool Works(Component component, bool? forSolid) =>
        component is IImageEffect effect && component.IsRunning && (forSolid == null || effect.IsForSolid == forSolid);

    private static void DrawDepth(Camera camera, in View view, int width, int height)
    {
        if (depths == null || depths.Width != width || depths.Height != height)
        {
            GiveMemoryBack();
            depths = new RenderTexture(width, height) { Filter = TextureFilter.Nearest };
        }

        solids.Clear();
        foreach (var renderer in Picture.Renderers)
            if (renderer is MeshRenderer && renderer.IsRunning && camera.VisibleLayers.Contains(renderer.Object.Layer))
                solids.Add(renderer);
        Shader.Globals.Set("_CameraDepthTexture", depths);
        Picture.DrawNow(solids, depth, view.ToClip, depths);
    }
}
