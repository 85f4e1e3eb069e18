using System.Numerics;
using Engine;

namespace War.Common;

/// <summary>An object of the world that can be tapped: it swells for a moment before it tells.</summary>
public class SelectableObjectBase : Component
{
    /// <summary>Called when it has swollen and shrunk again.</summary>
    [NotStored]
    public OnTouchHander? onTouch;

    /// <summary>Called at once.</summary>
    [NotStored]
    public OnTouchHander? onTouchedDown;

    private const float SwellTime = 0.2f;
    private const float SwellScale = 1.2f;

    [Stored]
    private int _objectId;

    private Vector3 _originScale = Vector3.One;
    private Routine? _currentRoutine;

    public delegate void OnTouchHander(int objectId);

    public int ObjectId
    {
        get => _objectId;
        set => _objectId = value;
    }

    public void OnTouched()
    {
        onTouchedDown?.Invoke(ObjectId);
        if (onTouch == null)
            return;

        _currentRoutine?.Stop();
        _currentRoutine = StartRoutine(ObjectTouched(SwellTime, _originScale.X * SwellScale));
    }

    /// <param name="fTime">How long it takes, in seconds.</param>
    /// <param name="scale">How large it is in the middle of that time, in all directions.</param>
    public IEnumerator<Wait> ObjectTouched(float fTime, float scale)
    {
        Log.Info("0SelectableObject ObjectTouched:" + ObjectId);
        for (var passed = Time.Step; passed <= fTime; passed += Time.Step)
        {
            var way = passed * 2 / fTime;
            Transform.LocalScale = Vector3.Lerp(_originScale, new Vector3(scale), way <= 1 ? way : 2 - way);
            yield return Wait.Frame;
        }

        Transform.LocalScale = _originScale;
        _currentRoutine = null;
        Log.Info("SelectableObject ObjectTouched:" + ObjectId);
        onTouch?.Invoke(ObjectId);
    }

    protected override void OnCreate() => _originScale = Transform.LocalScale;

    protected override void OnDisable()
    {
        if (_currentRoutine != null) // an object that goes while it is swollen comes back as it was
            Transform.LocalScale = _originScale;
        _currentRoutine = null;
    }

    protected override void OnDestroy() => onTouch = onTouchedDown = null;
}
