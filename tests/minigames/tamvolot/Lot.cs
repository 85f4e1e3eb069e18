using Engine;
using TamvoLot;

namespace MiniGames.Tests.TamvoLot;

/// <summary>One drive: which car of the level, along its axis to higher cells (1) or lower ones (-1).</summary>
internal readonly record struct Drive(int Car, int Way, bool Leaves);

/// <summary>The lot as a puzzle, without a scene: where its cars stand, and how they can all get out.</summary>
internal sealed class Lot
{
    private const int Most = 20_000; // situations to look at

    private readonly int width;
    private readonly int height;
    private readonly bool[,] blocked;
    private readonly Car?[] cars;

    private Lot(int width, int height)
    {
        (this.width, this.height) = (width, height);
        blocked = new bool[width, height];
        cars = new Car?[LevelObjectsSpawner.MovablesCount];
    }

    /// <summary>Looks at what the game has put on the lot. What opens by itself is as good as open.</summary>
    public static Lot Read()
    {
        var size = LevelController.CurrentLevel.Size;
        var lot = new Lot((int)size.X, (int)size.Y);
        foreach (var obstacle in LevelObjectsSpawner.obstacles.Where(obstacle => !obstacle.isMoving))
            foreach (var (x, y) in CarAt(obstacle.Transform, obstacle.Data.obstacle.size.X, obstacle.Data.obstacle.size.Y).Cells)
                lot.blocked[x, y] = true;
        for (var i = 0; i < lot.cars.Length; i++)
            lot.cars[i] = CarAt(LevelObjectsSpawner.GetCar(i).Transform, 2, LevelObjectsSpawner.GetCar(i).Data.movableObject.size.Y);
        return lot;
    }

    /// <summary>Whether everything stands on cells of its own.</summary>
    public bool IsSound()
    {
        var cells = cars.SelectMany(car => car!.Value.Cells).ToList();
        return cells.TrueForAll(cell => IsInside(cell) && !blocked[cell.X, cell.Y]) && cells.Distinct().Count() == cells.Count;
    }

    /// <summary>The shortest way to empty the lot. Whoever can leave does so at once, since it never is in others' way afterwards.</summary>
    public List<Drive>? Solve()
    {
        var seen = new HashSet<string>();
        var open = new Queue<(Car?[] Cars, List<Drive> Drives)>();
        Add(cars, []);
        for (var looked = 0; looked < Most && open.TryDequeue(out var next); looked++)
        {
            if (next.Cars.All(car => car == null))
                return next.Drives;

            for (var i = 0; i < cars.Length; i++)
                foreach (var way in (int[])[-1, 1])
                    if (next.Cars[i] is { } car && Roll(next.Cars, i, way) is { } rolled && rolled != car)
                        Add([.. next.Cars[..i], rolled, .. next.Cars[(i + 1)..]], [.. next.Drives, new Drive(i, way, Leaves: false)]);
        }

        return null;

        void Add(Car?[] situation, List<Drive> drives)
        {
            situation = [.. situation];
            LetLeave(situation, drives);
            if (seen.Add(string.Join(' ', situation)))
                open.Enqueue((situation, drives));
        }
    }

    private static Car CarAt(Transform thing, float across, float along)
    {
        var isAcross = MathF.Abs(thing.Forward.X) > 0.5f;
        var (sizeX, sizeY) = isAcross ? (along, across) : (across, along);
        var rows = LevelController.CurrentLevel.Size.Y;
        return new Car(
            (int)MathF.Round(thing.Position.X - (sizeX / 2)),
            (int)MathF.Round(rows - thing.Position.Z - (sizeY / 2)),
            (int)sizeX,
            (int)sizeY,
            isAcross);
    }

    private void LetLeave(Car?[] situation, List<Drive> drives)
    {
        for (var i = 0; i < situation.Length; i++)
        {
            foreach (var way in (int[])[-1, 1])
            {
                if (situation[i] == null || Roll(situation, i, way) != null)
                    continue;

                situation[i] = null;
                drives.Add(new Drive(i, way, Leaves: true));
                i = -1; // others may be free now
                break;
            }
        }
    }

    /// <summary>Where a car comes to a stop, or null if it leaves.</summary>
    private Car? Roll(Car?[] situation, int number, int way)
    {
        var car = situation[number]!.Value;
        while (true)
        {
            var next = car.IsAcross ? car with { X = car.X + way } : car with { Y = car.Y + way };
            if (!next.Cells.All(IsInside))
                return null;
            if (next.Cells.Any(cell => blocked[cell.X, cell.Y] || situation.Where((other, i) => i != number && other != null).Any(other => other!.Value.Covers(cell))))
                return car;
            car = next;
        }
    }

    private bool IsInside((int X, int Y) cell) => cell.X >= 0 && cell.Y >= 0 && cell.X < width && cell.Y < height;

    private readonly record struct Car(int X, int Y, int Width, int Height, bool IsAcross)
    {
        public IEnumerable<(int X, int Y)> Cells
        {
            get
            {
                for (var x = X; x < X + Width; x++)
                    for (var y = Y; y < Y + Height; y++)
                        yield return (x, y);
            }
        }

        public bool Covers((int X, int Y) cell) => cell.X >= X && cell.Y >= Y && cell.X < X + Width && cell.Y < Y + Height;
    }
}
