using System.Globalization;
using System.Numerics;
using Engine;
using Vesk;

namespace LineChallengeNew;

/// <summary>The player's crowd, on the object whose children are its figures. The first one is the model for all others.</summary>
public sealed class PlayerCtrl : Component
{
    private const string Stay = "bajie_01";
    private const string Move = "bajie_02";
    private const string Win = "bajie_03";
    private const float Speed = 500;
    private const int MostFigures = 50;
    private const int HighestCount = 999_999_999;
    private const float TurnSpeed = 540; // degrees a second
    private const int MostOnlookers = 12;
    private const float Rim = 290; // where they sit
    private const float Beside = 190; // the winners

    public EnemyCtrl EnemyCtrlCom = null!;
    public SmokeCtrl SmokeCtrlCom = null!;

    /// <summary>Shows the crowd's number below it.</summary>
    public Text text = null!;

    /// <summary>For a win.</summary>
    public SceneObject? confetti;

    /// <summary>The people there run to the winners.</summary>
    public SceneObject? street;

    /// <summary>How large a gate pops up when it is passed.</summary>
    public Vector3 scaleVec3 = new(1.4f);

    private Tween? walk;
    private bool isAtGate;
    private Quaternion upright; // of a figure that looks ahead
    private float turned;
    private float wanted;
    private int onlookers;

    /// <summary>The crowd's number. Not all of a large one are there to be seen.</summary>
    public int playerCount
    {
        get;
        private set
        {
            field = value;
            text.Content = value.ToString(CultureInfo.InvariantCulture);
        }
    }

    /// <summary>The walk is over: the crowd has arrived, or nobody is left.</summary>
    public bool isOver { get; private set; }

    /// <summary>Some are left after the fight.</summary>
    public bool isWin { get; private set; }

    private ListView<SceneObject> Figures => Object.Children;

    /// <summary>Sends the crowd along a path, at whose end the enemies stand.</summary>
    public void PlayerMove(IReadOnlyList<Vector2> points)
    {
        Play(Move);
        var stops = points.Select(point => new Vector3(point, Transform.LocalPosition.Z)).ToList();
        walk = Transform.MoveLocalAlong(stops, Speed).BySpeed().Ease(Ease.Linear)
            .OnWaypoint(place => Pass(stops[Math.Min(place + 1, stops.Count - 1)]))
            .OnComplete(Arrive);
    }

    public void AddPlayerCount(long n)
    {
        playerCount = (int)Math.Min(playerCount + n, HighestCount);
        for (var i = 1; i <= n && Figures.Count < MostFigures; i++)
            AddFigure(depth: i);
    }

    public void SubPlayerCount(int n)
    {
        playerCount = Math.Max(playerCount - n, 0);
        while (Figures.Count > playerCount)
            Vanish(Figures[^1]);
        if (playerCount > 0)
            return;

        isOver = true;
        walk?.Kill();
        EnemyCtrlCom.ShowWinAni();
        Tweens.CallLater(0.75f, LineChallengeNewEnter.Instance.Fail).For(this);
    }

    protected override void OnStart()
    {
        playerCount = 1;
        Figures[0].Get<Skeleton>().SortingOrder = 100;
        upright = Figures[0].Transform.LocalRotation;
    }

    protected override void OnUpdate()
    {
        text.Transform.LocalPosition = Transform.LocalPosition - new Vector3(0, 105, 0);
        if (turned != wanted)
            Turn(turned + Math.Clamp(wanted - turned, -TurnSpeed * Time.Step, TurnSpeed * Time.Step));
        if (isWin && SmokeCtrlCom.isPlayed)
            LineChallengeNewEnter.Instance.Success();
    }

    protected override void OnTriggerBegin2D(Collider2D other)
    {
        if (other.Object.Name is "add" or "mul")
            SoundManager.Ins.PlaySoundByType(SoundType.shua);
        else if (other.Object.Name is "sub" or "div")
            SoundManager.Ins.PlaySoundByType(SoundType.loss);
        isAtGate = true;
    }

    /// <summary>Of gates side by side, only the one that is left first counts.</summary>
    protected override void OnTriggerEnd2D(Collider2D other)
    {
        var label = other.Find<Text>(In.Children);
        if (!isAtGate || label == null)
            return;

        isAtGate = false;
        var number = int.Parse(label.Content.AsSpan(1), CultureInfo.InvariantCulture); // as in "+5"
        switch (other.Object.Name)
        {
            case "add":
                AddPlayerCount(number);
                break;
            case "sub":
                SubPlayerCount(number);
                break;
            case "mul":
                AddPlayerCount(((long)playerCount * number) - playerCount);
                break;
            case "div":
                SubPlayerCount(playerCount - (playerCount / number));
                break;
            default:
                return;
        }

        other.Enabled = false;
        Pop(other.Object, label);
        Tweens.Kill(text.Transform);
        text.Transform.LocalScale = Vector3.One;
        text.Transform.ScaleTo(1.3f, 0.12f).Loops(2, Loop.BackAndForth);
    }

