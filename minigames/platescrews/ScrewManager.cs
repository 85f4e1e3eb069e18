using System.Globalization;
using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace PlateScrews;

/// <summary>Runs a level: what the player does with the screws, the plates that fall, the keys and the tutorial.</summary>
public sealed partial class ScrewManager : Component, ITranslated
{
    /// <summary>So many holes are seen through the plates.</summary>
    public const int MAX_SLOT = 20;

    private const float KeyFlight = 1;

    private static readonly Vector4 nowhere = new(-10000, -10000, 0, 0);

    /// <summary>The seconds that the level took, or those told by its layout.</summary>
    public int levelTime = 100;
    public LayoutData layoutData = new();
    public SceneObject resultPanel = null!;
    public Camera uiCamera = null!;
    public EndArea endArea = null!;
    public Text titleTxt = null!;
    public Text timeTxt = null!;
    public Text guideTxt = null!;
    public Text tipsTxt = null!;
    public Animator tipsAnim = null!;

    /// <summary>Cut the holes into the desk, the low plates and the high ones.</summary>
    public Material uimaskBase = null!;
    public Material uimaskLow = null!;
    public Material uimaskHight = null!;

    public Transform deskRoot = null!;
    public Transform plateRoot = null!;
    public Transform screwRoot = null!;
    public Transform lockRoot = null!;
    public Transform keyRoot = null!;
    public Transform guideRoot = null!;

    /// <summary>The hand that points at holes.</summary>
    public SceneObject guideTemplate = null!;

    private readonly List<Key> keys = [];
    private readonly List<Lock> locks = [];
    private readonly List<Lock> awaited = []; // those to which a key is flying
    private readonly List<Screw> screws = [];
    private readonly List<Slot> slots = [];
    private readonly List<Plate> plates = [];
    private readonly Vector4[] basePosList = new Vector4[MAX_SLOT];
    private readonly Vector4[] lowPosList = new Vector4[MAX_SLOT];
    private readonly Vector4[] hightPosList = new Vector4[MAX_SLOT];
    private float gameTime;
    private int shownTime = -1;
    private (string Chinese, string English) tip = ("", "");
    private int guideIndex;
    private Slot? curSlot;
    private Slot? guideSlot;
    private bool guideForce;
    private int defalutLayer;
    private int screwCrossLayer;
    private int plateLowLayer;
    private int plateHightLayer;
    private int screwLowLayer;
    private int screwHightLayer;

    /// <summary>Tells that a screw has been taken out.</summary>
    public event Action<Slot>? Lifted;

    /// <summary>Tells that a screw has been put in.</summary>
    public event Action<Slot>? Placed;

    /// <summary>Tells that the player can't do that.</summary>
    public event Action? Refused;

    /// <summary>Tells that a key flies to its lock.</summary>
    public event Action? Unlocking;

    /// <summary>Tells how hard a plate has hit something.</summary>
    public event Action<float>? Struck;

    /// <summary>Tells that a plate is in the box.</summary>
    public event Action? Dropped;

    /// <summary>Tells that it was the last one.</summary>
    public event Action? Finished;

    /// <summary>The holes, in the order of the layout.</summary>
    public ListView<Slot> Slots => new(slots);

    /// <summary>The plates that haven't fallen yet.</summary>
    public ListView<Plate> Plates => new(plates);

    /// <summary>The hole whose screw is lifted, if any.</summary>
    public Slot? Current => curSlot;

