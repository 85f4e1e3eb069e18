using System.Numerics;
using Engine;

namespace LevelRunner;

/// <summary>Where a level is played.</summary>
public enum Place
{
    Any,
    City,
    HaiDao,
    ShaMo,
}

/// <summary>What the track leads through: a town, a harbour or a desert. Far things go along with the runner.</summary>
public sealed class SceneMoveFast : Component
{
    private const float Length = 40; // of a piece of scenery
    private const float Start = -20;
    private const float BehindEnd = 70;
    private const float Fast = 15;
    private const float Bank = 2; // so far from a river, things stand on dry ground

    // So far ahead of the runner, people are in the picture, and not tiny. Others would only take time.
    private const float PeopleFrom = 5;
    private const float PeopleTo = 75;

    public Place Place;

    public SceneObject City = null!;
    public SceneObject HaiDao = null!;
    public SceneObject ShaMo = null!;

    /// <summary>The grounds that belong to them.</summary>
    public List<SceneObject> Grounds = [];

    /// <summary>A tile of the road through each.</summary>
    public List<SceneObject> Roads = [];

    // Of the rims of the road, in the same order.
    public Color blueMat;
    public Color greenMat;
    public Color yellowMat;

    /// <summary>The sky over the desert, and the haze that far things fade into.</summary>
    public Color skyBoxOrange;

    /// <summary>Streaks in the air at full pace.</summary>
    public ParticleSystem SpeedLines = null!;

    private readonly List<Animation> people = [];
    private Transform far = null!;

    /// <summary>The place as a number: 0 is the town.</summary>
    public int n { get; private set; }

    public SceneObject Road => Roads[n];

    private static GameManagerLevelRunner Game => GameManagerLevelRunner.Instance;

    /// <param name="end">Where the gate is.</param>
    public void Build(float end)
    {
        var piece = n == 0 ? City : n == 1 ? HaiDao : ShaMo;
        for (var z = Start; z < end + BehindEnd; z += Length)
        {
            var scenery = Scene.Create(piece, Object);
            scenery.Transform.LocalPosition = new Vector3(0, 0, z);
            foreach (var thing in scenery.Children)
                thing.Active = Game.Track.HasGround(thing.Transform.Position.Z - Bank) && Game.Track.HasGround(thing.Transform.Position.Z + Bank);
            people.AddRange(scenery.FindAll<Animation>(In.Children));
        }

        if (n == 2)
            Camera.Main!.Background = SceneSettings.Current.FogColor = skyBoxOrange;
        far = Scene.Create(Grounds[n], Object).Transform;
        Game.Track.Add<Dyed>().Set("rim", n == 0 ? blueMat : n == 1 ? greenMat : yellowMat);
    }

    protected override void OnCreate() => n = Place == Place.Any ? Chance.Range(0, 3) : Place - Place.City;

    protected override void OnLateUpdate()
    {
        var player = Game.player;
        if (far == null)
            return;

        far.LocalPosition = new Vector3(0, 0, player.Z + 20);
        foreach (var person in people)
            person.Object.Active = person.Transform.Position.Z - player.Z is > PeopleFrom and < PeopleTo;
        SpeedLines.Emits = player.playerParentMove.speed >= Fast && player.state != PlayerState.Death;
    }
}
