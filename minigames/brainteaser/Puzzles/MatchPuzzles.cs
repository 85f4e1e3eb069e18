using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>A pile of cards that is turned over by tapping it. The right one has to be on top when the player decides.</summary>
public sealed class MatchLevelBehavior0 : LevelBehavior, IHandled
{
    private const float Way = 0.25f;

    /// <summary>From the top.</summary>
    public List<SpriteRenderer> Cards = [];
    public int MatchIndex;
    public float LoadTime = 1;

    private Gauge gauge = null!;
    private bool isMoving;
    private int lowest;

    public int TopIndex { get; private set; }

    /// <summary>The player has decided; a heart fills before he is told.</summary>
    public void Match()
    {
        if (!gauge.IsRunning && !isMoving)
            gauge.Begin(Cards[TopIndex].Transform);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        gauge = new Gauge("HeartLoading");
        lowest = Cards.Min(static card => card.SortingOrder);
    }

    protected override void OnMouseClick()
    {
        if (isMoving || gauge.IsRunning)
            return;

        isMoving = true;
        var card = Cards[TopIndex].Transform;
        var place = card.LocalPosition;
        card.MoveLocalTo(place + new Vector3(2.4f, 0.3f, 0), Way).OnComplete(() =>
        {
            PutLowest();
            isMoving = false; // the next one is seen
            card.MoveLocalTo(place, Way);
        });
    }

    protected override void OnUpdate()
    {
        if (!gauge.Fill(LoadTime))
            return;

        if (TopIndex == MatchIndex)
            Pass();
        else
            Refuse(Cards[TopIndex].Transform.Position);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        gauge.Destroy();
    }

    private void PutLowest()
    {
        TopIndex = (TopIndex + 1) % Cards.Count;
        for (var i = 0; i < Cards.Count; i++)
            Cards[(TopIndex + i) % Cards.Count].SortingOrder = lowest + Cards.Count - 1 - i;
    }
}

/// <summary>Each thing belongs to somebody else.</summary>
public sealed class MatchLevelBehavior1 : LevelBehavior
{
    public List<SpriteRenderer> Targets = [];

    /// <summary>In the same order as those to whom they belong.</summary>
    public List<SpriteRenderer> Items = [];

    /// <summary>Where each item rests in the end.</summary>
    public List<Transform> ItemPoses = [];
    public float ItemSpeed = 2;

    private readonly List<SceneObject> tempPoses = [];
    private int matchCount;

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < Items.Count; i++)
        {
            var home = Scene.Create("Home");
            home.Transform.Position = Items[i].Transform.Position;
            tempPoses.Add(home);
            var mover = Items[i].Add<MoveToTarget>();
            (mover.Target, mover.Speed, mover.Enabled) = (home.Transform, ItemSpeed, false);
            var drag = Items[i].Add<DragBehavior>();
            (drag.id, drag.OnMouseUpCallBack_Int) = (i, Judge);
        }
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        tempPoses.ForEach(static home => home.Destroy());
    }

    private void Judge(int id)
    {
        var item = Items[id];
        var mover = item.Get<MoveToTarget>();
        mover.StartMove();
        if (!Touch.Meet(item.Object, Targets[id].Object))
        {
            if (Targets.Exists(other => Touch.Meet(item.Object, other.Object)))
                Refuse(CenterOf(item.Object));
            return;
        }

        (mover.CallBack, mover.Target) = (Count, ItemPoses[id]);
        item.Get<DragBehavior>().Enabled = false;
        Touch.ColliderOf(item.Object).Enabled = false;
    }

    private void Count()
    {
        GameMgr.Instance.PlaySound(false, "Found", 1);
        if (++matchCount == Targets.Count)
            Pass();
    }
}

/// <summary>Looks different after each tap, until nothing is left to do.</summary>
public sealed class ClickChange : Component, IHandled
{
    /// <summary>What it looks like, one after the other.</summary>
    public List<Sprite> TextureArray = [];
    public int TextureIndex;

    /// <summary>1 if the last picture stays; else the thing goes when all have been seen.</summary>
    public int offset;

    protected override void OnEnable() => Show();

    protected override void OnMouseClick()
    {
        if (!Enabled || TextureArray.Count < 2 || TextureIndex >= TextureArray.Count)
            return;

        TextureIndex++;
        GameMgr.Instance.PlaySound(false, "Found", 1);
        if (TextureIndex < TextureArray.Count - offset)
        {
            Show();
            return;
        }

        Show();
        if (offset < 1)
            Object.Active = false;
        else
            Enabled = false;
        EventManager.Instance.TriggerEvent(EventDefine.EAT_MAINITEM_END);
    }

    private void Show()
    {
        if (TextureIndex < TextureArray.Count)
            Get<SpriteRenderer>().Sprite = TextureArray[TextureIndex];
    }
}

/// <summary>Something has to be used up, or unpacked to the end.</summary>
public sealed class EatLevelBehavior0 : LevelBehavior
{
    protected override void OnCreate()
    {
        base.OnCreate();
        EventManager.Instance.AddListener(EventDefine.EAT_MAINITEM_END, Pass);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener(EventDefine.EAT_MAINITEM_END, Pass);
    }
}
