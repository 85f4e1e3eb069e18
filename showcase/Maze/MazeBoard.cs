/*
 * Runs endless rounds in which a doll fetches treasures from a maze read from Rows. OnStart sizes
 * the grid, makes tiles and walls and starts Play, which picks a goal, asks the PathFindingPlayer
 * for a route and waits for Walk. The route comes back through pathHandle into the field way,
 * which Play and Walk share. A tap sets asked through the handler of the tile; Walk then ends
 * after its current step, and Play heads for the tapped cell.
 */
using System.Numerics;
using Engine;
using War.Game;

namespace Showcase.Maze;

/// <summary>
/// Builds a maze of a drawing and lets a doll fetch what lies in it. Ways end on coins, "o", and in front of chests, "c".
/// A tap on a cell sends the doll there first.
/// </summary>
public sealed class MazeBoard : Component
{
    /// <summary>
    /// The top row comes first, and "#" is a wall. The first row sets the width, so the others must
    /// be as long.
    /// </summary>
    public List<string> Rows = [];
    public Transform Doll = null!;

    private const float CellSize = 0.72f;
    private const float Pace = 1.8f;

    private readonly Dictionary<Vector2, SceneObject> treasures = [];
    private readonly List<SceneObject> opened = [];
    private GameManager game = null!;
    private PathFindingPlayer player = null!;
    private Animation figure = null!;
    private List<Vector2> way = [];
    /// <summary>
    /// The cell that the doll last reached, from which the next route starts.
    /// </summary>
    private Vector2 place = new(7, 9);
    private Vector2? asked;

    protected override void OnStart()
    {
        game = Get<GameManager>();
        player = Get<PathFindingPlayer>();
        player.pathHandle = (_, _, cells) => way = cells;
        figure = Doll.Get<Animation>(In.AllChildren);

        (game.gridWidth, game.gridHeight) = (Rows[0].Length, Rows.Count);
        // The width and height must be set before this, and before PointOf is used.
        game.InitMazeArray();
        Doll.Position = PointOf(place);
        game.AddMapTile(Transform);
        MakeTiles();
        MakeWalls();
        StartRoutine(Play());
    }

    protected override void OnUpdate()
    {
        if (!Input.WasPressed(Key.MouseLeft))
            return;

        var point = Camera.Main!.ScreenToWorld(Input.Pointer, 10) / CellSize;
        // Undoes PointOf: in a maze 15 wide, a world x of 1.44 is 2 cells from the middle, so 2 +
        // 7 = 9.
        var cell = new Vector2(MathF.Round(point.X + ((game.gridWidth - 1) / 2f)), MathF.Round(point.Y + ((game.gridHeight - 1) / 2f)));
        // The bounds are checked first, as IsWall would fail outside the drawing.
        if (cell.X >= 0 && cell.X < game.gridWidth && cell.Y >= 0 && cell.Y < game.gridHeight && !IsWall((int)cell.X, (int)cell.Y))
            TileAt(cell).OnTouched();
    }

    private void MakeTiles()
    {
        var template = Assets.Get<SceneObject>("Maze/tile.template");
        for (var x = 0; x < game.gridWidth; x++)
            for (var y = 0; y < game.gridHeight; y++)
            {
                var cell = new Vector2(x, y);
                var tile = Scene.Create(template, Object);
                tile.Name = $"{x}_{y}";
                tile.Transform.Position = PointOf(cell);
                tile.Get<MapGrid>().onTouchItem = (_, _) => asked = cell;
                // Walls are given 1 and open cells 0.
                game.SetReachable(x, y, IsWall(x, y) ? 1 : 0);
            }
    }

    /// <summary>One wall for each straight line of the drawing.</summary>
    private void MakeWalls()
    {
        for (var y = 0; y < game.gridHeight; y++)
            MakeWalls(new Vector2(0, y), Vector2.UnitX, game.gridWidth);
        for (var x = 0; x < game.gridWidth; x++)
            MakeWalls(new Vector2(x, 0), Vector2.UnitY, game.gridHeight);
    }

    private void MakeWalls(Vector2 from, Vector2 way, int length)
    {
        var start = 0;
        // Goes one step past the end to close a run that touches the edge. In "###.#" the first
        // run gives a wall of 2 steps from centre to centre. The single cell gives none, since
        // each cell of an upright wall is such a run in its row.
        for (var i = 0; i <= length; i++)
        {
            var cell = from + (way * i);
            if (i < length && IsWall((int)cell.X, (int)cell.Y))
                continue;
            if (i - start > 1)
                MakeWall(from + (way * start), way, i - start - 1);
            start = i + 1;
        }
    }

