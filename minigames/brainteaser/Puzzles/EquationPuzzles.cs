using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Each piece has a place of its own.</summary>
public sealed class EquationLevelBehavior0 : LevelBehavior
{
    private const float Speed = 6;

    public List<Transform> poses = [];

    /// <summary>In the same order as their places.</summary>
    public List<SceneObject> items = [];
    public SceneObject? LocalCanvas;

    private readonly List<Transform> tempPoses = [];

    protected override void OnCreate()
    {
        base.OnCreate();
        tempPoses.AddRange(poses);
        foreach (var item in items)
        {
            var piece = item.Add<TargetController>();
            (piece.targetPoses, piece.moveSpeed) = (tempPoses, Speed);
        }

        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Land);
        EventManager.Instance.AddListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, Leave);
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.ONTARGET, Land);
        EventManager.Instance.RemoveListener<TargetController.TargetInfo>(EventDefine.RESTART_TARGET_MOVE, Leave);
    }

    private void Land(TargetController.TargetInfo piece)
    {
        tempPoses.Remove(piece.targetPos!);
        if (!Enumerable.Range(0, poses.Count).All(i => items[i].Get<TargetController>().Info.targetPos == poses[i]))
        {
            if (tempPoses.Count == 0)
                Refuse(poses[poses.Count / 2].Position);
            return;
        }

        items.ForEach(static item => item.Get<TargetController>().Enabled = false);
        if (LocalCanvas != null)
            LocalCanvas.Active = true;
        Pass();
    }

    private void Leave(TargetController.TargetInfo piece)
    {
        if (!tempPoses.Contains(piece.targetPos!))
            tempPoses.Add(piece.targetPos!);
    }
}

/// <summary>
/// Scales, which have to weigh nothing on both sides. What they look like stands in the children "LeftWin", "Balance" and
/// "LeftLose", each with places for what lies on the pans.
/// </summary>
public sealed class EquationLevelBehavior1 : LevelBehavior
{
    private const float Gap = 0.35f; // between things on one pan

    private static readonly string[] states = ["LeftWin", "Balance", "LeftLose"];

    /// <summary>Where the left pan catches things, and the right one.</summary>
    public List<SpriteRenderer> Targets = [];
    public List<SceneObject> Items = [];
    public List<int> ItemWeight = [];
    public float ItemSpeed = 2;

    private int[] sides = []; // of each item: the number of its pan, or -1

    public int State { get; private set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        sides = [.. Items.Select(SideOf)];
        for (var i = 0; i < Items.Count; i++)
        {
            var drag = Items[i].Add<DragBehavior>();
            (drag.id, drag.OnMouseUpCallBack_Int) = (i, Judge);
            drag.OnMouseDragCallBack = () => Tweens.Kill(drag); // it may still be on its way to its pan
        }
    }

    private int SideOf(SceneObject item) => Targets.FindIndex(pan => Touch.Meet(item, pan.Object));

    private void Judge(int id)
    {
        sides[id] = SideOf(Items[id]);
        var (left, right) = (Weigh(0), Weigh(1));
        State = Math.Sign(left - right) + 1;
        for (var i = 0; i < states.Length; i++)
            Object.GetChild(states[i]).Active = i == State;
        Arrange(0, "Pos1");
        Arrange(1, "Pos2");

        if (State == 1 && left != 0)
            Refuse(CenterOf(Object.GetChild(states[State])));
        else if (State == 1 && sides.Any(static side => side >= 0)) // to take everything off is no answer
            Pass();
    }

    private int Weigh(int side)
    {
        var sum = 0;
        for (var i = 0; i < Items.Count; i++)
            sum += sides[i] == side ? ItemWeight[i] : 0;
        return sum;
    }

    private void Arrange(int side, string place)
    {
        var middle = Object.GetChild($"{states[State]}/{place}").Transform.Position;
        var number = 0;
        for (var i = 0; i < Items.Count; i++)
        {
            if (sides[i] != side)
                continue;

            var aside = (number + 1) / 2 * (number % 2 == 0 ? Gap : -Gap);
            number++;
            var goal = new Vector3(middle.X + aside, middle.Y, Items[i].Transform.Position.Z);
            var drag = Items[i].Get<DragBehavior>();
            Tweens.Kill(drag);
            Items[i].Transform.MoveTo(goal, ItemSpeed).BySpeed().Id(drag);
        }
    }
}
