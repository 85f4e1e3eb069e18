using System.Numerics;
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A shadow map, or how far the sun's light gets: a texture of depths, in which shaders look up whether a place lies in the shadow.</summary>
internal sealed unsafe class SunMap(GL gl)
{
    /// <summary>The last texture unit that every card has; the pictures of shaders take the first ones.</summary>
    public const int Unit = 15;

    private uint buffer;
    private uint texture;
    private int size;
    private (Matrix4x4 FromSun, int Casters, int Resolution) drawn;

    /// <summary>Turns places of the world into places of the map.</summary>
    public Matrix4x4 ToMap { get; private set; }

    /// <summary>The length of its pixels in the world.</summary>
    public float Grain { get; private set; }

    /// <summary>Whether it must be drawn anew for these things, seen so.</summary>
    public bool IsOld(in Matrix4x4 fromSun, int casters)
    {
        var wanted = (fromSun, casters, SceneSettings.Current.ShadowResolution);
        var isOld = drawn != wanted;
        drawn = wanted;
        return isOld;
    }

    public void Begin(in Matrix4x4 fromSun)
    {
        Fit(Math.Clamp(SceneSettings.Current.ShadowResolution, 64, 4096));
        ToMap = fromSun * new Matrix4x4(0.5f, 0, 0, 0, 0, 0.5f, 0, 0, 0, 0, 1, 0, 0.5f, 0.5f, 0, 1);
        Grain = 2 / Math.Min(new Vector3(fromSun.M11, fromSun.M21, fromSun.M31).Length(), new Vector3(fromSun.M12, fromSun.M22, fromSun.M32).Length()) / size;
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, buffer);
        gl.Viewport(0, 0, (uint)size, (uint)size);
        gl.Clear(ClearBufferMask.DepthBufferBit);
    }

    /// <summary>Puts the map where shaders read it.</summary>
    public void Use()
    {
        gl.ActiveTexture(TextureUnit.Texture0 + Unit);
        gl.BindTexture(TextureTarget.Texture2D, texture);
        SoftenEdges(SceneSettings.Current.Shadows == ShadowQuality.Soft);
    }

    public void GiveMemoryBack()
    {
        Free();
        (size, drawn) = (0, default);
    }

    private void SoftenEdges(bool soft)
    {
        var filter = (int)(soft ? GLEnum.Linear : GLEnum.Nearest);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, filter);
    }

    private void Fit(int wanted)
    {
        if (size == wanted)
            return;

        Free();
        size = wanted;
        texture = gl.GenTexture();
        gl.ActiveTexture(TextureUnit.Texture0);
        gl.BindTexture(TextureTarget.Texture2D, texture);
        gl.TexImage2D(TextureTarget.Texture2D, 0, InternalFormat.DepthComponent24, (uint)size, (uint)size, 0, PixelFormat.DepthComponent, PixelType.UnsignedInt, null);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareMode, (int)GLEnum.CompareRefToTexture);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureCompareFunc, (int)GLEnum.Lequal);

        buffer = gl.GenFramebuffer();
        gl.BindFramebuffer(FramebufferTarget.Framebuffer, buffer);
        gl.FramebufferTexture2D(FramebufferTarget.Framebuffer, FramebufferAttachment.DepthAttachment, TextureTarget.Texture2D, texture, 0);
        gl.DrawBuffer(DrawBufferMode.None);
        gl.ReadBuffer(ReadBufferMode.None);
    }

    private void Free()
    {
        gl.DeleteTexture(texture);
        gl.DeleteFramebuffer(buffer);
        (texture, buffer) = (0, 0); // others may get these names next
    }
}
