using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace ThrowPort;

/// <summary>Teaches the first levels: swipe to throw, touch to be there, throw at the enemy. Later it only shows the swipe.</summary>
public sealed class GuidePanel : Component
{
    private const float Freeze = 8.5f; // how high the first throw has to get
    private const float SecondFreeze = 18; // of the man, in level 2
    private const float Tolerance = 20; // degrees
    private const float Patience = 3;
    private const float High = 8; // as a throw gets
    private const float Above = 4; // the man, where it is worth being
    private const float TopSpeed = 2; // of what has nearly stopped climbing
    private const int LevelsThatShow = 3; // before they wait for the player's patience to end
    private static readonly Vector2 firstWay = new(-165, 220);
    private static readonly Vector2 secondWay = new(200, -30);
    private static readonly Vector2 up = new(0, 275);
    private static readonly LayerSet solid = LayerSet.Of("L15", "L16");

    private enum Step
    {
        Swipe,

        /// <summary>The first throw flies.</summary>
        Flight,

        /// <summary>Time stands still, and waits for a touch.</summary>
        Touch,

        /// <summary>Time stands still, and waits for a throw at the enemy.</summary>
        Strike,
        Done,
    }

    public Text contenttext = null!;
    public PointingHand finger = null!;

    /// <summary>The arrow that a throw should follow.</summary>
    public UiRect qzArrow = null!;
    public List<UiRect> places = [];
    public TouchRotateUI touchRotateUI = null!;

    private readonly Rest rest = new();
    private Step step;
    private Vector2? wanted;
    private Vector2 drawn; // the way that the hand shows
    private bool hasShownHighest;
    private bool showsTouch; // at what flies

    /// <summary>In the first level, nobody can be where the weapon is before it is high enough.</summary>
    public bool MayPress => step != Step.Flight;

    private static GameManager Level => GameManager.Instance;

    private static WeaponCtrl Weapon => Level.weaponCtrl;

    public void StartGuide()
    {
        if (step != Step.Swipe)
            return;

        if (Level.levelNum == 1)
            Ask(firstWay, ThrowPortEnter.tips1);
        else if (Level.levelNum <= LevelsThatShow)
            ShowThrow();
        else
            Tweens.CallLater(Patience, () => ShowIfIdle()).For(this);
    }

    public void OnPress()
    {
        finger.Done();
        showsTouch = false;
        if (step == Step.Touch)
            Ask(secondWay, ThrowPortEnter.tips3);
        else if (wanted == null)
            step = Step.Done;
    }

    /// <summary>Whether the throw may be made. One that follows the arrow gets its full strength; another one is refused in the first level.</summary>
    public bool Allows()
    {
        if (wanted is not { } way)
            return true;

        var off = MathF.Acos(Math.Clamp(Vector2.Dot(Vector2.Normalize(way), Vector2.Normalize(touchRotateUI.direction)), -1, 1)) * 180 / MathF.PI;
        var follows = off <= Tolerance && touchRotateUI.dis > 60;
        if (!follows && Level.levelNum == 1)
        {
            touchRotateUI.Hide();
            Refusal.Show(qzArrow.Object);
            Show(way);
            return false;
        }

        if (follows)
            touchRotateUI.Set(way);
        Answer();
        return true;
    }

    /// <summary>In the second level, time stands still once, for a throw at the highest enemy.</summary>
    /// <param name="height">Of the man.</param>
    public void OnTeleport(float height)
    {
        if (Level.levelNum != 2 || height < SecondFreeze || hasShownHighest)
            return;

        hasShownHighest = true;
        var enemy = Level.Object.FindAll<EnemyBase>(In.AllChildren).MaxBy(static enemy => enemy.Transform.Position.Y);
        if (enemy == null || enemy.isDead)
            return;

        Level.Freeze();
        step = Step.Strike;
        Ask(SeenAt(enemy.Transform.Position + Vector3.UnitY) - SeenAt(Weapon.Transform.Position), ThrowPortEnter.tips3);
    }

