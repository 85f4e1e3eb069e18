using System.Numerics;
using BraskG;
using Engine;

namespace Bridges;

/// <summary>A level: banks, cars and where they have to go. It judges the run.</summary>
public sealed class SpanLevel : BraskNode<BraskGame>
{
    /// <summary>From an event to the judgement that it asks for.</summary>
    private const float JudgeTime = 1;

    public int levelIndex;

    /// <summary>A bridge that is there from the beginning.</summary>
    public string mapJson = "";

    /// <summary>The points on which the bridge may hang.</summary>
    public List<Vector2> gridPointPos = [];

    /// <summary>Those at which a road has to begin, if it is drawn.</summary>
    public List<Vector2> startPos = [];

    [NotStored]
    public SpanLevelConfig config = new();

    [NotStored]
    public List<SpanLevel_Car> cars = [];

    [NotStored]
    public List<SpanLevel_Balloon> ballons = [];

    [NotStored]
    public List<SpanLevel_WinLoseCollider> winColliders = [];

    [NotStored]
    public List<SpanLevel_WinLoseCollider> loseColliders = [];

    [NotStored]
    public List<SpanLevel_Animation> animations = [];

    /// <summary>The views of the run and of the building.</summary>
    [NotStored]
    public SpanLevel_Cam? cam3D;

    [NotStored]
    public SpanLevel_Cam? cam2D;

    [NotStored]
    public SpanLevel_Water? water;

    [NotStored]
    public SpanLevel_Mid? mid;

    private bool isRunning;
    private bool isDecided;
    private readonly List<Onlooker> onlookers = [];

    public string levelGuid
    {
        get
        {
            var level = Find<BraskLevel>();
            return level != null ? level.levelGuid : "";
        }
    }

    public void Init()
    {
        var level = Find<BraskLevel>();
        if (level != null)
            level.FromData();
        GatherParts();
    }

    public void GatherParts()
    {
        water = Find<SpanLevel_Water>(In.Children);
        cars = FindAll<SpanLevel_Car>(In.AllChildren);
        ballons = FindAll<SpanLevel_Balloon>(In.AllChildren);
        animations = FindAll<SpanLevel_Animation>(In.AllChildren);
        var areas = FindAll<SpanLevel_WinLoseCollider>(In.AllChildren);
        (winColliders, loseColliders) = (areas.FindAll(static area => area.isWin), areas.FindAll(static area => !area.isWin));
        var views = FindAll<SpanLevel_Cam>(In.AllChildren);
        (cam3D, cam2D) = (views.Find(static view => !view.is2d), views.Find(static view => view.is2d));
        mid = Find<SpanLevel_Mid>(In.AllChildren);
        if (mid != null)
            mid.Object.Active = false;
    }

    public void BeginLevel()
    {
        if (isRunning)
            return;

        isRunning = true;
        if (water != null)
            water.EndRun();
        winColliders.ForEach(area => area.onTriggerEnter = OnWinColliderEnter);
        loseColliders.ForEach(area => area.onTriggerEnter = OnLoseColliderEnter);
        cars.ForEach(car => car.onSetNotMoving = OnSetNotMoving);
        onlookers.AddRange(Scene.FindAll<Onlooker>());
        onlookers.ForEach(static onlooker => onlooker.Rest());
    }

    /// <summary>Has the physics know the cars after the bridge, whose bars then share the load evenly.</summary>
    internal void RenewCars()
    {
        for (var i = 0; i < cars.Count; i++)
        {
            var old = cars[i].Object;
            cars[i] = Scene.Create(old, old.Parent).Get<SpanLevel_Car>();
            cars[i].onSetNotMoving = OnSetNotMoving;
            old.DestroyNow();
        }
    }

    /// <summary>Plays what happens before the cars start.</summary>
    public IEnumerator<Wait> StartAnimation()
    {
        var longest = 0f;
        foreach (var animation in animations)
        {
            animation.BeginAnim();
            longest = MathF.Max(longest, animation.doneTime);
        }

        for (var time = 0f; time < longest; time += Time.FixedStep)
            yield return Wait.FixedStep;
    }

    public IEnumerator<Wait> JudgeCore(float time)
    {
        yield return Wait.Seconds(time);
        if (isDecided || BraskGame.Flow.curState != "running")
            yield break;

        if (cars.Exists(static car => car.isLevelDestroyed))
        {
            isDecided = true;
            BraskGame.Flow.FailRun();
        }
        else if (cars.TrueForAll(static car => car.isLevelCompleted))
        {
            isDecided = true;
            BraskGame.PlaySound("win_cheer", 3);
            BraskGame.ShowEffect("Vfx_Confetti", cars[0].Transform.Position + new Vector3(0, 1, -2), 3);
            if (BraskGame.Flow.testLevel == null)
            {
                BraskGame.Flow.WinRun();
                yield break;
            }

            yield return Wait.Seconds(3);
            BraskGame.Flow.EndRun();
        }
    }

    public void OnSetNotMoving(SpanLevel_Car car) => Lose(car, car.endSfx);

    public void OnCarCollideEnvObj(SpanLevel_Car car) => Lose(car, "car_in_env_obj");

    public void OnWinColliderEnter(Collider2D c)
    {
        var car = FindCar(c);
        if (car == null || car.isLevelCompleted || car.isLevelDestroyed)
            return;

        car.SetLevelCompleted();
        if (cars.TrueForAll(static car => car.isLevelCompleted))
            onlookers.ForEach(static onlooker => onlooker.Cheer());
        Judge();
    }

    public void OnLoseColliderEnter(Collider2D c)
    {
        var car = FindCar(c);
        if (car == null || car.isLevelDestroyed)
            return;

        var place = car.Transform.Position;
        BraskGame.ShowEffect("WaterSplash", new Vector3(place.X, (water != null ? water.Transform.Position.Y : place.Y) + 0.5f, place.Z - 2.5f));
        car.Swim();
        Lose(car, "car_in_water");
    }

    /// <summary>The car of a collider, which may be that of a wheel.</summary>
    private static SpanLevel_Car? FindCar(Collider2D collider) => collider.Object.Tag == "Player" ? collider.Find<SpanLevel_Car>(In.Parents) : null;

    private void Lose(SpanLevel_Car car, string sound)
    {
        if (car == null || car.isLevelDestroyed || isDecided)
            return;

        car.SetLevelDestroyed(sound);
        onlookers.ForEach(static onlooker => onlooker.Mourn());
        Judge();
    }

    private void Judge() => StartRoutine(JudgeCore(JudgeTime));
}
