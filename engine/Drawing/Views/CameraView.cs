using System.Numerics;

namespace Engine;

/// <summary>
/// A place to look from, or virtual camera. The camera shows the view that was activated last, and glides to it from the one
/// before. While there is none, it stays where it is.
/// </summary>
public sealed class CameraView : Component, ILens
{
    /// <summary>The camera that shows it; the main camera, if there is none.</summary>
    public Camera? Camera;

    /// <summary>Higher numbers win, however late the others were activated.</summary>
    public int Priority;

    /// <inheritdoc cref="Camera.FieldOfView"/>
    public float FieldOfView = 60;

    /// <inheritdoc cref="Camera.OrthographicSize"/>
    public float OrthographicSize = 5;

    /// <summary>How long the camera takes to come here from another view. The first view of a scene is there at once.</summary>
    public float BlendTime = 1;

    public Ease Ease = Ease.InOutSine;

    public Camera? Eye => Camera != null ? Camera : Camera.Main;

    internal Vector2 Shift { get; private set; }

    internal int Activation { get; private set; }

    Lens ILens.Lens
    {
        get => new(FieldOfView, OrthographicSize, Shift);
        set => (FieldOfView, OrthographicSize, Shift) = value;
    }

    /// <summary>Lets the camera come here, from whatever other view.</summary>
    public void Show()
    {
        Object.Active = true;
        Activation = ++Views.Activations;
    }

    private protected override void Register() => Views.All.Add(this);

    private protected override void Switched()
    {
        if (IsRunning)
            Activation = ++Views.Activations;
    }
}
