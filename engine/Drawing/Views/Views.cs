using System.Numerics;

namespace Engine;

/// <summary>Moves what follows, fits the lenses, and brings each camera to its view.</summary>
internal static class Views
{
    public static List<CameraView> All { get; } = [];

    public static List<SmoothFollow> Followers { get; } = [];

    public static List<KeepInView> Kept { get; } = [];

    public static List<KeepOnCanvas> OnCanvases { get; } = [];

    public static int Activations { get; set; }

    public static void Update()
    {
        All.RemoveAll(static view => view.IsDestroyed);
        Followers.RemoveAll(static follower => follower.IsDestroyed);
        Kept.RemoveAll(static kept => kept.IsDestroyed);
        OnCanvases.RemoveAll(static kept => kept.IsDestroyed);

        foreach (var follower in Followers)
            if (follower.IsRunning)
                follower.Run(static component => ((SmoothFollow)component).Follow());
        foreach (var kept in Kept)
            if (kept.IsRunning)
                kept.Run(static component => ((KeepInView)component).Fit());
        foreach (var kept in OnCanvases)
            if (kept.IsRunning)
                kept.Run(static component => ((KeepOnCanvas)component).Fit());
        if (All.Count > 0)
            foreach (var camera in Picture.Cameras)
                if (camera.IsRunning)
                    camera.Blend.Update(camera, Find(camera));
    }

    public static void Reset()
    {
        All.Clear();
        Followers.Clear();
        Kept.Clear();
        OnCanvases.Clear();
        Activations = 0;
    }

    private static CameraView? Find(Camera camera)
    {
        CameraView? best = null;
        foreach (var view in All)
            if (view.IsRunning && view.Eye == camera && (best == null || (view.Priority, view.Activation).CompareTo((best.Priority, best.Activation)) > 0))
                best = view;
        return best;
    }
}

/// <summary>A camera's way from what it showed to its view.</summary>
internal sealed class ViewBlend
{
    private CameraView? view;
    private CameraView? left; // it may follow somebody still
    private Vector3 seen; // where that was last
    private (Vector3 Position, Quaternion Rotation, Lens Lens) start;
    private float passed;
    private float length;

    public void Update(Camera camera, CameraView? newView)
    {
        if (newView == null)
            return;

        var (place, lens) = (camera.Transform, (ILens)camera);
        if (!ReferenceEquals(view, newView))
        {
            (passed, length) = (0, view == null ? 0 : newView.BlendTime);
            start = (place.Position, place.Rotation, lens.Lens);
            (left, seen) = (view, view != null ? view.Transform.Position : default);
            view = newView;
        }

        passed += Time.Step;
        var part = passed < length ? Easing.At(view.Ease, passed / length) : 1;
        if (left != null)
            (start.Position, seen) = (start.Position + left.Transform.Position - seen, left.Transform.Position);
        place.Position = Vector3.Lerp(start.Position, view.Transform.Position, part);
        place.Rotation = Quaternion.Slerp(start.Rotation, view.Transform.Rotation, part);
        lens.Lens = Lens.Lerp(start.Lens, ((ILens)view).Lens, part);
    }
}