    /// <summary>Starts anew with the pieces that are there.</summary>
    public void Init()
    {
        (guideIndex, gameTime, gameIndex, guideForce) = (0, 0, 0, false);
        (curSlot, guideSlot) = (null, null);
        (moves, closedLooks, looks, nextLook) = (0, 0, 0, 0);
        plates.Clear();
        keys.Clear();
        locks.Clear();
        awaited.Clear();
        screws.Clear();
        slots.Clear();
        endArea.OnTrigger -= PlateDropOut;
        endArea.OnTrigger += PlateDropOut;
        plates.AddRange(FindAll<Plate>(In.AllChildren));
        keys.AddRange(FindAll<Key>(In.AllChildren));
        foreach (var key in keys)
        {
            key.OnTrigger -= FindLock;
            key.OnTrigger += FindLock;
        }

        foreach (var slot in FindAll<Slot>(In.AllChildren))
        {
            slots.Add(slot);
            if (slot.InitState is Slot.SlotState.HaveScrew or Slot.SlotState.HaveScrewAndLock && slot.ScrewObj != null)
                screws.Add(slot.ScrewObj);
            if (slot.InitState is Slot.SlotState.HaveLock or Slot.SlotState.HaveScrewAndLock && slot.LockObj != null)
                locks.Add(slot.LockObj);
        }
    }

    /// <summary>Goes on with the tutorial, or ends it, when the player acts on a hole.</summary>
    /// <returns>Whether that was what it asks for.</returns>
    public bool CheckNextGuide(Slot? slot)
    {
        if (guideSlot == null)
        {
            guideIndex = 0;
            ShowOrHideGuide();
            return true;
        }

        if (guideSlot == slot)
        {
            guideIndex++;
            ShowOrHideGuide();
            return true;
        }

        if (!guideForce)
        {
            guideIndex = 0;
            layoutData.layoutGuides.Clear();
            ShowOrHideGuide();
        }

        return false;
    }

    public void ShowOrHideGuide()
    {
        var words = guideTxt.Object.Parent!;
        var hand = guideTemplate.Get<PointingHand>();
        var steps = layoutData.layoutGuides;
        if (guideIndex >= steps.Count)
        {
            (guideForce, guideSlot) = (false, null);
            steps.Clear();
            words.Active = guideTemplate.Active = false;
            hand.Done();
            return;
        }

        var step = steps[guideIndex];
        guideForce = step.IsForce;
        guideSlot = slots.Find(slot => slot.ID == step.SlotID);
        if (guideSlot != null)
        {
            guideTemplate.Active = true;
            guideTemplate.SetParent(guideSlot.Object);
            guideTemplate.Transform.LocalPosition = Vector3.Zero;
            guideTemplate.SetParent(guideRoot.Object);
            hand.Show(guideSlot.Transform);
        }

        guideTxt.Content = step.Text;
        words.Active = step.Text.Length > 0;
    }

    public void UpdateTime()
    {
        if (resultPanel.Active)
            return;

        gameTime += Time.Step;
        if ((int)gameTime == shownTime)
            return;

        shownTime = (int)gameTime;
        timeTxt.Content = shownTime.ToString(CultureInfo.InvariantCulture);
    }

    /// <summary>Shows what lies behind the holes.</summary>
    public void UpdateSlotPos()
    {
        Array.Fill(basePosList, nowhere);
        Array.Fill(lowPosList, nowhere);
        Array.Fill(hightPosList, nowhere);
        var (basePosLen, lowPosLen, hightPosLen) = (0, 0, 0);
        var shown = resultPanel.Active ? 0 : Math.Min(slots.Count, MAX_SLOT); // the open door would cut holes in half
        for (var i = 0; i < shown; i++)
        {
            Note(slots[i].SlotImg, basePosList, ref basePosLen);
            Note(slots[i].SlotImgLow, lowPosList, ref lowPosLen);
            Note(slots[i].SlotImgHight, hightPosList, ref hightPosLen);
        }

        Cut(uimaskBase, basePosList, basePosLen);
        Cut(uimaskLow, lowPosList, lowPosLen);
        Cut(uimaskHight, hightPosList, hightPosLen);
    }

    public void Translate() => tipsTxt.Content = Translations.AreChinese ? tip.Chinese : tip.English;

    public void ShowLockTips(Lock locked) => ShowTips(locked.Transform, "无法交互，需要钥匙解锁", "It's locked. Where is the key?");

    public void ShowCoverTips(Slot slot) => ShowTips(slot.Transform, "孔洞被遮挡，螺丝无法拧入", "A plate covers this hole.");

