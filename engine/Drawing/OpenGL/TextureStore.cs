using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The textures that are on the graphics card.</summary>
internal sealed class TextureStore(GL gl)
{
    private readonly Dictionary<Texture, Stored> stored = [];

    /// <summary>Makes a texture the one that shaders read as the given unit.</summary>
    public void Use(Texture texture, int unit)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        if (!stored.TryGetValue(texture, out var found))
        {
            stored[texture] = Upload(texture);
            return;
        }

        gl.BindTexture(TextureTarget.Texture2D, found.Name);
        if (texture.ChangedRows != default)
            Update(texture);
        if (found.Filter != texture.Filter || found.Wrap != texture.Wrap)
            stored[texture] = Describe(texture, found.Name);
    }

    /// <summary>The card's own name for a texture that cameras draw into.</summary>
    public uint NameOf(RenderTexture texture)
    {
        Use(texture, 0);
        return stored[texture].Name;
    }

    public void ForgetDestroyed()
    {
        foreach (var (texture, found) in stored)
        {
            if (!texture.IsDestroyed)
                continue;

            gl.DeleteTexture(found.Name);
            stored.Remove(texture);
        }
    }

    private Stored Upload(Texture texture)
    {
        var name = gl.GenTexture();
        gl.BindTexture(TextureTarget.Texture2D, name);
        var pixels = texture is RenderTexture ? [] : texture.Pixels; // those of the card count
        gl.TexImage2D<byte>(TextureTarget.Texture2D, 0, InternalFormat.Rgba8, (uint)texture.Width, (uint)texture.Height, 0, PixelFormat.Rgba, PixelType.UnsignedByte, pixels);
        texture.MarkSeen();
        return Describe(texture, name);
    }

    private void Update(Texture texture)
    {
        var (first, end) = texture.ChangedRows;
        var row = texture.Width * 4;
        gl.TexSubImage2D<byte>(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(end - first), PixelFormat.Rgba, PixelType.UnsignedByte, texture.Pixels.AsSpan(first * row, (end - first) * row));
        texture.MarkSeen();
    }

    private Stored Describe(Texture texture, uint name)
    {
        var filter = (int)(texture.Filter == TextureFilter.Nearest ? GLEnum.Nearest : GLEnum.Linear);
        var wrap = (int)(texture.Wrap switch
        {
            TextureWrap.Repeat => GLEnum.Repeat,
            TextureWrap.Mirror => GLEnum.MirroredRepeat,
            _ => GLEnum.ClampToEdge,
        });
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMinFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureMagFilter, filter);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapS, wrap);
        gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureWrapT, wrap);
        return new Stored(name, texture.Filter, texture.Wrap);
    }

    private readonly record struct Stored(uint Name, TextureFilter Filter, TextureWrap Wrap);
}