    private void MakeWall(Vector2 from, Vector2 way, int cells)
    {
        const float thickness = 0.4f;
        var wall = Scene.Create(Assets.Get<SceneObject>("Maze/wall.template"), Object);
        wall.Transform.Position = PointOf(from) - (new Vector3(way, 0) * thickness / 2);
        wall.Transform.LocalAngles = new Vector3(0, 0, way == Vector2.UnitY ? 90 : 0);
        // Two steps give 2 * 0.72 + 0.4 = 1.84, so that the ends reach 0.2 past the outer centres
        // and corners close.
        foreach (var picture in wall.FindAll<SpriteRenderer>(In.Children))
            picture.Size = new Vector2((cells * CellSize) + thickness, thickness);
        // Moved in the world after the wall is turned, so the shade falls downwards on upright
        // walls too.
        wall.GetChild("Shade").Transform.Position -= new Vector3(0, 0.08f, 0);
    }

    private IEnumerator<Wait> Play()
    {
        while (true)
        {
            PlaceTreasures();
            while (treasures.Count > 0)
            {
                yield return Wait.Seconds(0.5f);
                var goal = asked ?? treasures.Keys.First();
                // Cleared before the walk, which would otherwise skip its steps.
                asked = null;
                player.GetPathRoute(place, goal);
                foreach (var cell in way.Skip(1))
                    TileAt(cell).SetColor(Color.White);
                yield return Wait.For(StartRoutine(Walk()));
                // Takes what lies underfoot, and also a goal one cell away, since the doll halts
                // in front of chests; a diagonal is 1.41 and too far. The list is a copy because
                // Take removes from treasures.
                foreach (var near in treasures.Keys.Where(cell => cell == place || (cell == goal && Vector2.Distance(cell, place) <= 1)).ToList())
                    Take(near);
            }

            figure.Play("win");
            yield return Wait.Seconds(3);
            figure.Play("idle");
        }
    }

    private IEnumerator<Wait> Walk()
    {
        figure.Play("walk");
        foreach (var cell in way.Skip(1))
        {
            // After a tap the rest isn't walked, yet each cell still loses its colour. A step
            // takes 0.72 / 1.8 = 0.4 seconds.
            if (asked == null)
            {
                yield return Wait.For(Doll.MoveTo(PointOf(cell), CellSize / Pace).Ease(Ease.Linear));
                place = cell;
            }

            TileAt(cell).SetColor(Color.Clear);
        }

        figure.Play("idle");
    }

    private void PlaceTreasures()
    {
        // Chests opened in the last round stay in view until here.
        opened.ForEach(static chest => chest.Destroy());
        opened.Clear();
        for (var x = 0; x < game.gridWidth; x++)
            for (var y = 0; y < game.gridHeight; y++)
                if (SignAt(x, y) is 'o' or 'c')
                    Place(new Vector2(x, y), isChest: SignAt(x, y) == 'c');
    }

    private void Place(Vector2 cell, bool isChest)
    {
        var tile = TileAt(cell);
        tile.eventSid = isChest ? 1 : 0;
        tile.autoEventSid[0] = isChest ? 0 : 1;
        var treasure = treasures[cell] = Scene.Create(Assets.Get<SceneObject>(isChest ? "Maze/chest.template" : "Maze/coin.template"), Object);
        treasure.Transform.Position = PointOf(cell) - new Vector3(0, isChest ? 0.25f : 0, 0);
    }

    private void Take(Vector2 cell)
    {
        treasures.Remove(cell, out var treasure);
        TileAt(cell).autoEventSid[0] = 0;
        Scene.Create(Assets.Get<SceneObject>("common/effects/sparkle.template")).Transform.Position = PointOf(cell);
        if (SignAt((int)cell.X, (int)cell.Y) == 'o')
        {
            treasure!.Destroy();
            return;
        }

        treasure!.Get<SpriteRenderer>().Sprite = Assets.Get<Sprite>("common/things/loot/chest-open.sprite");
        opened.Add(treasure);
    }

    /// <summary>
    /// Centres the maze on the origin: of 15 columns, column 0 lies at -7 * 0.72 = -5.04.
    /// </summary>
    private Vector3 PointOf(Vector2 cell) =>
        new((cell - (new Vector2(game.gridWidth - 1, game.gridHeight - 1) / 2)) * CellSize, 0);

    /// <summary>
    /// Whole coordinates print without decimals, so (7, 9) gives 7_9, the name set in MakeTiles.
    /// </summary>
    private MapGrid TileAt(Vector2 cell) => game.GetTargetMapGrid($"{cell.X}_{cell.Y}")!.Get<MapGrid>();

    /// <summary>
    /// Cells count from the bottom but the drawing from the top, so y 0 is its last row.
    /// </summary>
    private char SignAt(int x, int y) => Rows[Rows.Count - 1 - y][x];

    private bool IsWall(int x, int y) => SignAt(x, y) == '#';
}
