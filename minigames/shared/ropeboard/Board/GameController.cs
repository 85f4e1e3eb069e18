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

    public void AddConfetti(Vector3 position) => Scene.Create(ConfettiTemplate, position, Quaternion.Identity, Object).Destroy(ConfettiTime);

    protected override void OnUpdate()
    {
        if (!isControllable)
            return;

        if (Input.WasPressed(Key.MouseLeft) && !Pointers.IsOverUi())
            FindUnderFinger()?.OnClicked();
        if (Input.WasReleased(Key.MouseLeft))
            RopeTangleGame.instance.OnReleased(FindUnderFinger());
        else if (Input.IsHeld(Key.MouseLeft) && Input.PointerDelta != Vector2.Zero)
            RopeTangleGame.instance.OnDragged(Camera.Main!.RayThrough(Input.Pointer));
    }

    private static IClickable? FindUnderFinger()
    {
        var ray = Camera.Main!.RayThrough(Input.Pointer);
        return Physics3D.CastRay(ray.Origin, ray.Direction)?.Collider.Find<IClickable>(In.Parents);
    }
}
