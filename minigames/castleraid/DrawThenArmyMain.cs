using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace CastleRaid;

public enum EventName
{
    tipsopen,
    tipsclose,

    /// <summary>Somebody is stuck.</summary>
    damp,

    /// <summary>The player touches the screen.</summary>
    wait,
}

/// <summary>The root of a level: its layers, its events, and what the camera follows.</summary>
public sealed class DrawThenArmyMain : OneInLevel<DrawThenArmyMain>
{
    private const float QuietAfterTouch = 5;

    // Who isn't so far to the right of the one whom the camera follows, or above him, doesn't take it over.
    private const float Aside = 0.5f;
    private const float Above = 100;

    private const float Standing = 15;

    public Camera camera = null!;

    // The layers of the picture. New soldiers come below theirs.
    public Transform basicRoot = null!;
    public Transform blockRoot = null!;
    public Transform topBlockRoot = null!;
    public Transform sodiersRoot = null!;
    public Transform enemyRoot = null!;

    /// <summary>Soldiers that are so far to the left of the camera are out of the game; below 1, none ever is.</summary>
    public int ClearSodierDistance = -1;

    public bool openAudio = true;

    /// <summary>So long the soldiers may stand about before the tips open.</summary>
    public float Patience = 8;

    /// <summary>Where to dig, from the den up to the castle: the tips show it.</summary>
    public List<Vector2> Way = [];

    private readonly Dictionary<EventName, Action?> mEvents = [];
    private readonly List<GrassSodier> left = [];
    private float stood;

    /// <summary>The level that was created last.</summary>
    public static DrawThenArmyMain? instance => Instance;

    public DTACameraFollow cameraFollow { get; private set; } = null!;

    public GrassGameController gameController { get; private set; } = null!;

    /// <summary>The seconds for which the tips stay closed.</summary>
    public float daojishi { get; private set; }

    /// <summary>Only the first handler of an event counts.</summary>
    public void RegisterCallBack(EventName ev, Action handler) => mEvents.TryAdd(ev, handler);

    public void UnRegisterCallBack(EventName ev)
    {
        if (mEvents.ContainsKey(ev))
            mEvents[ev] = null;
    }

    public void Dispatch(EventName ev) => mEvents.GetValueOrDefault(ev)?.Invoke();

    public void SetResultCallback(Action<bool> callback) => Get<GrassGameController>().SetResultCallBack(callback);

    public void SetFirstSliderCallBack(Action callback) => Get<GrassGameController>().SetFirstSliderCallBack(callback);

    public void SetCameraFllower()
    {
        if (cameraFollow == null || gameController == null || gameController.FristSodier == null)
            return;

        var first = gameController.FristSodier.Transform;
        var current = cameraFollow.target;
        var way = current != null ? first.LocalPosition - current.LocalPosition : default;
        if (current == null || way.X > Aside || way.Y > Above)
            cameraFollow.SetTraget(first);
    }

    public void SortAllOrder()
    {
        foreach (var root in (ReadOnlySpan<Transform>)[basicRoot, blockRoot, topBlockRoot, sodiersRoot, enemyRoot])
            SortOrderTrans(root);
    }

    public void SetTransOrder(Transform transform, int order) => transform.Object.GetOrAdd<SpriteRenderer>().SortingOrder = order;

    /// <summary>Draws what is below a layer in the order of the tree. A figure of many parts counts as one.</summary>
    public void SortOrderTrans(Transform transform)
    {
        var order = transform.Get<Renderer>().SortingOrder;
        Sort(transform.Object, ref order);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        DTAAudioManager.GetSingleton().SetAudioState(openAudio);
        RegisterCallBack(EventName.damp, () =>
        {
            if (daojishi <= 0)
                Dispatch(EventName.tipsopen);
        });
        RegisterCallBack(EventName.wait, () =>
        {
            daojishi = QuietAfterTouch;
            Dispatch(EventName.tipsclose);
        });
    }

    protected override void OnStart()
    {
        cameraFollow = camera.Object.GetOrAdd<DTACameraFollow>();
        gameController = Get<GrassGameController>();
        SetCameraFllower();
        SetTransOrder(basicRoot, 1);
        SetTransOrder(blockRoot, 500);
        SetTransOrder(topBlockRoot, 1700);
        SetTransOrder(sodiersRoot, 2000);
        SetTransOrder(enemyRoot, 2000);
        SortAllOrder();
    }

    protected override void OnUpdate()
    {
        SetCameraFllower();
        if (ClearSodierDistance >= 1)
            ClearThoseLeftBehind();
        daojishi = MathF.Max(daojishi - Time.Step, 0);
        WatchForStandstill();
    }

    private static void Sort(SceneObject from, ref int order)
    {
        var group = from.Find<SortingGroup>();
        if (group != null)
        {
            group.SortingOrder = ++order;
            return;
        }

        foreach (var component in from.Components)
            if (component is Renderer renderer)
                renderer.SortingOrder = ++order;
        foreach (var child in from.Children)
            Sort(child, ref order);
    }

    private void ClearThoseLeftBehind()
    {
        left.Clear();
        foreach (var soldier in gameController.GetAllSodier())
            if (camera.Transform.Position.X - soldier.Transform.Position.X >= ClearSodierDistance)
                left.Add(soldier);
        foreach (var soldier in left)
        {
            gameController.RecreaceSodier(soldier);
            soldier.Object.Destroy();
        }
    }

    private void WatchForStandstill()
    {
        var first = gameController.FristSodier;
        var before = stood;
        stood = first == null || first.Speed > Standing || gameController.IsGameOver ? 0 : stood + Time.Step;
        if (stood <= Patience)
            return;

        Dispatch(EventName.damp);
        if (gameController.fristSlide && (int)(stood / Patience) > (int)(before / Patience))
            GameHeader.SwellAgain(); // digging on may not help any more
    }
}
