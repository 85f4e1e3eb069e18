using System.Numerics;
using Engine;

namespace War.UI;

/// <summary>Slides a line that is longer than its parent to its end and back.</summary>
[Needs(typeof(UiRect))]
public class FlowText : Component
{
    public const float c_moveSpeed = 30;

    private const float Pause = 0.8f;

    private float? rest; // where it was before it slid

    /// <summary>Both are those of its object, if they aren't named.</summary>
    public Text _text = null!;
    public UiRect _tr = null!;

    /// <summary>The window; its parent, if it isn't named.</summary>
    public UiRect _parent = null!;

    [NotStored]
    public EmoveStatus _status;

    /// <summary>Seconds for which scripts keep it where it is.</summary>
    [NotStored]
    public float _delaytTime;

    [NotStored]
    public Routine? _flowAni;

    public enum EmoveStatus
    {
        left = 0,
        right = 1,
    }

    public string text
    {
        get => _text.Content;
        set
        {
            _text.Content = value;
            _tr.RebuildLayout(); // it may be as wide as the text
            UpdateStatus();
            if (_flowAni == null && IsRunning)
                _flowAni = StartRoutine(Flow());
        }
    }

    private bool IsTooLong => _tr.Size.X > _parent.Size.X;

    /// <summary>Shows the beginning, if not all can be seen. A line that fits is where it was before it slid.</summary>
    public void UpdateStatus()
    {
        if (!IsTooLong)
        {
            if (rest != null)
                _tr.AnchorOffset = _tr.AnchorOffset with { X = rest.Value };
            rest = null;
            return;
        }

        _status = EmoveStatus.left;
        rest ??= _tr.AnchorOffset.X;
        _tr.AnchorOffset = _tr.AnchorOffset with { X = (_tr.Size.X * _tr.Pivot.X) - (_parent.Size.X * _tr.AnchorMax.X) };
    }

    public IEnumerator<Wait> Flow()
    {
        yield return Wait.Seconds(Pause);
        UpdateStatus();
        while (IsRunning && IsTooLong)
        {
            if (_delaytTime > 0)
            {
                _delaytTime -= Time.Step;
            }
            else if (IsAtEnd())
            {
                yield return Wait.Seconds(Pause);
                _status = _status == EmoveStatus.left ? EmoveStatus.right : EmoveStatus.left;
            }
            else
            {
                var step = c_moveSpeed * Time.Step;
                _tr.AnchorOffset += new Vector2(_status == EmoveStatus.left ? -step : step, 0);
            }

            yield return Wait.Frame;
        }

        _flowAni = null;
        UpdateStatus();
    }

    protected override void OnCreate()
    {
        if (_text == null)
            _text = Get<Text>();
        if (_tr == null)
            _tr = (UiRect)Transform;
        if (_parent == null)
            _parent = (UiRect)Object.Parent!.Transform;
    }

    protected override void OnEnable()
    {
        _flowAni?.Stop();
        _flowAni = StartRoutine(Flow());
    }

    protected override void OnDisable()
    {
        _flowAni?.Stop();
        _flowAni = null;
    }

    private bool IsAtEnd()
    {
        var left = _tr.AnchorOffset.X + (_parent.Size.X * _tr.AnchorMax.X) - (_tr.Size.X * _tr.Pivot.X);
        return _status == EmoveStatus.left ? left + _tr.Size.X <= _parent.Size.X : left >= 0;
    }
}
