using System.Numerics;
using Engine;

namespace BalloonRocket;

/// <summary>A bomb goes off when it is tapped: it pushes all that is loose, and bursts the tools around it.</summary>
public sealed class BmobScript : Component
{
    private const float Push = 30; // a speed
    private const float PushReach = 4;
    private const float BurstReach = 3;
    private const float BurnOut = 1.5f;

    public SceneObject mesh = null!;
    public SceneObject explodeParticle = null!;

    private readonly List<Collider3D> found = [];
    private bool isSpent;

    public void OnClickThis()
    {
        if (isSpent)
            return;

        isSpent = true;
        GuideManager.Instance.HearOfTap();
        SoundManager.Instance.PlayBombExplode();
        Camera.Main!.Shake(0.25f);
        mesh.Active = false;
        explodeParticle.Active = true;
        Get<Body3D>().Simulated = false;

        var place = Transform.Position;
        foreach (var body in FindAround(PushReach, GameLayer.Sticable))
            body.AddExplosion(body.Mass * Push / Time.FixedStep, place - new Vector3(0, 0, 2), PushReach);
        foreach (var body in FindAround(BurstReach, GameLayer.TooL))
            body.Get<ToolScript>().PlayDestroyEffect();
        Object.Destroy(BurnOut);
    }

    private IEnumerable<Body3D> FindAround(float reach, string layer)
    {
        Physics3D.FindIn(Area3D.Sphere(Transform.Position, reach), found, LayerSet.Of(layer));
        return found.Select(static collider => collider.Body).Where(static body => body != null).Distinct().ToList()!;
    }
}
