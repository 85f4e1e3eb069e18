using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ThrowPort;

/// <summary>The arrow at the weapon, and dots along the way that it will really take.</summary>
public sealed class TouchRotateUI : Component
{
    private const float minDis = 60; // on a canvas of 720 × 1280
    private const float maxDis = 260;
    private const float Speed = 0.05f; // for each unit of the swipe
    private const float LongestBar = 100;
    private const float BetweenDots = 0.075f; // seconds of flight
    private const float FirstDot = 0.2f;

    public PlayerInput input = null!;
    public UiRect childRectTrans = null!;
    public UiRect head = null!;
    public SceneObject dots = null!;

    private UiRect uiRect = null!;
    private UiRect canvas = null!;
    private Vector2 startPos;

    /// <summary>Where the swipe goes.</summary>
    public Vector2 direction { get; private set; } = Vector2.UnitY;

    public float dis { get; private set; } = minDis;

    private Vector2 Velocity => Vector2.Normalize(direction) * dis * Speed;

    /// <summary>Turns the throw into another one, of full strength.</summary>
    public void Set(Vector2 way) => (direction, dis) = (way, maxDis);

    protected override void OnCreate()
    {
        uiRect = (UiRect)Transform;
        canvas = (UiRect)Object.Parent!.Transform;
        EventCenter.AddListener(MyEventType.StartThrowWeapon, Begin);
        EventCenter.AddListener(MyEventType.DuringThrowWeapon, Turn);
        EventCenter.AddListener(MyEventType.FinishThrowWeapon, Finish);
        EventCenter.AddListener(MyEventType.GameOver, Hide);
        Hide();
    }

    protected override void OnDestroy()
    {
        EventCenter.RemoveListener(MyEventType.StartThrowWeapon, Begin);
        EventCenter.RemoveListener(MyEventType.DuringThrowWeapon, Turn);
        EventCenter.RemoveListener(MyEventType.FinishThrowWeapon, Finish);
        EventCenter.RemoveListener(MyEventType.GameOver, Hide);
    }

    protected override void OnTouchCancel() => Hide();

    public void Hide() => Object.Active = dots.Active = false;

    private void Begin()
    {
        startPos = canvas.LocalPoint(input.Pointer) ?? default;
        Object.Active = dots.Active = true;
        Turn();
    }

    private void Turn()
    {
        var swipe = (canvas.LocalPoint(input.Pointer) ?? startPos) - startPos;
        direction = swipe.LengthSquared() < 1e-10f ? Vector2.UnitY : swipe;
        dis = Math.Clamp(swipe.Length(), minDis, maxDis);

        var weapon = GameManager.Instance.weaponCtrl;
        weapon.Aim(direction);
        uiRect.AnchorOffset = SeenAt(weapon.Transform.Position);
        uiRect.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(direction.Y, direction.X));
        var bar = (dis - minDis) * LongestBar / (maxDis - minDis);
        childRectTrans.SizeDelta = childRectTrans.SizeDelta with { X = bar };
        head.AnchorOffset = new Vector2(childRectTrans.AnchorOffset.X + bar, 0);
        PlaceDots(weapon.Transform.Position);
    }

    private void PlaceDots(Vector3 from)
    {
        var flight = new Flight(from, new Vector3(Velocity, 0), Physics3D.Gravity);
        for (var i = 0; i < dots.Children.Count; i++)
        {
            var place = flight.PlaceAfter(FirstDot + (i * BetweenDots));
            ((UiRect)dots.Children[i].Transform).AnchorOffset = SeenAt(place);
        }
    }

    private Vector2 SeenAt(Vector3 place) => GameManager.Instance.gameCamera.WorldToCanvas(place, canvas) ?? default;

    private void Finish()
    {
        Hide();
        EventCenter.Broadcast(MyEventType.ShootWeapon, Velocity);
    }
}
