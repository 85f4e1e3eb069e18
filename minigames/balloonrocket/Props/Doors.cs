using System.Numerics;
using Engine;

namespace BalloonRocket;

public enum DoorMovementType
{
    MOVE_X,
    MOVE_Y,
    ROTATE_Z,
}

/// <summary>What a pressed plate in the ground does.</summary>
public sealed class ButtonScript : Component
{
    public Event ButtonPressed = new();
    public Event ButtonNotPressed = new();
}

/// <summary>Feels who stands on the plate, and sinks.</summary>
public sealed class ButtonColliderScript : Component
{
    private const float Depth = 0.16f;
    private const float Sinking = 0.5f;

    public ButtonScript buttonScript = null!;

    /// <summary>What is seen of it.</summary>
    public Transform Plate = null!;

    private readonly List<Collider3D> obsOnButton = [];
    private float mY;

    protected override void OnStart() => mY = Plate.LocalPosition.Y;

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        if (!GameLayer.ToTieTo.Contains(other.Object.Layer) || obsOnButton.Contains(other))
            return;

        obsOnButton.Add(other);
        if (obsOnButton.Count == 1)
            Press(true);
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (obsOnButton.Remove(other) && obsOnButton.Count == 0)
            Press(false);
    }

    private void Press(bool isPressed)
    {
        Tweens.Kill(Plate);
        Plate.MoveLocalYTo(isPressed ? mY - Depth : mY, Sinking);
        SoundManager.Instance.PlayPress();
        (isPressed ? buttonScript.ButtonPressed : buttonScript.ButtonNotPressed).Raise();
    }
}

/// <summary>A door that is open as long as its plate is pressed.</summary>
public sealed class DoorScript : Component
{
    private const float OpenTime = 1;
    private const float CloseTime = 0.5f;

    public ButtonScript buttonScript = null!;
    public DoorMovementType doorMovementType;

    /// <summary>Where it goes: a place in the world, or an angle.</summary>
    public float delVaule = 0.1f;

    private Vector3 _startVector;
    private Vector3 _targetVector;
    private bool isOPen;

    public void DoorOpen()
    {
        if (!isOPen)
            Go(_targetVector, OpenTime);
    }

    public void DoorClose()
    {
        if (isOPen)
            Go(_startVector, CloseTime);
    }

    protected override void OnStart()
    {
        buttonScript.ButtonPressed.Add(DoorOpen);
        buttonScript.ButtonNotPressed.Add(DoorClose);
        _startVector = doorMovementType == DoorMovementType.ROTATE_Z ? Transform.Angles : Transform.Position;
        _targetVector = doorMovementType switch
        {
            DoorMovementType.MOVE_X => _startVector with { X = delVaule },
            DoorMovementType.MOVE_Y => _startVector with { Y = delVaule },
            _ => _startVector with { Z = delVaule },
        };
    }

    private void Go(Vector3 to, float duration)
    {
        isOPen = !isOPen;
        SoundManager.Instance.PlayDoor();
        Tweens.Kill(Transform);
        if (doorMovementType == DoorMovementType.ROTATE_Z)
            Transform.TurnTo(to, duration);
        else
            Transform.MoveTo(to, duration);
    }
}
