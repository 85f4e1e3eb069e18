using System.Numerics;
using Engine;

namespace Vesk.MiniGameBase;

/// <summary>A drop of liquid.</summary>
public sealed class LiquidParticle : Component
{
    /// <summary>The seconds that it has left; 0 for ever.</summary>
    public float Lifetime;

    private SpriteRenderer look = null!;
    private Color color = Color.White;

    internal LiquidSpawner? Source { get; set; }

    /// <summary>Whether it is drawn without light shining through.</summary>
    [Stored]
    public bool HighDensity
    {
        get;
        set
        {
            field = value;
            Color = color;
        }
    }

    [Stored]
    public Color Color
    {
        get => color;
        set
        {
            color = value;
            if (look != null)
                look.Color = HighDensity ? value with { A = 1 } : value;
        }
    }

    public bool IsActive
    {
        get => Object.Active;
        set => Object.Active = value;
    }

    /// <summary>Takes its glow away, which is its first child.</summary>
    public void RemoveGlow()
    {
        if (Object.Children.Count > 0)
            Object.Children[0].Active = false;
    }

    protected override void OnCreate()
    {
        look = Object.Get<SpriteRenderer>();
        Color = color;
    }

    protected override void OnContactBegin2D(Contact2D contact)
    {
        if (Source != null)
            Source.DropMet.Raise(Object, contact.Other.Object);
    }

    protected override void OnUpdate()
    {
        if (Lifetime > 0 && (Lifetime -= Time.Step) <= 0)
            Object.Destroy();
    }
}

/// <summary>Lets drops fly upwards from its object.</summary>
public sealed class LiquidSpawner : Component
{
    public SceneObject Drop = null!;
    public float DropSpeed = 10;
    public float DropsPerSecond = 30;

    /// <summary>Tells a drop, and what it has run into.</summary>
    public Event<SceneObject, SceneObject> DropMet = new();

    private float owed;

    public bool IsSpawning { get; private set; } = true;

    public void Spawn() => IsSpawning = true;

    public void StopSpawning() => IsSpawning = false;

    /// <summary>Drops on a layer of their own stay together as a jet; others push each other about.</summary>
    protected override void OnStart()
    {
        if (Drop.Layer != 0)
            Layers.Collisions2D[Drop.Layer, Drop.Layer] = false;
    }

    protected override void OnFixedUpdate()
    {
        if (!IsSpawning)
            return;

        for (owed += Time.Step * DropsPerSecond; owed >= 1; owed--)
        {
            var drop = Scene.Create(Drop, Transform.Position, Quaternion.Identity, Object.Parent);
            drop.Get<Body2D>().Velocity = new Vector2(Transform.Up.X, Transform.Up.Y) * DropSpeed;
            drop.Get<LiquidParticle>().Source = this;
        }
    }
}