    /// <summary>A plate has fallen into the box.</summary>
    public void PlateDropOut(Plate plate)
    {
        if (!plates.Remove(plate))
            return;

        plate.Object.Active = false;
        moves = 0;
        Dropped?.Invoke();
        if (plates.Count > 0)
            return;

        levelTime = (int)gameTime;
        screwRoot.Object.Active = false;
        resultPanel.Active = true;
        Finished?.Invoke();
        PlateScrewsEnter.Instance.Success();
    }

    /// <summary>A key has been touched: it flies to the nearest lock and opens it.</summary>
    public void FindLock(Key key)
    {
        Lock? nearest = null;
        foreach (var locked in locks)
            if (!awaited.Contains(locked) && (nearest == null || Distance(key.Transform, locked.Transform) < Distance(key.Transform, nearest.Transform)))
                nearest = locked;
        if (nearest == null)
            return;

        awaited.Add(nearest);
        Unlocking?.Invoke();
        key.Object.MoveToFront();
        key.Transform.MoveTo(nearest.Transform.Position, KeyFlight).Ease(Ease.InOutQuad).OnComplete(() =>
        {
            slots.Find(slot => slot.LockObj == nearest)!.DoUnlock();
            locks.Remove(nearest);
            keys.Remove(key);
            key.Object.Active = false;
        });
    }

    /// <summary>Switches off which layers would bump into each other, or on again.</summary>
    public void SetCollisionLayer(bool ignore)
    {
        foreach (var (a, b) in (ReadOnlySpan<(int, int)>)
            [(plateLowLayer, plateHightLayer), (plateLowLayer, screwLowLayer), (plateHightLayer, screwHightLayer), (plateLowLayer, screwCrossLayer), (plateHightLayer, screwCrossLayer)])
            Layers.Collisions2D[a, b] = !ignore;
    }

    internal void Strike(float speed) => Struck?.Invoke(speed);

    protected override void OnCreate()
    {
        FindLayers();
        SetCollisionLayer(true);
    }

    protected override void OnStart()
    {
        resultPanel.Active = false;
        Init();
        CheckNextGuide(null);
    }

    protected override void OnUpdate()
    {
        UpdateTime();
        UpdateSlotPos();
        UpdatePick();
        UpdateHelp();
    }

    protected override void OnDestroy()
    {
        SetCollisionLayer(false);
        foreach (var mask in (ReadOnlySpan<Material>)[uimaskBase, uimaskLow, uimaskHight])
            mask.Values.Set("_PointCount", 0);
    }

    private static void Cut(Material mask, Vector4[] points, int count)
    {
        mask.Values.Set("_PointsArr", points);
        mask.Values.Set("_PointCount", count);
    }

    private void Note(Image? hole, Vector4[] points, ref int count)
    {
        if (hole == null)
            return;

        var place = Transform.PointToLocal(hole.Transform.Position) + Transform.LocalPosition;
        points[count++] = new Vector4(place.X, place.Y, 0, 0);
    }

    private float Distance(Transform a, Transform b) => Vector2.Distance(InBoard(a.Position), InBoard(b.Position));

    private Vector2 InBoard(Vector3 place)
    {
        var local = Transform.PointToLocal(place);
        return new Vector2(local.X, local.Y);
    }

    private void FindLayers()
    {
        defalutLayer = Layers.Find("UI");
        screwCrossLayer = Layers.Find("L12");
        plateLowLayer = Layers.Find("L13");
        plateHightLayer = Layers.Find("L14");
        screwLowLayer = Layers.Find("L15");
        screwHightLayer = Layers.Find("L16");
    }

    /// <summary>Lets the bubble speak at a place. On the right half it points the other way, so that it stays in the picture.</summary>
    private void ShowTips(Transform place, string chinese, string english)
    {
        tip = (chinese, english);
        Translate();
        tipsAnim.Transform.Position = place.Position;
        var side = new Vector3(InBoard(place.Position).X > 0 ? -1 : 1, 1, 1);
        tipsTxt.Object.Parent!.Transform.LocalScale = tipsTxt.Transform.LocalScale = side;
        tipsAnim.Play("ShowTips", time: 0);
        Refused?.Invoke();
    }
}
