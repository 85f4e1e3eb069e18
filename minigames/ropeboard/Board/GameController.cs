using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>What does something when it is tapped.</summary>
public interface IClickable
{
    void OnClicked();
}

/// <summary>Turns taps on the screen into clicks on what is seen there.</summary>
public sealed class GameController : QuarnSingleton<GameController>
{
    private const float ConfettiTime = 4.5f;

    public SceneObject ConfettiTemplate = null!;

    public bool isControllable { get; set; }

    public void AddConfetti(Vector3 position)
    {
        var confetti = Scene.Create(ConfettiTemplate, position, Quaternion.Identity, Object);
        confetti.Destroy(ConfettiTime);
    }

    protected override void OnUpdate()
    {
        if (!isControllable || !Input.WasPressed(Key.MouseLeft) || Pointers.IsOverUi())
            return;

        var ray = Camera.Main!.RayThrough(Input.Pointer);
        if (Physics3D.CastRay(ray.Origin, ray.Direction) is { } hit)
            hit.Collider.Find<IClickable>(In.Parents)?.OnClicked();
    }
}
