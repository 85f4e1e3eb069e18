using Engine;

namespace MiniGames.Tests;

/// <summary>
/// Small pictures of a played level, half a second apart, on one sheet: with them, games are judged by those who build them.
/// Tests make films when FILM names a folder (./film).
/// </summary>
internal sealed class Film : IDisposable
{
    private const int Smaller = 4;
    private const int Columns = 12;
    private const int Gap = 4;
    private const int FramesBetween = 30;

    private readonly PlayedGame play;
    private readonly string name;
    private readonly Window window;
    private readonly List<Texture> pictures = [];
    private readonly SceneObject reel;

    private Film(PlayedGame play, string name)
    {
        (this.play, this.name) = (play, name);
        window = new Window(name);
        reel = Scene.Create("Film");
        Scene.Keep(reel);
        reel.Add<Shutter>().Film = this;
    }

    public static string? Folder => Environment.GetEnvironmentVariable("FILM");

    /// <returns>Null where nobody asks for films, or only for those of other levels.</returns>
    public static Film? Begin(PlayedGame play, string game, int level)
    {
        var test = TestContext.Current.Test?.TestDisplayName.Split('.')[^1] ?? "";
        var asked = Environment.GetEnvironmentVariable("FILMED_LEVEL");
        if (Folder == null || (asked is { Length: > 0 } && asked != level.ToString()))
            return null;

        var words = string.Concat(test.Select(letter => char.IsLetterOrDigit(letter) ? letter : '-')).Trim('-');
        return new Film(play, $"{game}-{level:00}-{words[..Math.Min(words.Length, 80)]}");
    }

    public void Dispose()
    {
        if (pictures.Count > 0)
        {
            Directory.CreateDirectory(Folder!);
            File.WriteAllBytes(Path.Combine(Folder!, name + ".png"), Arrange().ToPng());
        }

        play.Drawing = null;
        window.Dispose();
    }

    private Texture Arrange()
    {
        int width = pictures[0].Width + Gap, height = pictures[0].Height + Gap, columns = Math.Min(Columns, pictures.Count);
        var sheet = new Texture(columns * width, (pictures.Count + columns - 1) / columns * height);
        sheet.Fill(Color.White);
        for (var i = 0; i < pictures.Count; i++)
            for (var row = 0; row < pictures[i].Height; row++)
            {
                var line = pictures[i].Pixels.AsSpan(row * pictures[i].Width * 4, pictures[i].Width * 4);
                line.CopyTo(sheet.Pixels.AsSpan(((((i / columns * height) + row) * sheet.Width) + (i % columns * width)) * 4));
            }
        return sheet;
    }

    private static Texture Shrink(Texture picture)
    {
        var small = new Texture(picture.Width / Smaller, picture.Height / Smaller);
        for (var y = 0; y < small.Height; y++)
            for (var x = 0; x < small.Width; x++)
                for (var part = 0; part < 4; part++)
                {
                    var sum = 0;
                    for (var i = 0; i < Smaller * Smaller; i++)
                        sum += picture.Pixels[((((y * Smaller) + (i / Smaller)) * picture.Width) + (x * Smaller) + (i % Smaller)) * 4 + part];
                    small.Pixels[(((y * small.Width) + x) * 4) + part] = (byte)(sum / (Smaller * Smaller));
                }
        return small;
    }

    /// <summary>Only the frames that are kept are drawn.</summary>
    private sealed class Shutter : Component
    {
        public Film Film = null!;
        private int frames;

        protected override void OnUpdate()
        {
            if (frames++ % FramesBetween == 0)
            {
                Film.play.Drawing = Film.window;
            }
            else if (frames % FramesBetween == 2)
            {
                Film.pictures.Add(Shrink(Film.window.Capture()));
                Film.play.Drawing = null;
            }
        }
    }
}
