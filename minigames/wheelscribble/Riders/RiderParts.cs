using Engine;
using Races;

namespace WheelScribble;

/// <summary>A bicycle that either of the two may ride.</summary>
public sealed class RiderParts : Component
{
    public Body3D Car = null!;
    public LunTaiScr lun1 = null!;
    public LunTaiScr lun2 = null!;

    /// <summary>Frame and figure of the player.</summary>
    public SceneObject Own = null!;

    /// <summary>Those of the rival.</summary>
    public SceneObject Foe = null!;

    public Emoji Emoji = null!;
    public SceneObject Wind = null!;
    public Color FoeColor;
    public Color FoeEdge;

    internal T Man<T>() where T : Rider
    {
        var isFoe = typeof(T) == typeof(AILogic);
        (Own.Active, Foe.Active) = (!isFoe, isFoe);
        if (isFoe)
        {
            foreach (var wheel in FindAll<DrawnWheel>(In.AllChildren))
                (wheel.Color, wheel.Edge) = (FoeColor, FoeEdge);
        }

        var rider = Object.Add<T>();
        (rider.Car, rider.lun1, rider.lun2, rider.Emoji, rider.Wind) = (Car, lun1, lun2, Emoji, Wind);
        rider.mankongzhi = (isFoe ? Foe : Own).Get<ManNode>(In.AllChildren);
        return rider;
    }
}
