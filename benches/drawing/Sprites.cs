/*
 * Measures how many frames a second the same moving picture reaches, once through the engine's
 * scene objects and once through plain calls of Raylib. Both sides hand Measure an action that
 * draws one frame, and both take their places from PlaceOf and their pixels from MakePixels, so
 * that the way of drawing is what differs. Each side opens a window of its own, and the
 * benchmark's program runs each in a separate process.
 */
using System.Diagnostics;
using System.Numerics;
using Engine;
using Raylib_cs;
using Color = Engine.Color;
using Texture = Engine.Texture;
using Transform = Engine.Transform;

namespace Drawing.Bench;

/// <summary>The same picture drawn twice: 10,000 sprites of 32 pixels that all move in each frame.</summary>
internal static class Sprites
{
    private const int Count = 10_000;
    private const int Size = 32;
    private const int Width = 720;
    private const int Height = 1280;
    private const int WarmUp = 20;
    private const int Frames = 60;

    public static double OurFrameRate()
    {
        using var window = new Window("Sprites", Width, Height);
        using var played = new PlayedGame { Drawing = window };
        var camera = Scene.Create("Camera").Add<Camera>();
        // The camera looks at the middle, (360, 640), with half the height as its size. With one
        // pixel to a unit, the places from PlaceOf then serve as positions in the scene.
        camera.Transform.Position = new Vector3(Width / 2, Height / 2, -10);
        camera.OrthographicSize = Height / 2;

        var sprite = new Texture(Size, Size, MakePixels()).Whole;
        sprite.PixelsPerUnit = 1;
        var movers = new Transform[Count];
        for (var i = 0; i < Count; i++)
        {
            movers[i] = Scene.Create("Sprite").Transform;
            movers[i].Add<SpriteRenderer>().Sprite = sprite;
        }

        return Measure(frame =>
        {
            for (var i = 0; i < Count; i++)
                movers[i].LocalPosition = new Vector3(PlaceOf(i, frame), 0);
            played.RunFrames();
        });
    }

    public static unsafe double TheirFrameRate()
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.None);
        Raylib.InitWindow(Width, Height, "Sprites");
        Texture2D texture;
        // The pointer holds only while the array is pinned. That is long enough, since the texture
        // has its pixels when the call returns.
        fixed (byte* pixels = MakePixels())
            texture = Raylib.LoadTextureFromImage(new Raylib_cs.Image { Data = pixels, Width = Size, Height = Size, Mipmaps = 1, Format = PixelFormat.UncompressedR8G8B8A8 });

        Raylib.SetTextureFilter(texture, Raylib_cs.TextureFilter.Bilinear); // as ours are

        var whole = new Rectangle(0, 0, Size, Size);
        var rate = Measure(frame =>
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Raylib_cs.Color.Black);
            for (var i = 0; i < Count; i++)
                Raylib.DrawTexturePro(texture, whole, new Rectangle(PlaceOf(i, frame), Size, Size), new Vector2(Size / 2), 0, Raylib_cs.Color.White);
            Raylib.EndDrawing();
        });
        Raylib.CloseWindow();
        return rate;
    }

    private static double Measure(Action<int> drawFrame)
    {
        // The first 20 frames are drawn but not timed. The timed ones count from 0 again, so both
        // sides draw the same 60 places; 60 frames in half a second give 120.
        for (var frame = 0; frame < WarmUp; frame++)
            drawFrame(frame);
        var start = Stopwatch.GetTimestamp();
        for (var frame = 0; frame < Frames; frame++)
            drawFrame(frame);
        return Frames / Stopwatch.GetElapsedTime(start).TotalSeconds;
    }

    /// <summary>
    /// The remainders keep places from 0 to 719 and from 0 to 1279, so a sprite that leaves at one
    /// edge comes back at the other. Sprite 100 in frame 10 is at (3730 % 720, 9120 % 1280) = (130,
    /// 160).
    /// </summary>
    private static Vector2 PlaceOf(int sprite, int frame) =>
        new(((sprite * 37) + (frame * 3)) % Width, ((sprite * 91) + (frame * 2)) % Height);

    /// <summary>A white disc on nothing.</summary>
    private static byte[] MakePixels()
    {
        var picture = new Texture(Size, Size);
        // The middle lies between pixels, at 15.5. Pixel (0, 15) is 15.51 away and turns white;
        // the corner, 21.9 away, is left alone.
        for (var y = 0; y < Size; y++)
            for (var x = 0; x < Size; x++)
                if (Vector2.Distance(new Vector2(x, y), new Vector2((Size - 1) / 2f)) < Size / 2)
                    picture[x, y] = Color.White;
        return picture.Pixels;
    }
}
