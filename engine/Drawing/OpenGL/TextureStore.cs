using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The textures that are on the graphics card.</summary>
internal sealed class TextureStore(GL gl)
{
    private readonly Dictionary<Texture, uint> stored = [];

    /// <summary>Makes a texture the one that shaders read as the given unit.</summary>
    public void Use(Texture texture, int unit)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        if (stored.TryGetValue(texture, out var name))
            gl.BindTexture(TextureTarget.Texture2D, name);
        else
            stored[texture] = Upload(texture);
    }

    public void ForgetDestroyed()
    {
        foreach (var (texture, name) in stored)
        {
            if (!texture.IsDestroyed)
                continue;

            gl.DeleteTexture(name);
            stored.Remove(texture);
        }
    }

    private uint Upload(Texture texture)
    {
        var name = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, name);
        gl.TexImage2D<byte>(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, texture.Pixels);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, (int)GLEnum.Linear);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, (int)GLEnum.ClampToEdge);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, (int)GLEnum.ClampToEdge);
        return name;
    }
}
