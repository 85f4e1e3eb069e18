using System.Numerics;
using Engine;
using War.Base;

namespace War.Battle;

/// <summary>The top of a battle's stage: knows its parts, and fits it to the screen.</summary>
public sealed class BattleComponentHub : Component
{
    private const float UsualAspect = 9f / 16;
    private const float UsualSize = 6.4f;
    private const float NotchHeight = 0.5f;

    public Camera? battleCamera;
    public BattleInput? input;
    public BattleActorManager? actorManager;
    public BattleFloatTextManager? textManager;
    public BattleTalkingBubbleManager? bubbleManager;
    public BattleHudManager? hudManager;
    public BattleJumpoutManager? jumpoutManager;
    public BattleFxManager? fxManager;
    public BattleWeaponManager? weaponManager;

    [NotStored]
    public StagePlayer? player;

    [NotStored]
    public ScreenMatch screenMatchMode;

    /// <summary>In the order in which they were created.</summary>
    public List<BattleComponent> components { get; set; } = [];

    /// <summary>The canvases that follow the shape of the screen.</summary>
    public List<CanvasScaler> scalers { get; set; } = [];

    private float spread; // how far the sides have been moved apart

    private static float Aspect => (float)Screen.Width / Screen.Height;

    /// <summary>Lets the canvases show all of their width on narrow screens, and all of their height on wide ones.</summary>
    public void UpdateScaler()
    {
        screenMatchMode = Aspect > UsualAspect ? ScreenMatch.Expand : ScreenMatch.WidthOrHeight;
        foreach (var scaler in scalers)
            scaler.ScreenMatch = screenMatchMode;
    }

    public void MaskMatchingScreen(float offsetY) => MatchingScreen("Mask", offsetY);

    public void ActorNodeMatchingScreen(float offsetY) => MatchingScreen("Node", offsetY);

    /// <summary>Moves what is above the middle up, and the rest down, on screens that are higher than usual.</summary>
    /// <param name="offsetY">In units of the canvas.</param>
    public void MatchingScreen(Transform rootTransform, float offsetY)
    {
        var offset = offsetY / 100;
        var notch = UtilityTool.HasNotchScreen?.Invoke() == true ? NotchHeight : 0;
        Spread(rootTransform, offset - notch, -offset);
    }

    public void IniatilaizeAfterLoad()
    {
        foreach (var component in components)
            component.InitializeAfterLoad();
        FitCamera();
    }

    public void Clear()
    {
        StopRoutines();
        foreach (var component in components)
            component.Clear();
    }

    public void Reset()
    {
        foreach (var component in components)
            component.Reset();
    }

    public void LayoutLoaded()
    {
        foreach (var component in components)
            component.LayoutLoaded();
    }

    public void NotifyDead(Role role)
    {
        foreach (var component in components)
            component.NotifyDead(role);
    }

    public void NotifyRevive(Role role)
    {
        foreach (var component in components)
            component.NotifyRevive(role);
    }

    public void NotifyBattleBegin()
    {
        foreach (var component in components)
            component.NotifyBattleBegin();
    }

    public void NotifyBattleEnd()
    {
        foreach (var component in components)
            component.NotifyBattleEnd();
    }

    protected override void OnStart()
    {
        var buffs = Object.FindChild("CanvasBuff");
        var scaler = buffs != null ? buffs.Find<CanvasScaler>() : null;
        if (scaler != null)
            scalers.Add(scaler);
        UpdateScaler();

        var bubbles = Object.FindChild("CanvasTalkingBubble");
        if (bubbles != null)
            bubbles.Add<GraphicRaycaster>();

        if (hudManager == null)
        {
            Log.Error("请正确设置 BattleHudManager");
            return;
        }

        spread = hudManager.MatchingScreen();
        MaskMatchingScreen(spread);
        ActorNodeMatchingScreen(spread);
    }

    /// <summary>Players change the window's shape whenever they like.</summary>
    protected override void OnUpdate()
    {
        UpdateScaler();
        FitCamera();
        var change = hudManager != null ? hudManager.RoomAbove - spread : 0;
        if (change == 0)
            return;

        spread += change;
        hudManager!.Spread(change, -change);
        foreach (var root in Object.Children)
            if (root.Name is "Mask" or "Node")
                Spread(root.Transform, change / 100, -change / 100);
    }

    private void FitCamera()
    {
        if (battleCamera != null)
            battleCamera.OrthographicSize = UsualSize * Math.Max(UsualAspect / Aspect, 1);
    }

    private static void Spread(Transform root, float upper, float lower)
    {
        foreach (var child in root.Object.Children)
        {
            var way = new Vector3(0, child.Transform.LocalPosition.Y > 0 ? upper : lower, 0);
            child.Transform.LocalPosition += way;
            var place = child.Find<BattleActorNode>();
            if (place != null)
                place.Spread += way;
        }
    }

    private void MatchingScreen(string name, float offsetY)
    {
        var root = Object.FindChild(name);
        if (root != null)
            MatchingScreen(root.Transform, offsetY);
        else
            Log.Error("未能找到 Mask 节点");
    }
}
