using System.Numerics;
using Engine;

namespace ThiefBoard;

/// <summary>
/// A level as its template draws it: rows of places, and the ways between them. o is a place, E an exit, P police, T the
/// thief, G a grandma, B a box; a digit is a light in that state of its cycle. Ways are drawn by -, |, /, ` (falling) and
/// x (crossing). In a lesson, the first piece goes to a, then the last one to b and on to c.
/// </summary>
public sealed class BoardPlan : Component
{
    private static readonly (char Line, int X, int Y)[] directions =
        [('|', 0, -1), ('/', 1, -1), ('-', 1, 0), ('`', 1, 1), ('|', 0, 1), ('/', -1, 1), ('-', -1, 0), ('`', -1, -1)];

    private static readonly Vector2 space = new(568, 640); // that boards fill

    public List<string> rows = [];

    /// <summary>The <see cref="Guide.id"/> of the level; -1 is none.</summary>
    public int lesson = -1;

    public Guide guide = null!;

    /// <summary>What is built; switched off until then.</summary>
    public ChessManager board = null!;

    // What it is built of.
    public MovePoint point = null!;
    public MovePoint exit = null!;
    public UiRect way = null!;
    public PlayerController police = null!;
    public AIController thief = null!;
    public AIController grandma = null!;
    public AIController box = null!;
    public ObstacleController light = null!;

    private readonly Dictionary<(int X, int Y), MovePoint> places = [];
    private Vector2 size;
    private Vector2 cell; // from a letter to the next
    private SceneObject ways = null!;
    private SceneObject points = null!;
    private SceneObject pieces = null!;

    protected override void OnCreate()
    {
        size = new Vector2(rows.Max(static row => row.Length) - 1, rows.Count - 1);
        cell = Vector2.Clamp(space / size, new Vector2(70), new Vector2(92));
        (ways, points, pieces) = (board.Object.GetChild("Ways"), board.Object.GetChild("Points"), board.Object.GetChild("Pieces"));
        for (var y = 0; y < rows.Count; y++)
            for (var x = 0; x < rows[y].Length; x++)
                if (IsPlace(rows[y][x]))
                    AddPlace(x, y);

        foreach (var ((x, y), place) in places)
            Connect(x, y, place);
        foreach (var ((x, y), place) in places)
            AddPiece(rows[y][x], place);

        if (lesson >= 0)
            AddLesson();
        board.Object.Active = true;
    }

    private static bool IsPlace(char letter) => char.IsLetterOrDigit(letter) && letter != 'x';

    private void AddPlace(int x, int y)
    {
        var isExit = rows[y][x] == 'E';
        var place = Scene.Create(isExit ? exit : point, points);
        place.Object.Name = $"{x},{y}";
        ((UiRect)place.Transform).AnchorOffset = new Vector2(x - (size.X / 2), (size.Y / 2) - y) * cell;

        places[(x, y)] = place;
        var manager = board.Get<PointManager>();
        manager.allPoint.Add(place);
        if (isExit)
            manager.endPoint.Add(place);
    }

    private void Connect(int x, int y, MovePoint place)
    {
        foreach (var (line, stepX, stepY) in directions)
        {
            var (toX, toY) = (x + stepX, y + stepY);
            while (LetterAt(toX, toY) is var letter && (letter == line || (letter == 'x' && stepX * stepY != 0)))
                (toX, toY) = (toX + stepX, toY + stepY);

            if ((toX, toY) == (x + stepX, y + stepY) || !places.TryGetValue((toX, toY), out var other))
                continue;

            place.connectPointList.Add(other);
            if (other.connectPointList.Contains(place))
                DrawWay(place.Place, other.Place);
        }
    }

    private char LetterAt(int x, int y) => y >= 0 && y < rows.Count && x >= 0 && x < rows[y].Length ? rows[y][x] : ' ';

    private void DrawWay(Vector2 from, Vector2 to)
    {
        var drawn = Scene.Create(way, ways);
        drawn.AnchorOffset = from;
        drawn.SizeDelta = drawn.SizeDelta with { X = Vector2.Distance(from, to) };
        drawn.LocalAngles = new Vector3(0, 0, MathF.Atan2(to.Y - from.Y, to.X - from.X) * 180 / MathF.PI);
    }

    private void AddPiece(char letter, MovePoint place)
    {
        switch (letter)
        {
            case 'P':
                board.Get<PoliceManager>().polices.Add(Put(police, place));
                break;
            case 'T':
                board.theif = Put(thief, place);
                board.theif.Object.Name = "theif";
                break;
            case 'G':
                board.grandmas.Add(Put(grandma, place));
                break;
            case 'B':
                board.boxs.Add(Put(box, place));
                break;
            case >= '0' and <= '9':
                var added = Put(light, place);
                added.nowIndex = letter - '0';
                board.lightList.Add(added);
                break;
        }
    }

    private T Put<T>(T original, MovePoint place) where T : BaseController
    {
        var piece = Scene.Create(original, pieces);
        piece.NowPoint = place;
        piece.UiRect.AnchorOffset = place.Place;
        return piece;
    }

    private void AddLesson()
    {
        guide.id = lesson;
        var polices = board.Get<PoliceManager>().polices;
        guide.canChoosePlayer.AddRange([.. polices, polices[^1]]);
        guide.canMovePoint.AddRange(
            from place in places
            let letter = rows[place.Key.Y][place.Key.X]
            where letter is >= 'a' and <= 'c'
            orderby letter
            select place.Value);
        guide.Object.Active = true;
    }
}
