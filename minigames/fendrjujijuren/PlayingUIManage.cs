using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace FendrJuJiJuRen.FendrJuJiJuRen;

/// <summary>The zone of a giant that was hit, if it makes a difference.</summary>
public enum Zone
{
    Head,
    Arm,
    Leg,
    Other,
}

/// <summary>The scope, with the last corks below it, what was hit, and where giants are that can't be seen.</summary>
public sealed class PlayingUIManage : Component
{
    private const float Shown = 0.5f;
    private const float Rim = 56;
    private const float Header = 190;

    /// <summary>The crosshairs, and whatever else is seen only through the scope.</summary>
    public SceneObject Aim = null!;

    /// <summary>One child for each kind of gun.</summary>
    public SceneObject Crosshairs = null!;

    /// <summary>By <see cref="Zone"/>.</summary>
    public List<Sprite> MinzhongSprites = [];
    public Image MinZhongIcon = null!;

    /// <summary>The strength of a shot.</summary>
    public Text HarmText = null!;
    public Text HarmAdd = null!;

    /// <summary>Its children are the last corks of the magazine.</summary>
    public SceneObject corks = null!;

    /// <summary>An arrow at the rim for each giant that is out of view.</summary>
    public List<UiRect> arrows = [];
    public TouchController touch = null!;
    public PointingHand finger = null!;
    public SoundClip cheer = null!;
    public SoundClip sigh = null!;

    private float hitShownFor;

    private static LevelEnter Level => LevelEnter.Instance;

    public void OnSelectAim(int type)
    {
        for (var i = 0; i < Crosshairs.Children.Count; i++)
            Crosshairs.Children[i].Active = i == type;
    }

    public void OnMingzhong(Zone type)
    {
        MinZhongIcon.Sprite = MinzhongSprites[(int)type];
        MinZhongIcon.Object.Active = true;
        hitShownFor = Shown;
    }

    internal void ShowCorks(int left)
    {
        for (var i = 0; i < corks.Children.Count; i++)
            corks.Children[i].Active = i < left;
    }

    internal void Kick(int type)
    {
        var crosshair = Crosshairs.Children[type].Transform;
        if (type != 2 && !Tweens.IsRunning(crosshair))
            crosshair.PunchScale(new Vector3(0.12f), 0.1f, 1);
    }

    internal void ShowHarm(float harm) => HarmText.Content = $"{harm:0}";

    internal void ShowHarmAdd(float factor)
    {
        ShowHarm(Level.gun.Harm);
        HarmAdd.Content = $"x{factor:0.0}";
        HarmAdd.Object.Active = true;
        HarmAdd.Transform.PunchScale(new Vector3(0.5f), 0.5f, 2);
    }

    internal void ShowEnd(bool won)
    {
        Level.Play(won ? cheer : sigh);
        finger.Done();
        Aim.Active = HarmAdd.Object.Active = false;
        foreach (var arrow in arrows)
            arrow.Object.Active = false;
    }

    protected override void OnLateUpdate()
    {
        hitShownFor -= Time.Step;
        if (hitShownFor <= 0 && MinZhongIcon.Object.Active)
            MinZhongIcon.Object.Active = false;
        if (Level.BeEnd)
            return;

        for (var i = 0; i < arrows.Count; i++)
            Point(arrows[i], i < Level.Giants.Children.Count ? Level.Giants.Children[i] : null);
    }

    private void Point(UiRect arrow, SceneObject? giant)
    {
        var isHidden = giant == null || IsSeen(giant);
        if (arrow.Object.Active == isHidden)
            arrow.Object.Active = !isHidden;
        if (isHidden)
            return;

        var eye = Level.gameCamera.Transform;
        var way = Vector3.Transform(giant!.Transform.Position + new Vector3(0, 20, 0) - eye.Position, Quaternion.Conjugate(eye.Rotation));
        var side = new Vector2(way.X, way.Y);
        var room = ((UiRect)Transform).Rect.Size / 2;
        var reach = new Vector2(room.X - Rim, room.Y - Header);
        side *= MathF.Min(reach.X / MathF.Max(MathF.Abs(side.X), 0.001f), reach.Y / MathF.Max(MathF.Abs(side.Y), 0.001f));
        arrow.AnchorOffset = side;
        arrow.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Atan2(side.Y, side.X));
    }

    private static bool IsSeen(SceneObject giant)
    {
        var seen = Level.gameCamera.WorldToViewport(giant.Transform.Position + new Vector3(0, 20, 0));
        return seen is { Z: > 0, X: > 0 and < 1, Y: > 0 and < 1 };
    }
}
