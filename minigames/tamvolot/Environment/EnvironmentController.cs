using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TamvoLot;

/// <summary>The lot and what lies around it, fitted to the size of each level.</summary>
public sealed class EnvironmentController : Component
{
    /// <summary>The tag of what a car enters when it leaves the lot.</summary>
    public const string RoadTag = "Road";

    private const float TransitionSeconds = 0.5f;
    private const float Road = 3.8f; // its width

    // The grass beyond the roads.
    public Transform topEnvironment = null!;
    public Transform rightEnvironment = null!;
    public Transform bottomEnvironment = null!;
    public Transform leftEnvironment = null!;

    // The kerbs around the lot. Each is a unit long and belongs to the grass on its side.
    public Transform leftBorder = null!;
    public Transform topBorder = null!;
    public Transform rightBorder = null!;
    public Transform bottomBorder = null!;

    // The exits. The one on the left always stands in the same place.
    public Transform topRoad = null!;
    public Transform rightRoad = null!;
    public Transform bottomRoad = null!;

    // Where cars are gone.
    public Transform leftOutRoadEndPoint = null!;
    public Transform bottomRoadEndPoint = null!;
    public Transform rightRoadEndPoint = null!;
    public Transform topRoadEndPoint = null!;

    // The ground of the lot, in three strips.
    public Transform bottomParking = null!;
    public Transform middleParking = null!;
    public Transform topParking = null!;

    /// <summary>Its "_Tiling" is the number of bays, its "_BlendCoef" how much of them has faded.</summary>
    public Material parkingPatternMaterial = null!;

    /// <summary>That of lawns and trees. Like the lot's, it has a "_Season".</summary>
    public Material growingMaterial = null!;

    public float blendDuration = 0.5f;

    /// <summary>Where the things of each season are, for the four lawns. Only those of the level are loaded.</summary>
    public List<string> seasons = [];

    private Routine? blending;
    private List<Bystander> bystanders = [];
    private readonly List<SceneObject> things = [];
    private Season? shownSeason;

    public EnvironmentWinPanel EnvironmentWinPanel { get; private set; } = null!;

    public EnvironmentStartPanel EnvironmentStartPanel { get; private set; } = null!;

    /// <summary>All stands that belongs to a season; nothing, if it can't be loaded.</summary>
    public bool IsFurnished { get; private set; }

    private float Blend
    {
        get => parkingPatternMaterial.Values.GetNumber("_BlendCoef");
        set => parkingPatternMaterial.Values.Set("_BlendCoef", value);
    }

    /// <summary>Puts everything in its place for a level.</summary>
    public void Init(Level level, bool withStartPanel)
    {
        Arrange(level, 0.04f, static (part, position) => part.Position = position, static (part, position) => part.LocalPosition = position, static (part, scale) => part.LocalScale = scale);
        blending?.Stop();
        Blend = withStartPanel ? 1 : 0;
        EnvironmentWinPanel.Hide();
        if (withStartPanel)
            EnvironmentStartPanel.Init(level);
        else
            EnvironmentStartPanel.FadeOut(0);
    }

    /// <summary>Takes the place of another environment.</summary>
    public void Init(EnvironmentController oldEnvironment)
    {
        foreach (var (own, old) in Parts.Zip(oldEnvironment.Parts))
            (own.LocalPosition, own.LocalScale) = (old.LocalPosition, old.LocalScale);
        parkingPatternMaterial.Values.Set("_Tiling", oldEnvironment.parkingPatternMaterial.Values.GetVector("_Tiling"));
        parkingPatternMaterial.Values.Set("_Lot", oldEnvironment.parkingPatternMaterial.Values.GetVector("_Lot"));
        ShowSeason((Season)oldEnvironment.parkingPatternMaterial.Values.GetNumber("_Season"));
        Blend = oldEnvironment.Blend;
        EnvironmentStartPanel.Init(oldEnvironment.EnvironmentStartPanel);
        EnvironmentWinPanel.Init(oldEnvironment.EnvironmentWinPanel);
    }

    public void NewLevelTransition(Level level)
    {
        Arrange(
            level,
            0.05f,
            static (part, position) => part.MoveTo(position, TransitionSeconds).Ease(Ease.InOutSine),
            static (part, position) => part.MoveLocalTo(position, TransitionSeconds).Ease(Ease.InOutSine),
            static (part, scale) => part.ScaleTo(scale, TransitionSeconds).Ease(Ease.InOutSine));
        EnvironmentWinPanel.Hide();
        EnvironmentStartPanel.FadeOut(TransitionSeconds);
        StartBlend(1, 0);
    }

    /// <summary>The level begins.</summary>
    public void FirstTap()
    {
        EnvironmentStartPanel.FadeOut(blendDuration);
        StartBlend(1, 0);
    }

