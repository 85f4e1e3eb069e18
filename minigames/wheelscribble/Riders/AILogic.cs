using System.Globalization;
using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>
/// The rival. He changes his wheels by chance, now and then; when he is far behind he takes better ones, and when he is far
/// ahead he lets the player catch up.
/// </summary>
public sealed class AILogic : Rider
{
    private const int FirstHardLevel = 9;
    private const int WaitingShape = 12;
    private const float Pause = 2; // from one look at the player to the next
    private const float LongestWait = 10; // in a race
    private const float Patience = 2.5f; // with wheels that don't bring him on

    private readonly List<Tires> dataList = [];
    private float changetime;
    private float nextLook;
    private float waited;

    public bool fastmode { get; private set; }

    public bool Chasemode { get; private set; }

    public bool Waitmode { get; private set; }

    public override bool IsHurrying => Chasemode && MyGameManager.Instance.leveNum >= FirstHardLevel;

    /// <param name="table">The wheels that he knows: TireID, fspeed, name, Point.</param>
    public void Learn(string table)
    {
        foreach (var row in table.Split('\n', StringSplitOptions.RemoveEmptyEntries).Skip(1))
            dataList.Add(Tires.Read(row));
    }

    /// <summary>Takes on any wheels, while the player still counts down.</summary>
    public void FirstWheels() => ChangeTire(Chance.Range(0, dataList.Count));

    public override void Meets(Land land)
    {
        base.Meets(land);
        if (land is Land.Wall or Land.Ice)
            StartsuperAI();
        else if (land == Land.Ground)
            EndsuperAi();
    }

    public override void SetFly(bool on)
    {
        if (on != isFly)
            Log.Info(on ? "一直11111111111111规制ai" : "一直22222222222222规制ai");
        base.SetFly(on);
    }

    protected override void OnFixedUpdate()
    {
        base.OnFixedUpdate();
        if (!IsRacing || !startmove)
            return;

        changetime -= Time.Step;
        nextLook -= Time.Step;
        if (nextLook <= 0)
        {
            nextLook = Pause;
            Look();
        }

        if (Stood > Patience && !Waitmode)
            ChangeTire(FindGood());
        else if (changetime <= 0)
            OnchangeTire();
    }

    /// <summary>He soon has new ones.</summary>
    public override void Burnt() => changetime = Math.Min(changetime, Chance.Range(0.5f, 3f));

    private void EndsuperAi() => fastmode = false;

    private void StartsuperAI()
    {
        if (fastmode || MyGameManager.Instance.leveNum < FirstHardLevel)
            return;

        Log.Info("进入难度关卡------------------");
        fastmode = true;
        OnchangeTire();
    }

    /// <summary>Is the player far away?</summary>
    private void Look()
    {
        var player = MyGameManager.Instance.changjcaozuo;
        var ahead = player.Z - Z;
        waited = Waitmode ? waited + Pause : waited;
        if (ahead >= 20 && !Chasemode)
            SetMode(chases: true, waits: false);
        else if (ahead <= -25 && !Waitmode && waited < LongestWait)
            SetMode(chases: false, waits: true);
        else if (Waitmode && (ahead >= -15 || waited >= LongestWait))
            SetMode(chases: false, waits: false);
        else if (Chasemode && ahead <= -5)
            Chasemode = false;
    }

    private void SetMode(bool chases, bool waits)
    {
        (Chasemode, Waitmode) = (chases, waits);
        OnchangeTire();
    }

    private void OnchangeTire()
    {
        if (!Chasemode && !Waitmode)
            ChangeTire(fastmode ? Find(static tires => tires.fspeed >= 7) : Chance.Range(0, dataList.Count));
        else if (Land == Land.Ground)
            ChangeTire(Waitmode ? WaitingShape : Chance.Range(0, 3));
        else if (Land is Land.Water or Land.Flight)
            ChangeTire(Waitmode ? Find(static tires => tires.fspeed <= 4) : Find(static tires => tires.fspeed >= 8));
        else
            ChangeTire(Waitmode ? Find(static tires => tires.fspeed <= 5) : Find(static tires => tires.fspeed >= 6));
    }

    private int FindGood() => Land switch
    {
        Land.Water or Land.Flight or Land.Wall or Land.Ice => Find(static tires => tires.fspeed >= 7),
        _ => 0,
    };

    private int Find(Predicate<Tires> suits)
    {
        int found;
        do
            found = Chance.Range(0, dataList.Count);
        while (!suits(dataList[found]));
        return found;
    }

    private void ChangeTire(int number)
    {
        var tires = dataList[number];
        fspeed = tires.fspeed + (Chasemode ? 5 : 0);
        changetime = Chasemode ? Chance.Range(3f, 5f) : Chance.Range(5f, 10f);
        Build(tires.Point);
    }

    private sealed record Tires(int TireID, int fspeed, Vector2[] Point)
    {
        public static Tires Read(string row)
        {
            var cells = row.Split(',');
            return new Tires(int.Parse(cells[0]), int.Parse(cells[1]), [.. cells[3].Split(';').Select(ReadPoint)]);
        }

        private static Vector2 ReadPoint(string point)
        {
            var numbers = point.Split(' ');
            return new Vector2(Number(numbers[0]), Number(numbers[1]));
        }

        private static float Number(string text) => float.Parse(text, CultureInfo.InvariantCulture);
    }
}
