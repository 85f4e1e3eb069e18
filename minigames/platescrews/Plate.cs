using System.Numerics;
using Engine;

namespace PlateScrews;

/// <summary>A plate, which hangs from the screws that go through it.</summary>
public sealed class Plate : Component
{
    public enum Layer
    {
        Low,
        Hight,
    }

    public enum Shape
    {
        One,
        Ten,
        V,
        N,
        M,
        O,
        Solid,
        Gear,
    }

    public Layer layer;
    public Shape shape;

    /// <summary>What a hole in it looks like.</summary>
    public Image SlotImg = null!;

    /// <summary>How fast it turns at first, in degrees a second.</summary>
    public float Velocity;
    public int ID;

    /// <summary>Its picture in several colours, so that plates side by side differ.</summary>
    public List<Sprite> Looks = [];

    /// <summary>Where its shadow falls, however it has turned.</summary>
    public Vector2 ShadowOffset;

    private Shadow shadow = null!;
    private Quaternion shaded;

    public Layer LayerType => layer;

    public Shape ShapeType => shape;

    public Body2D Body => Get<Body2D>();

    public Collider2D Collider => Get<Collider2D>();

    public void Setup(Layer layer, Shape shape) => (this.layer, this.shape) = (layer, shape);

    protected override void OnCreate() => shadow = Get<Shadow>();

    protected override void OnStart()
    {
        Body.AngularVelocity = Velocity;
        if (Looks.Count > 0)
            Get<Image>().Sprite = Looks[CountBefore() % Looks.Count];
    }

    protected override void OnLateUpdate()
    {
        var turn = Transform.LocalRotation;
        if (turn == shaded)
            return;

        shaded = turn;
        var offset = Vector3.Transform(new Vector3(ShadowOffset, 0), Quaternion.Conjugate(turn));
        shadow.Offset = new Vector2(offset.X, offset.Y);
    }

    /// <summary>The plates of its layer that came before it.</summary>
    private int CountBefore() =>
        Object.Parent!.Children.TakeWhile(other => other != Object).Count(other => other.Find<Plate>() is var plate && plate != null && plate.LayerType == LayerType);

    protected override void OnContactBegin2D(Contact2D contact)
    {
        Log.Info($"OnCollisionEnter2D, collision = {contact.Other.Object.Name}, base = {Object.Name}");
        var manager = Find<ScrewManager>(In.Parents);
        if (manager != null)
            manager.Strike(contact.RelativeSpeed);
    }
}
