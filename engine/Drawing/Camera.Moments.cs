using System.Numerics;

namespace Engine;

// What others do while a camera draws.
public sealed partial class Camera
{
    private readonly List<Extra> extras = [];
    private int extrasInUse;

    /// <summary>A camera is about to draw: the moment to change what it sees, or to <see cref="Add"/> something.</summary>
    public static event Action<Camera>? Drawing;

    /// <summary>A camera has drawn.</summary>
    public static event Action<Camera>? Drawn;

    /// <summary>Something for the next picture only, over all else in the world. Fill the shape that you get.</summary>
    /// <param name="toWorld">Where it stands; a plain one lies in x and y.</param>
    public Shape Add(in Matrix4x4 toWorld, Material? material = null)
    {
        if (extrasInUse == extras.Count)
            extras.Add(new Extra());
        var extra = extras[extrasInUse++];
        (extra.ToWorld, extra.Material) = (toWorld, material);
        extra.Shape.Clear();
        return extra.Shape;
    }

    /// <summary>Whether something lies in its view, though other things may hide it.</summary>
    public bool Sees(Renderer renderer) => VisibleLayers.Contains(renderer.Object.Layer) && new Frustum(ToPicture).Sees(renderer.Bounds);

    internal static void ForgetListeners() => Drawing = Drawn = null;

    internal void TellDrawing() => Tell(Drawing);

    internal void TellDrawn() => Tell(Drawn);

    internal void DrawExtras(DrawList list)
    {
        for (var i = 0; i < extrasInUse; i++)
        {
            list.Begin(short.MaxValue, 0);
            list.Add(extras[i].Shape, null, extras[i].Material, extras[i].ToWorld, Color.White);
        }

        extrasInUse = 0;
    }

    /// <summary>An error in one listener doesn't keep the others from theirs, nor the camera from drawing.</summary>
    private void Tell(Action<Camera>? listeners)
    {
        foreach (var listener in Delegate.EnumerateInvocationList(listeners))
            Run(static (camera, listener) => listener((Camera)camera), listener);
    }

    private sealed class Extra
    {
        public readonly Shape Shape = new();
        public Matrix4x4 ToWorld;
        public Material? Material;
    }
}
