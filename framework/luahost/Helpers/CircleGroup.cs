using Engine;

namespace War.Script;

/// <summary>A wheel of items that turns until the chosen one is in front, while all stay upright.</summary>
public sealed class CircleGroup : Component
{
    /// <summary>The places of the items, which turn with the wheel.</summary>
    public List<Transform> posGroup = [];
    public List<SceneObject> objectList = [];

    /// <summary>The item in front.</summary>
    public int curIndex;
    public int objectCount;

    /// <summary>From one item to the next, in whole degrees.</summary>
    public float rotaAngle;

    /// <summary>Where the latest turn began; where it ends; where the wheel is.</summary>
    public float globleAngle;
    public float nextAngle;
    public float tempAngle;
    public float smoothTime = 0.2f;
    public float currentVelocity;

    private const int TurnSound = 300042;

    private bool IsTurning => (globleAngle < nextAngle && nextAngle > tempAngle) || (globleAngle > nextAngle && nextAngle < tempAngle);

    public void GodAhead() => SetIndex(curIndex < objectCount - 1 ? curIndex + 1 : 0);

    public void GoBack() => SetIndex(curIndex > 0 ? curIndex - 1 : objectCount - 1);

    /// <summary>Turns an item to the front, the shorter way.</summary>
    public void SetIndex(int index)
    {
        if (IsTurning)
            OnSiteImmejiately();

        var angle = rotaAngle * index;
        if (Math.Abs(angle) > 180)
            angle -= 360;
        curIndex = index;
        nextAngle -= Wrap(Wrap(globleAngle) + angle);
        MusicController.PlayFxAudio(TurnSound, auto: false, loop: false);
    }

    public int GetCurIndex() => curIndex;

    /// <summary>Ends the turn at once.</summary>
    public void OnSiteImmejiately() => globleAngle = tempAngle = nextAngle;

    public void SetAngleMovement(float angle)
    {
        for (var i = 0; i < Math.Min(objectList.Count, posGroup.Count); i++)
            if (objectList[i] != null && posGroup[i] != null)
                objectList[i].Transform.Position = posGroup[i].Position;
        Transform.Angles = Transform.Angles with { Z = angle };
    }

    protected override void OnCreate() => CountItems(); // scripts may choose before the first frame

    protected override void OnStart()
    {
        CountItems();
        SetAngleMovement(tempAngle);
    }

    protected override void OnUpdate()
    {
        if (IsTurning)
            tempAngle = Smooth.Step(tempAngle, nextAngle, ref currentVelocity, smoothTime, Time.Step);
        else
            OnSiteImmejiately();
        SetAngleMovement(tempAngle);
    }

    private void CountItems()
    {
        objectCount = objectList.Count;
        rotaAngle = objectCount > 0 ? 360 / objectCount : 0;
    }

    /// <summary>The same angle from -180 to 180.</summary>
    private static float Wrap(float angle)
    {
        angle %= 360;
        return angle > 180 ? angle - 360 : angle < -180 ? angle + 360 : angle;
    }
}
