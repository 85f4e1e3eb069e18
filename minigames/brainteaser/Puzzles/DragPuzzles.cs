using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.SampleFrame02.Scripts.Componet;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Once a piece has landed, somebody comes by himself.</summary>
public sealed class DragLevelBehavior0 : LevelBehavior
{
    public Transform blank = null!;
    public Transform moveTargetOfBlank = null!;

    /// <summary>Units a second.</summary>
    public float Speed = 1;

    private bool moveBlank;

    protected override void OnCreate()
    {
        base.OnCreate();
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Come);
    }

    protected override void OnUpdate()
    {
        if (!moveBlank || !blank.StepTo(Touch.Flat(moveTargetOfBlank.Position), Speed))
            return;

        moveBlank = false;
        Pass();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Come);
    }

    private void Come(TargetController.TargetInfo piece)
    {
        piece.owner.Get<TargetController>().Enabled = false;
        moveBlank = true;
    }
}

/// <summary>Two things swell until a piece has landed.</summary>
public sealed class DragLevelBehavior1 : LevelBehavior
{
    private const float Smallest = 0.6f;
    private const float HalfCycle = 0.5f;

    public SceneObject bg_k = null!;
    public SceneObject find = null!;

    private ScaleComp sc = null!;
    private ScaleComp sc2 = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        (sc, sc2) = (Pulse(bg_k), Pulse(find));
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Land);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Land);
    }

    private static ScaleComp Pulse(SceneObject thing)
    {
        var components = thing.Add<ComponentMgr>();
        var pulse = new ScaleComp(components) { isLoop = true, ScaleTime = HalfCycle };
        pulse.SetFromScale(thing.Transform.LocalScale);
        pulse.SetToScale(new Vector3(Smallest, Smallest, 1));
        components.AddComponent(pulse);
        return pulse;
    }

    private void Land(TargetController.TargetInfo piece)
    {
        sc.Stop();
        sc2.Stop();
        Pass();
    }
}

/// <summary>A piece lights the room.</summary>
public sealed class DragLevelBehavior3 : LevelBehavior
{
    public TargetController targetController = null!;
    public SceneObject? On;
    public SceneObject? Off;
    public SpriteRenderer Room = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        targetController.OnTargetBack = () =>
        {
            targetController.Enabled = false;
            ResMgr.Instance.LoadAsync<Sprite>("Texture/On_Room", Light);
        };
    }

    private void Light(Sprite? picture)
    {
        if (this == null)
            return; // the level has begun again

        Room.Sprite = picture;
        if (On != null)
            On.Active = true;
        if (Off != null)
            Off.Active = false;
        Pass();
    }
}

/// <summary>Pieces that go to places of their own, one after the other.</summary>
public sealed class DragLevelBehavior4 : LevelBehavior
{
    private const float ToCompletePose = 0.5f;

    /// <summary>How many pieces have to arrive; -1 for all.</summary>
    public int matchTotalNum = -1;
    public List<DragBehavior> DragBehaviors = [];

    /// <summary>In the same order. Pieces beyond these belong nowhere.</summary>
    public List<Transform> TargetPoses = [];

    /// <summary>Where each piece goes after it has arrived.</summary>
    public List<Vector3> CompletePoses = [];
    public bool useNewPoses = true;

    /// <summary>Whether a piece goes back if it was dropped elsewhere; those not told stay.</summary>
    public List<bool> IsReturn = [];

    /// <summary>Whether a piece is still seen when it has arrived; those not told are.</summary>
    public List<bool> IsDisplayOnMacth = [];
    public float MergeSpeed = 0.5f;
    public float PassedTime = 0.5f;

    /// <summary>How near a piece must be dropped.</summary>
    public float Precision = 0.1f;

    /// <summary>Moves all pieces to the first of <see cref="CompletePoses"/> in the end.</summary>
    public bool TotalMove;
    public SceneObject? ResultObject;

    private int matchCount;

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < TargetPoses.Count; i++)
        {
            var id = i;
            DragBehaviors[i].id = i;
            DragBehaviors[i].OnMouseUpCallBack_Int = Judge;
            var mover = DragBehaviors[i].Add<MoveToTarget>();
            (mover.Target, mover.Speed, mover.CallBack, mover.Enabled) = (TargetPoses[i], MergeSpeed, () => Merge(id), false);
        }
    }

    private void Judge(int id)
    {
        var piece = DragBehaviors[id];
        if (Touch.Distance(piece.Transform, TargetPoses[id]) > Precision)
        {
            if (IsReturn.ElementAtOrDefault(id))
                piece.Get<MoveToTarget>().Return();
            return;
        }

        piece.Enabled = false;
        Touch.ColliderOf(piece.Object).Enabled = false;
        piece.Get<MoveToTarget>().StartMove();
    }

    private void Merge(int id)
    {
        var piece = DragBehaviors[id];
        TargetPoses[id].Object.SetParent(piece.Object);
        piece.Object.Active = IsDisplayOnMacth.Count <= id || IsDisplayOnMacth[id];
        if (useNewPoses && CompletePoses.Count == DragBehaviors.Count)
            piece.Transform.MoveLocalTo(CompletePoses[id] with { Z = piece.Transform.LocalPosition.Z }, ToCompletePose);

        Get<Stage>().PutHandAway();
        matchCount++;
        if (matchCount < DragBehaviors.Count)
            DragBehaviors[matchCount].Object.Active = true;
        if (matchCount != DragBehaviors.Count && matchCount != matchTotalNum)
            return;

        if (TotalMove && CompletePoses.Count > 0)
            DragBehaviors[0].Object.Parent!.Transform.MoveTo(CompletePoses[0], PassedTime);
        if (ResultObject != null)
            ResultObject.Active = true;
        Pass();
    }
}
