/*
 * Builds one page at a time into the content of a scroll view. Open clears the old page and starts
 * an iterator that fills the new one: ShowPalette, ShowFolder or ShowFigure. In a folder, files
 * are grouped by the cell that suits them, and a tap ends in Use, which plays a sound, opens the
 * page of a figure or replays an effect. The iterator stays in filling, so that GoBack can finish
 * a page at once and scroll it to where it was.
 */
using System.Text.Json.Nodes;
using Engine;

namespace Showcase.Kit;

/// <summary>Shows the kit page by page: its palette, then each of its folders. A tap on a figure leads to all that it can do.</summary>
public sealed class KitBrowser : Component
{
    private const string Root = "common";
    private const string Palette = "palette";
    private const int CellsPerFrame = 4; // so that a page is there at once, and fills while it is looked at

    public Text Title = null!;
    public Text Count = null!;
    public Button Back = null!;
    public Button Next = null!;
    public ScrollView List = null!;

    public SceneObject Heading = null!;
    public SceneObject Grid = null!;
    public SceneObject Swatch = null!;
    public SceneObject Picture = null!;
    public SceneObject Place = null!;
    public SceneObject Thing = null!;
    public SceneObject Control = null!;
    public SceneObject Stage = null!;
    public SceneObject Key = null!;

    private readonly List<string> pages = [Palette];
    private int page;
    private float height; // to which the page was scrolled when a figure was opened
    private bool showsFigure;
    private IEnumerator<Wait>? filling;
    /// <summary>
    /// The key last tapped for a sound. OnUpdate lets its mark follow the SoundSource, so it goes
    /// out by itself when the sound ends.
    /// </summary>
    private Exhibit? sounding;

    private SceneObject Content => List.Content!.Object;

    /// <summary>Goes on by so many pages.</summary>
    public void Turn(int by)
    {
        // Adding the count keeps the remainder from going negative: from page 0 of 6, -1 gives 5.
        // The iterators made below run nothing until Open has cleared the page.
        page = (page + by + pages.Count) % pages.Count;
        Open(pages[page], $"{page + 1} of {pages.Count}", page == 0 ? ShowPalette() : ShowFolder($"{Root}/{pages[page]}"));
    }

    protected override void OnStart()
    {
        pages.AddRange(Directory.GetDirectories(Path.Combine(Assets.Folder, Root)).Select(folder => Path.GetFileName(folder)).Order(StringComparer.Ordinal));
        Back.Clicked.Add(GoBack);
        Next.Clicked.Add(() => Turn(1));
        Turn(0);
    }

    protected override void OnUpdate()
    {
        if (sounding != null && sounding.IsOn != Get<SoundSource>().IsPlaying)
            sounding.IsOn = !sounding.IsOn;
    }

    private void GoBack()
    {
        if (!showsFigure)
        {
            Turn(-1);
            return;
        }

        // The page is there as it was left.
        Turn(0);
        // The rest is made now and not over frames, as the old height can only be reached once the
        // content is long enough. The offset goes in last, since Open has set it to 0.
        while (filling!.MoveNext())
            continue;
        List.Content!.RebuildLayout();
        List.Content.AnchorOffset = new(0, height);
    }

    private void Open(string title, string count, IEnumerator<Wait> content)
    {
        // The old filling must stop first, or it would go on adding cells to the new page.
        StopRoutines();
        Get<SoundSource>().Stop();
        // Backwards, since a destroyed child leaves the list and the later ones would move up.
        for (var i = Content.Children.Count - 1; i >= 0; i--)
            Content.Children[i].DestroyNow();

        (Title.Content, Count.Content) = (title, count);
        List.StopMovement();
        List.Content!.AnchorOffset = default;
        showsFigure = false;
        Next.Object.Active = true;
        filling = content;
        StartRoutine(content);
    }

    private IEnumerator<Wait> ShowPalette()
    {
        var palette = JsonNode.Parse(Assets.Get<TextAsset>($"{Root}/{Palette}.json").Text)!.AsObject();
        foreach (var (hue, steps) in palette)
        {
            // Only objects of steps and colours become a grid, and "roles" is left out even if it
            // is one.
            if (steps is not JsonObject colors || hue == "roles")
                continue;

            var grid = AddGrid(hue, Swatch);
            foreach (var (step, color) in colors)
                if (step != "on")
                    AddCell(grid, Swatch).ShowColor(step, color!.GetValue<string>());
            yield return Wait.Frame;
        }
    }

