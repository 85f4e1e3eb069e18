using System.Runtime.InteropServices;
using SkiaSharp;

namespace Pack.Pictures;

/// <summary>A picture in the making: four bytes a pixel (red, green, blue, opacity), row by row from the top.</summary>
internal sealed class Pixels(int width, int height)
{
    private readonly uint[] colors = new uint[width * height];

    public int Width => width;

    public int Height => height;

    private SKImageInfo Info => new(width, height, SKColorType.Rgba8888, SKAlphaType.Unpremul);

    public static Pixels Draw(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        draw(surface.Canvas);

        var pixels = new Pixels(width, height);
        pixels.Use(address => surface.ReadPixels(pixels.Info, address, width * 4, 0, 0));
        pixels.SpreadColors();
        return pixels;
    }

    /// <summary>Copies a picture to a place here, and its outermost pixels on into a rim round it.</summary>
    public void Paste(Pixels picture, int left, int top, int rim)
    {
        for (var y = -rim; y < picture.Height + rim; y++)
            for (var x = -rim; x < picture.Width + rim; x++)
                this[left + x, top + y] = picture[Math.Clamp(x, 0, picture.Width - 1), Math.Clamp(y, 0, picture.Height - 1)];
    }

    public byte[] ToPng()
    {
        byte[] file = [];
        Use(address =>
        {
            using var pixmap = new SKPixmap(Info, address);
            using var data = pixmap.Encode(new SKPngEncoderOptions(SKPngEncoderFilterFlags.Up, zLibLevel: 4))!;
            file = data.ToArray();
        });
        return file;
    }

    private uint this[int x, int y]
    {
        get => colors[(y * width) + x];
        set => colors[(y * width) + x] = value;
    }

    /// <summary>
    /// Gives the invisible pixels next to visible ones their colour. When a picture is drawn larger, smaller or turned,
    /// neighbours mix, and the black of empty pixels would show as a dark seam.
    /// </summary>
    private void SpreadColors()
    {
        var before = (uint[])colors.Clone();
        for (var y = 0; y < height; y++)
            for (var x = 0; x < width; x++)
                if (before[(y * width) + x] >> 24 == 0)
                    this[x, y] = VisibleNeighbour(before, x, y) & 0xffffff;
    }

    private uint VisibleNeighbour(uint[] all, int x, int y)
    {
        uint clearest = 0;
        for (var otherY = Math.Max(0, y - 1); otherY <= Math.Min(height - 1, y + 1); otherY++)
            for (var otherX = Math.Max(0, x - 1); otherX <= Math.Min(width - 1, x + 1); otherX++)
                if (all[(otherY * width) + otherX] >> 24 > clearest >> 24)
                    clearest = all[(otherY * width) + otherX];
        return clearest;
    }

    private void Use(Action<IntPtr> action)
    {
        var handle = GCHandle.Alloc(colors, GCHandleType.Pinned);
        try
        {
            action(handle.AddrOfPinnedObject());
        }
        finally
        {
            handle.Free();
        }
    }
}