    private void AddFigure(int depth)
    {
        var (model, order) = (Figures[0], MostFigures - Figures.Count);
        var figure = Scene.Create(model, Object);
        figure.Transform.LocalPosition = model.Transform.LocalPosition + new Vector3(Chance.Range(-100, 100), Chance.Range(-100, 100), depth);
        figure.Transform.LocalScale = Vector3.Zero;
        figure.Transform.ScaleTo(model.Transform.LocalScale, 0.3f).Ease(Ease.OutBack);

        var skeleton = figure.Get<Skeleton>();
        skeleton.SortingOrder = order;
        skeleton.Play(Move);
        skeleton.Time = Chance.Value; // not all in step
    }

    /// <summary>It no longer belongs to the crowd: it sits down at the rim of the road or, if enough do, shrinks away.</summary>
    private void Vanish(SceneObject figure)
    {
        figure.SetParent(Object.Parent);
        if (onlookers++ >= MostOnlookers)
        {
            figure.Transform.ScaleTo(0, 0.2f).Ease(Ease.InBack).OnComplete(() => figure.Destroy());
            return;
        }

        var place = figure.Transform.LocalPosition;
        var side = onlookers % 2 == 0 ? 1 : -1;
        place = place with { X = side * (Rim + Chance.Range(0, 40)), Y = place.Y - Chance.Range(0, 80) };
        figure.Get<Skeleton>().Play(Move);
        figure.Transform.MoveLocalTo(place, 0.6f).OnComplete(() =>
        {
            figure.Transform.LocalRotation = upright * Yaw(180 + (side * 50)); // to the player, and a little to the road
            figure.Get<Skeleton>().Play("sad");
        });
    }

    private static Quaternion Yaw(float angle) => Quaternion.CreateFromAxisAngle(Vector3.UnitY, angle * MathF.PI / 180);

    private void Turn(float angle)
    {
        turned = angle;
        foreach (var figure in Figures)
            figure.Transform.LocalRotation = upright * Yaw(angle);
    }

    private void Pop(SceneObject gate, Text label) => Tweens.Sequence()
        .Append(gate.Transform.ScaleTo(scaleVec3, 0.2f))
        .Append(gate.Transform.ScaleTo(1, 0.1f))
        .Append(label.FadeTo(0, 0.5f))
        .Join(gate.Get<Image>().FadeTo(0, 0.5f))
        .Call(() => gate.Destroy());

    /// <summary>Turns to the next point of the path. The crowd is mirrored when it goes to the right, so its figures only turn to the left.</summary>
    private void Pass(Vector3 next)
    {
        if (LineChallengeNewEnter.Instance.State() == GAME_STATE.FINISH)
            walk?.Kill(); // somebody has given up

        var (way, scale) = (next - Transform.LocalPosition, Transform.LocalScale);
        if (MathF.Abs(way.X) > 2)
            Transform.LocalScale = scale with { X = way.X > 0 ? -MathF.Abs(scale.X) : MathF.Abs(scale.X) };
        wanted = -MathF.Atan2(MathF.Abs(way.X), way.Y) * 180 / MathF.PI;
    }

    private void Arrive()
    {
        isOver = true;
        wanted = 0;
        EnemyCtrlCom.PlayerComing(Figures.Count);
        StartRoutine(Fight());
    }

    private IEnumerator<Wait> Fight()
    {
        var enemies = EnemyCtrlCom.Object.Children;
        for (var i = 0; i < Figures.Count; i++)
        {
            Attack(Figures[i], enemies[i % enemies.Count]);
            yield return Wait.Seconds(0.01f);
        }

        yield return Wait.Seconds(0.75f);
        SubPlayerCount(EnemyCtrlCom.enemyCount);
        isWin = playerCount > 0;
        if (isWin)
            Celebrate();
    }

    /// <summary>They turn to the player.</summary>
    private void Celebrate()
    {
        Play(Win);
        wanted = -180;
        if (confetti != null)
            confetti.Active = true;
        if (street != null)
            foreach (var person in street.FindAll<Animation>(In.AllChildren))
                Welcome(person);
    }

    /// <summary>Somebody runs from the rim onto the road.</summary>
    private void Welcome(Animation person)
    {
        var stand = person.Object.Parent!.Transform;
        var place = stand.LocalPosition;
        person.Play("run");
        stand.MoveLocalTo(place with { X = MathF.Sign(place.X) * Beside, Y = float.Lerp(place.Y, Transform.LocalPosition.Y, 0.6f) }, 0.9f)
            .OnComplete(() => person.Play("cheer"));
    }

    private void Attack(SceneObject figure, SceneObject enemy)
    {
        var skeleton = figure.Get<Skeleton>();
        skeleton.SortingOrder = enemy.Get<Skeleton>().SortingOrder;

        var place = enemy.Transform.LocalPosition - new Vector3(0, 50, 0);
        place.X *= MathF.Sign(Transform.LocalScale.X); // the crowd may be mirrored
        figure.Transform.MoveLocalTo(place, 0.3f).OnComplete(() =>
        {
            skeleton.Play(Stay);
            SmokeCtrlCom.PlaySmokeAni(Figures.Count);
        });
    }

    private void Play(string movement)
    {
        foreach (var figure in Figures)
            figure.Get<Skeleton>().Play(movement);
    }
}