    private IEnumerator<Wait> ShowFolder(string top)
    {
        // Counts over the whole page, so the pause comes after each fourth cell, whichever grid it
        // is in.
        var made = 0;
        foreach (var folder in FoldersIn(top))
        {
            var title = folder;
            // A grid has one cell size, so files are grouped by cell. False sorts before true,
            // which puts pictures last; the other groups keep the order in which they first came
            // up.
            foreach (var alike in FilesIn(folder).GroupBy(CellFor).OrderBy(group => group.Key == Picture))
            {
                // These have no cell, such as the middle layer of a ground, which is shown along
                // with the back one.
                if (alike.Key == null)
                    continue;

                var grid = AddGrid(title, alike.Key);
                // Only the first grid of a folder gets the heading.
                title = "";
                foreach (var path in alike)
                {
                    var exhibit = AddCell(grid, alike.Key);
                    exhibit.Show(path);
                    exhibit.Tapped = () => Use(exhibit, path);
                    if (++made % CellsPerFrame == 0)
                        yield return Wait.Frame;
                }
            }
        }
    }

    /// <summary>Without those that hold the parts of what stands beside them.</summary>
    private static IEnumerable<string> FoldersIn(string top) =>
        Directory.GetDirectories(Path.Combine(Assets.Folder, top), "*", SearchOption.AllDirectories)
            .Where(folder => !File.Exists(folder + ".template"))
            .Select(PathOf).Order(StringComparer.Ordinal).Prepend(top);

    private static IEnumerable<string> FilesIn(string folder) =>
        Directory.GetFiles(Path.Combine(Assets.Folder, folder)).Select(PathOf).OrderBy(Path.GetFileNameWithoutExtension, StringComparer.Ordinal);

    private IEnumerator<Wait> ShowFigure(string path)
    {
        var stage = AddCell(AddGrid(path, Stage), Stage);
        stage.Show(path);
        var figure = new DressedFigure(stage, path);
        stage.Tapped = figure.Replay;

        AddKeys("Clips", figure.Clips, (_, name) => figure.Play(name));
        AddKeys("Gear", figure.Gear, (key, name) => key.IsOn = figure.PutOnOrOff(name));
        // Nothing is spread over frames here; the yield only makes this an iterator, which Open
        // takes.
        yield break;
    }

    private void AddKeys(string title, IReadOnlyList<string> names, Action<Exhibit, string> action)
    {
        if (names.Count == 0)
            return;

        var grid = AddGrid(title, Key);
        foreach (var name in names)
        {
            var key = AddCell(grid, Key);
            key.Label.Content = name;
            key.Tapped = () => action(key, name);
        }
    }

    /// <summary>
    /// Other code looks for forward slashes, as in "/icons/", so the backslashes of Windows are
    /// turned.
    /// </summary>
    private static string PathOf(string file) => Path.GetRelativePath(Assets.Folder, file).Replace('\\', '/');

    /// <summary>
    /// The result is both the cell to copy and the key to group by; null leaves the file out.
    /// </summary>
    private SceneObject? CellFor(string path) => Path.GetExtension(path) switch
    {
        ".wav" => Key,
        ".template" => Assets.Get<SceneObject>(path).Transform is UiRect ? Control : Thing,
        ".sprite" when path.StartsWith("common/cards/", StringComparison.Ordinal) => Thing,
        ".sprite" => Exhibit.LayerOf(path) switch { null => Picture, 0 => Place, _ => null },
        _ => null,
    };

    private SceneObject AddGrid(string title, SceneObject cell)
    {
        if (title != "")
            Scene.Create(Heading, Content).Get<Text>().Content = title;
        var grid = Scene.Create(Grid, Content);
        grid.Get<GridLayout>().CellSize = ((UiRect)cell.Transform).SizeDelta;
        return grid;
    }

    private static Exhibit AddCell(SceneObject grid, SceneObject cell) => Scene.Create(cell, grid).Get<Exhibit>();

    private void Use(Exhibit exhibit, string path)
    {
        if (Assets.Find<SoundClip>(path) is var sound && sound != null)
        {
            Play(exhibit, sound);
        }
        else if (exhibit.IsFigure)
        {
            // Read before Open sets it to 0. The fields below are set after Open, which resets
            // showsFigure and the Next button.
            var scrolled = List.Content!.AnchorOffset.Y;
            Open(Path.GetFileNameWithoutExtension(path), "Tap what it shall do", ShowFigure(path));
            (height, showsFigure, Next.Object.Active) = (scrolled, true, false);
        }
        else
        {
            exhibit.Replay();
        }
    }

    /// <summary>A second tap ends it.</summary>
    private void Play(Exhibit key, SoundClip sound)
    {
        var source = Get<SoundSource>();
        // Asked before Stop, after which nothing would be playing. A new key isn't marked here;
        // OnUpdate does that once the source plays.
        var ends = source.IsPlaying && source.Clip == sound;
        source.Stop();
        if (sounding != null)
            sounding.IsOn = false;

        (sounding, source.Clip) = (key, sound);
        if (!ends)
            source.Play();
    }
}
