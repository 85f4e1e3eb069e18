using System.Numerics;
using Engine;
using VeskBrainTeaser.SampleFrame02.Scripts.Utilities.Utilities;
using VeskBrainTeaser.Scripts.Common;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>Something has to be cut into halves, by one straight stroke.</summary>
public sealed class DivideLevelBehavior0 : LevelBehavior, IHandled
{
    private const int Steps = 20;
    private const float StepTime = 0.05f;
    private const int MostApart = 6;

    /// <summary>A bar, <see cref="lineLength"/> long.</summary>
    public SceneObject line = null!;
    public float lineLength = 5.4f;
    public SceneObject mainItem = null!;

    /// <summary>What is seen to cut.</summary>
    public SceneObject cut = null!;

    /// <summary>What takes the place of the main item.</summary>
    public SceneObject dividedItem = null!;
    public TextMesh textLeft = null!;
    public TextMesh textRight = null!;

    private Vector3 start;
    private Vector3 end;
    private Vector3 home;

    private static bool IsDecided => GameMgr.Instance.IsJudging || GameMgr.Instance.IsPassed;

    protected override void OnStart() => home = cut.Transform.Position;

    protected override void OnMouseDown()
    {
        if (IsDecided)
            return;

        Tweens.Kill(this); // the knife may still be on its way home
        start = end = new Vector3(Touch.Pointer, 0);
        Stretch();
        line.Active = true;
        Write("", "");
    }

    protected override void OnMouseDrag()
    {
        if (!line.Active)
            OnMouseDown(); // the finger has waited until the last cut was judged
        if (IsDecided)
            return;

        end = new Vector3(Touch.Pointer, 0);
        Stretch();
    }

    protected override void OnMouseUp()
    {
        if (IsDecided || !line.Active)
            return;

        var box = Touch.BoundsOf(mainItem);
        var item = new Rect(box.Center, box.Size);
        if (!Utilities2D.RectContains(item, start) && Utilities2D.RectContains(item, end)) // a knife that was laid on it cuts through
        {
            end += Vector3.Normalize(end - start) * box.Size.Length();
            Stretch();
        }

        cut.Transform.MoveTo(home, 0.3f).Id(this);
        var area = Utilities2D.DividedRectArea(item, start, end, out _);
        var share = (int)(area / (box.Width * box.Height) * 100);
        if (share == 0 || Input.IsCanceled)
        {
            line.Active = false;
            return;
        }

        GameMgr.Instance.IsJudging = true;
        StartRoutine(CountUp(share));
    }

    private void Stretch()
    {
        Utilities2D.VectorStretch(start, end, line.Transform, lineLength);
        cut.Transform.Place(Touch.Flat(end));
    }

    private IEnumerator<Wait> CountUp(int share)
    {
        int left = 0, right = 0;
        for (var step = 1; step <= Steps; step++)
        {
            (left, right) = (share * step / Steps, (100 - share) * step / Steps);
            var gap = (right - left) / 4; // the halves are shown a little fairer than they are
            (left, right) = (left + gap, right - gap);
            Write($"{left}%", $"{right}%");
            yield return Wait.Seconds(StepTime);
        }

        if (left + right <= 99)
            right++;
        Write($"{left}%", $"{right}%");
        if (Math.Abs(left - right) <= MostApart)
        {
            mainItem.Active = line.Active = false;
            dividedItem.Active = true;
            Pass();
            yield break;
        }

        Refuse(CenterOf(mainItem), () =>
        {
            GameMgr.Instance.IsJudging = line.Active = false;
            Write("", "");
        });
    }

    private void Write(string left, string right) => (textLeft.Content, textRight.Content) = (left, right);
}
