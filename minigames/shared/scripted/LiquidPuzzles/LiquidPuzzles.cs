using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

/// <summary>Turns lava that water meets into stone, with steam.</summary>
public sealed class FloodEvents : Component
{
    private static readonly Color stone = new(0.3f, 0.3f, 0.3f, 0.6f);

    public bool feverMode;
    public ParticleSystem[] steamP = [];

    public void OnCollideLava(SceneObject p1, SceneObject p2)
    {
        if (p1.Tag != "tag1" || p2.Tag != "Player")
            return;

        var particle = p2.Get<LiquidParticle>();
        if (feverMode)
            particle.Lifetime = 0.2f;
        particle.Color = stone;
        particle.HighDensity = true;
        particle.RemoveGlow();

        var steam = Array.Find(steamP, static steam => !steam.IsPlaying);
        if (steam == null)
            return;

        steam.Transform.Position = p1.Transform.Position;
        steam.Play();
    }

    protected override void OnStart()
    {
        for (var i = 1; i < steamP.Length; i++)
            steamP[i] = Scene.Create(steamP[0], Object);
    }
}

/// <summary>Swallows the drops that fall on it.</summary>
public sealed class DeleteParticles : Component
{
    protected override void OnContactBegin2D(Contact2D contact)
    {
        var particle = contact.Other.Object.Find<LiquidParticle>();
        if (particle != null)
            particle.IsActive = false;
    }
}

/// <summary>Aims a spawner at the pointer, and opens it while the pointer is down.</summary>
public sealed class SpawnerAim : Component
{
    private LiquidSpawner w2 = null!;

    protected override void OnStart()
    {
        w2 = Object.Get<LiquidSpawner>();
        w2.StopSpawning();
    }

    protected override void OnUpdate()
    {
        var point = Camera.Main!.ScreenToWorld(Input.Pointer, 0);
        var way = (point - Transform.Position) with { Z = 0 };
        if (way != Vector3.Zero)
            Transform.Angles = new Vector3(0, 0, float.RadiansToDegrees(MathF.Atan2(-way.X, way.Y)));
        w2.DropSpeed = Math.Clamp(way.Length() * 3, 7, 25);

        if (!Input.IsHeld(Key.MouseLeft))
            w2.StopSpawning();
        else if (!w2.IsSpawning)
            w2.Spawn();
    }
}
