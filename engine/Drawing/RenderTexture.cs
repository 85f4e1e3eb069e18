namespace Engine;

/// <summary>A texture that cameras draw into. Its <see cref="Texture.Pixels"/> are those of the last <see cref="Read"/>.</summary>
public sealed class RenderTexture(int width, int height) : Texture(width, height)
{
    private static readonly List<RenderTexture> idle = [];
    private int idleSince;

    /// <summary>One for a short time; give it back with <see cref="Return"/>. What it shows is left from others.</summary>
    public static RenderTexture Borrow(int width, int height)
    {
        var index = idle.FindIndex(texture => texture.Width == width && texture.Height == height && !texture.IsDestroyed);
        if (index < 0)
            return new RenderTexture(width, height);

        var found = idle[index];
        idle.RemoveAt(index);
        (found.Filter, found.Wrap) = (TextureFilter.Smooth, TextureWrap.Clamp);
        return found;
    }

    public void Return()
    {
        idleSince = Time.Frame;
        if (!idle.Contains(this)) // or two would draw into it
            idle.Add(this);
    }

    /// <summary>Brings its pixels into memory. Without a window, nothing is drawn, and they stay as they are.</summary>
    public void Read() => Picture.Drawing?.Read(this);

    /// <summary>Fills it with another texture, as a material changes that.</summary>
    public void Draw(Texture source, Material? material = null) => Picture.Copy(source, this, material);

    internal static void DestroyIdle()
    {
        foreach (var texture in idle)
            texture.DestroyNow();
        idle.Clear();
    }

    /// <summary>To be called once a frame. When the window changes its size, nobody borrows the old ones again.</summary>
    internal static void DestroyUnused()
    {
        for (var i = idle.Count - 1; i >= 0; i--)
        {
            if (idle[i].idleSince == Time.Frame)
                continue;

            idle[i].DestroyNow();
            idle.RemoveAt(i);
        }
    }
}