    /// <summary>A car has got out, perhaps the last one.</summary>
    public void Cheer(bool isLast)
    {
        foreach (var bystander in bystanders)
            bystander.Cheer(isLast);
    }

    /// <summary>The level is over.</summary>
    public void BlendToClear() => StartBlend(0, 1);

    public Vector3 GetFinishPosition(SceneObject road)
    {
        var end = road == bottomRoad.Object ? bottomRoadEndPoint
            : road == rightRoad.Object ? rightRoadEndPoint
            : road == topRoad.Object ? topRoadEndPoint
            : leftOutRoadEndPoint;
        return end.Position;
    }

    protected override void OnCreate()
    {
        bystanders = FindAll<Bystander>(In.AllChildren);
        EnvironmentWinPanel = Get<EnvironmentWinPanel>();
        EnvironmentStartPanel = Get<EnvironmentStartPanel>();
    }

    private Transform[] Parts =>
    [
        topEnvironment, rightEnvironment, bottomEnvironment, leftBorder, topBorder, rightBorder, bottomBorder,
        topRoad, rightRoad, bottomRoad, bottomParking, middleParking, topParking,
    ];

    /// <param name="overlap">By which the middle strip covers the edges of its neighbours.</param>
    private void Arrange(Level level, float overlap, Action<Transform, Vector3> move, Action<Transform, Vector3> moveLocal, Action<Transform, Vector3> scale)
    {
        foreach (var part in Parts)
            Tweens.Kill(part);

        var (x, y) = (level.size.X, level.size.Y);
        move(topEnvironment, new(0, 0, y + Road));
        move(rightEnvironment, new(x + Road, 0, y));
        move(bottomEnvironment, new(x, 0, -Road));

        moveLocal(leftBorder, leftBorder.LocalPosition with { Y = 0, Z = y / 2 });
        moveLocal(rightBorder, rightBorder.LocalPosition with { Y = 0, Z = y / 2 });
        moveLocal(topBorder, topBorder.LocalPosition with { X = x / 2, Y = 0 });
        moveLocal(bottomBorder, bottomBorder.LocalPosition with { Y = 0, Z = x / 2 });
        scale(leftBorder, new(y - 1.5f, 1, 1));
        scale(rightBorder, new(y - 1.5f, 1, 1));
        scale(topBorder, new(x - 1.5f, 1, 1));
        scale(bottomBorder, new(x - 1.5f, 1, 1));

        move(topRoad, new(-0.25f, 0, y + 0.25f));
        move(rightRoad, new(x + 0.25f, 0, y + 0.25f));
        move(bottomRoad, new(x + 0.25f, 0, -0.25f));

        move(bottomParking, new(x + 0.25f, 0, 4.75f));
        move(middleParking, new(-0.25f, 0.01f, 4.73f));
        move(topParking, new(-0.25f, 0, y - 5 + 0.25f));
        scale(bottomParking, new(x + 0.5f, 1, 5));
        scale(middleParking, new(x + 0.5f, 1, (y >= 10 ? y - 9.5f : 0) + overlap));
        scale(topParking, new(x + 0.5f, 1, 5));

        parkingPatternMaterial.Values.Set("_Tiling", new Vector4((int)x / 3, 1, 0, 0));
        parkingPatternMaterial.Values.Set("_Lot", new Vector4(x, y, 0, 0));
        ShowSeason(level.season);
    }

    private void ShowSeason(Season season)
    {
        parkingPatternMaterial.Values.Set("_Season", (float)season);
        growingMaterial.Values.Set("_Season", (float)season);
        if (shownSeason == season)
            return;

        shownSeason = season;
        LoadMgr.Instance.LoadAsset(seasons[(int)season], loaded =>
        {
            if (shownSeason != season)
                return;

            if (loaded is SceneObject template)
                Furnish(template);
            IsFurnished = true;
        });
    }

    private void Furnish(SceneObject template)
    {
        things.ForEach(static part => part.Destroy());
        things.Clear();
        var made = Scene.Create(template);
        foreach (var lawn in new[] { topEnvironment, rightEnvironment, bottomEnvironment, leftEnvironment })
        {
            var part = made.GetChild(lawn.Object.Name);
            part.SetParent(lawn.Object, keepWorldPose: false);
            things.Add(part);
        }

        made.Destroy();
    }

    private void StartBlend(float from, float to)
    {
        blending?.Stop();
        blending = StartRoutine(BlendOver(from, to));
    }

    private IEnumerator<Wait> BlendOver(float from, float to)
    {
        for (var elapsed = Time.Step; elapsed < blendDuration; elapsed += Time.Step)
        {
            Blend = from + ((to - from) * elapsed / blendDuration);
            yield return Wait.Frame;
        }

        Blend = to;
    }
}