    protected override void OnStart() => contenttext.Transform.ScaleTo(1.1f, 0.8f).Ease(Ease.Linear).Loops(-1, Loop.BackAndForth).InRealTime(); // also where time waits for the player

    protected override void OnUpdate()
    {
        if (finger.Way.Count > 1)
            PlaceWay();
        var isIdle = rest.Count() > Patience;
        if (step == Step.Done && Level.levelNum is > 1 and <= LevelsThatShow && !Level.isEnd)
            HelpOn(isIdle);

        if (step != Step.Flight || Weapon.Transform.Position.Y < Freeze)
            return;

        step = Step.Touch;
        Level.Freeze();
        Say(ThrowPortEnter.tips2);
        finger.Show(Weapon.Transform);
    }

    /// <summary>Where a throw ends its climb is the time to be there. Who is stuck sees the throw again.</summary>
    private void HelpOn(bool isIdle)
    {
        var player = Level.playerController;
        var isAtTop = !player.isHoldWeapon && Weapon.rig.Velocity.Y < TopSpeed && Weapon.Transform.Position.Y > player.Transform.Position.Y + Above;
        if (isAtTop && !showsTouch)
        {
            finger.Show(Weapon.Transform);
        }
        else if (!isAtTop && isIdle)
        {
            step = Step.Swipe;
            ShowThrow();
        }
        else if (!isAtTop && showsTouch)
        {
            finger.Done();
        }

        showsTouch = isAtTop;
    }

    private void Answer()
    {
        wanted = null;
        finger.Done();
        qzArrow.Object.Active = contenttext.Object.Parent!.Active = false;
        if (step is Step.Swipe)
        {
            step = Step.Flight;
            return;
        }

        step = Step.Done;
        Level.BackToNormalScale();
    }

    private void Ask(Vector2 way, int text)
    {
        if (step == Step.Touch)
            step = Step.Strike;
        wanted = way;
        Say(text);
        Show(way);
        qzArrow.AnchorOffset = SeenAt(Weapon.Transform.Position);
        qzArrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(way.Y, way.X));
        qzArrow.Object.Active = true;
    }

    /// <summary>Where it covers neither the man nor the foe.</summary>
    private void Say(int text)
    {
        contenttext.Get<TinyLocalizationText>().id = text;
        var label = contenttext.Object.Parent!;
        ((UiRect)label.Transform).AnchorOffset = new Vector2(0, SeenAt(Weapon.Transform.Position).Y switch { < -100 => 60, > 300 => 0, _ => 400 });
        label.Active = true;
    }

    private void ShowIfIdle()
    {
        if (step == Step.Swipe)
            ShowThrow();
    }

    /// <summary>To throw up, where nothing hangs in the way: whoever appears there is above his foes.</summary>
    private void ShowThrow()
    {
        var from = Weapon.Transform.Position with { Z = 0 };
        var aim = up;
        foreach (var aside in (ReadOnlySpan<float>)[0, -0.25f, 0.25f])
            if (Physics3D.Sweep(Area3D.Sphere(from, 0.3f), Vector3.Normalize(new Vector3(aside, 1, 0)), High, solid, triggers: false) == null)
            {
                aim = Vector2.Normalize(new Vector2(aside, 1)) * up.Length();
                break;
            }

        Show(aim);
    }

    private void Show(Vector2 way)
    {
        drawn = way;
        PlaceWay();
        finger.Show(places[0], places[1]);
    }

    /// <summary>It begins at the weapon, wherever that flies or falls meanwhile.</summary>
    private void PlaceWay()
    {
        places[0].AnchorOffset = SeenAt(Weapon.Transform.Position);
        places[1].AnchorOffset = places[0].AnchorOffset + drawn;
    }

    private Vector2 SeenAt(Vector3 place) => Level.gameCamera.WorldToCanvas(place, (UiRect)Transform) ?? default;
}
