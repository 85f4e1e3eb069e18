using Silk.NET.OpenGL;

namespace Engine;

/// <summary>The textures that are on the graphics card.</summary>
internal sealed class TextureStore(GL gl)
{
    private readonly CardStore<Texture, Stored> stored = new(found => gl.DeleteTexture(found.Name));

    /// <summary>Makes a texture the one that shaders read as the given unit.</summary>
    public void Use(Texture texture, int unit)
    {
        gl.ActiveTexture(TextureUnit.Texture0 + unit);
        if (!stored.TryGet(texture, out var found))
        {
            stored[texture] = Upload(texture, gl.GenTexture());
            return;
        }

        gl.BindTexture(TextureTarget.Texture2D, found.Name);
        if (found.Size != (texture.Width, texture.Height))
            found = stored[texture] = Upload(texture, found.Name);
        else if (texture.ChangedRows != default)
            Update(texture);
        if (found.Filter != texture.Filter || found.Wrap != texture.Wrap)
            stored[texture] = Describe(texture, found.Name);
    }

    /// <summary>The card's own name for a texture that cameras draw into.</summary>
    public uint NameOf(RenderTexture texture)
    {
        Use(texture, 0);
        stored.TryGet(texture, out var found);
        return found.Name;
    }

    /// <inheritdoc cref="CardStore{TObject, TStored}.FreeUnowned"/>
    public void FreeUnowned() => stored.FreeUnowned();

    private Stored Upload(Texture texture, uint name)
    {
        gl.BindTexture(TextureTarget.Texture2D, name);
        if (texture is GlyphTexture glyphs)
        {
            Upload(texture, InternalFormat.R8, PixelFormat.Red, glyphs.Coverage);
            gl.TexParameter(TextureTarget.Texture2D, TextureParameterName.TextureSwizzleRgba, [(int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.One, (int)GLEnum.Red]);
        }
        else
        {
            Upload(texture, InternalFormat.Rgba8, PixelFormat.Rgba, texture is RenderTexture ? [] : texture.Look()); // those of the card count
        }

        texture.MarkSeen();
        return Describe(texture, name);
    }

    private void Upload(Texture texture, InternalFormat stored, PixelFormat format, ReadOnlySpan<byte> pixels) =>
        gl.TexImage2D(TextureTarget.Texture2D, 0, stored, (uint)texture.Width, (uint)texture.Height, 0, format, PixelType.UnsignedByte, pixels);

    private void Update(Texture texture)
    {
        var (first, end) = texture.ChangedRows;
        var (format, pixels) = texture is GlyphTexture glyphs ? (PixelFormat.Red, glyphs.Coverage) : (PixelFormat.Rgba, texture.Pixels);
        var row = pixels.Length / texture.Height;
        gl.TexSubImage2D<byte>(TextureTarget.Texture2D, 0, 0, first, (uint)texture.Width, (uint)(end - first), format, PixelType.UnsignedByte, pixels.AsSpan(first * row, (end - first) * row));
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
        return new Stored(name, (texture.Width, texture.Height), texture.Filter, texture.Wrap);
    }

    private readonly record struct Stored(uint Name, (int Width, int Height) Size, TextureFilter Filter, TextureWrap Wrap);
}
