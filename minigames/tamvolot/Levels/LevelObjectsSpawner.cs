using Engine;

namespace TamvoLot;

/// <summary>Puts the cars and obstacles of a level in their places and takes them away, at once or one after the other.</summary>
public static class LevelObjectsSpawner
{
    private static readonly Color[] colors = [Bytes(105, 56, 0), Bytes(42, 82, 105), Bytes(75, 105, 59), Bytes(105, 101, 27), Bytes(105, 6, 0)];

    /// <summary>The cars still in play, in the order in which they came.</summary>
    public static List<MovableController> movables => Now.Movables;

    public static List<ObstacleController> obstacles => Now.Obstacles;

    public static Dictionary<MovableObjectData, MovableController.State> savedMovables => Now.SavedMovables;

    public static int MovablesCount => movables.Count;

    public static bool IsMovablesEmpty => movables.Count == 0;

    public static MovableController GetCar(int index) => movables[index];

    public static void SpawnObstacles(bool scaled)
    {
        obstacles.Clear();
        LevelPoolHandler.ReturnObstaclesToPool();
        foreach (var data in LevelController.CurrentLevel.obstacles)
        {
            var obstacle = LevelPoolHandler.GetObstaclePool(data.obstacle).Take().Get<ObstacleController>();
            obstacle.Init(data);
            SetSize(obstacle, scaled);
            obstacles.Add(obstacle);
        }
    }

    public static void SpawnCars(bool scaled)
    {
        movables.Clear();
        LevelPoolHandler.ReturnMovablesToPool();
        foreach (var data in LevelController.CurrentLevel.movableObjects)
        {
            var car = LevelPoolHandler.GetMovablePool(data.movableObject).Take().Get<MovableController>();
            car.Init(data, ColorOf(data));
            SetSize(car, scaled);
            movables.Add(car);
        }
    }

    public static void RemoveCar(MovableController movable)
    {
        movables.Remove(movable);
        movable.Disable();
    }

    public static void DisableMovables()
    {
        foreach (var movable in movables)
            movable.Disable();
    }

    public static void SetInteractables(MovableController car)
    {
        foreach (var movable in movables)
            movable.SetInteractable(movable == car);
    }

    public static void ResetInteractables()
    {
        foreach (var movable in movables)
            movable.SetInteractable(true);
    }

    public static void SaveCars()
    {
        savedMovables.Clear();
        foreach (var movable in movables)
        {
            savedMovables[movable.Data] = movable.CreateState();
            movable.Disable();
        }

        movables.Clear();
        LevelPoolHandler.ReturnMovablesToPool();
    }

    public static void RestoreCarsFromSave()
    {
        foreach (var (data, state) in savedMovables)
        {
            var car = LevelPoolHandler.GetMovablePool(data.movableObject).Take().Get<MovableController>();
            car.Init(state, data, ColorOf(data));
            movables.Add(car);
        }
    }

    internal static void Clear()
    {
        movables.Clear();
        obstacles.Clear();
        savedMovables.Clear();
    }

    internal static IEnumerator<Wait> BounceCars()
    {
        SpawnCars(scaled: false);
        var (cars, pause) = (movables.ToArray(), PauseFor(movables.Count));
        for (var i = 0; i < cars.Length; i++)
        {
            Grow(cars[i]);
            GameAudioController.PlayBounceSpawn(PitchOf(i, cars.Length));
            yield return Wait.Seconds(pause);
        }

        yield return Wait.Seconds((pause * cars.Length) + 0.5f);
    }

    internal static IEnumerator<Wait> BounceObstacles()
    {
        SpawnObstacles(scaled: false);
        var (all, pause) = (obstacles.ToArray(), PauseFor(obstacles.Count));
        for (var i = 0; i < all.Length; i++)
        {
            Grow(all[i]);
            GameAudioController.PlayBounceSpawn(PitchOf(i, all.Length));
            yield return Wait.Seconds(pause);
        }
    }

    internal static IEnumerator<Wait> HideCars()
    {
        var (cars, pause) = (movables.ToArray(), PauseFor(movables.Count));
        foreach (var car in cars)
            car.Stop(); // one that reached its goal meanwhile would count as finished
        for (var i = 0; i < cars.Length; i++)
        {
            Shrink(cars[i], cars[i].Disable);
            GameAudioController.PlayBounceHide(PitchOf(i, cars.Length));
            yield return Wait.Seconds(pause);
        }

        yield return Wait.Seconds((pause * movables.Count) + 0.5f);
        movables.Clear();
    }

    internal static IEnumerator<Wait> HideObstacles()
    {
        var (all, pause) = (obstacles.ToArray(), PauseFor(obstacles.Count));
        for (var i = 0; i < all.Length; i++)
        {
            Shrink(all[i], all[i].Disable);
            GameAudioController.PlayBounceHide(PitchOf(i, all.Length));
            yield return Wait.Seconds(pause);
        }

        yield return Wait.Seconds((pause * obstacles.Count) + 0.5f);
        obstacles.Clear();
        LevelPoolHandler.ReturnObstaclesToPool();
    }

    /// <summary>Seconds from one to the next. The more there are, the quicker they follow.</summary>
    internal static float PauseFor(int count) => count switch
    {
        < 5 => 0.05f,
        < 10 => 0.03f,
        _ => 0.016f,
    };

    /// <summary>By its place in the level.</summary>
    private static Color ColorOf(MovableObjectData data) => colors[LevelController.CurrentLevel.movableObjects.IndexOf(data) % colors.Length];

    private static float PitchOf(int number, int count) => ((float)number / count * 0.5f) + 0.75f;

    private static void SetSize(Component thing, bool scaled)
    {
        Tweens.Kill(thing.Transform);
        thing.Transform.LocalScale = new(scaled ? 1 : 0);
    }

    private static void Grow(Component thing)
    {
        Tweens.Kill(thing.Transform);
        Tweens.Sequence()
            .Append(thing.Transform.ScaleTo(0.5f, 0.15f).Ease(Ease.Linear))
            .Append(thing.Transform.ScaleTo(1, 0.35f).Ease(Ease.OutBack))
            .For(thing.Transform);
    }

    private static void Shrink(Component thing, Action disable)
    {
        Tweens.Kill(thing.Transform);
        Tweens.Sequence()
            .Append(thing.Transform.ScaleTo(0.5f, 0.35f).Ease(Ease.InBack))
            .Append(thing.Transform.ScaleTo(0, 0.15f).Ease(Ease.Linear))
            .For(thing.Transform)
            .OnComplete(() =>
            {
                disable();
                thing.Transform.LocalScale = new(1);
            });
    }

    private static Color Bytes(int red, int green, int blue) => new(red / 255f, green / 255f, blue / 255f);

    private static State Now => Statics<State>.Now;

    private sealed class State
    {
        public readonly List<MovableController> Movables = [];
        public readonly List<ObstacleController> Obstacles = [];
        public readonly Dictionary<MovableObjectData, MovableController.State> SavedMovables = [];
    }
}
