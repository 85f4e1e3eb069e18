using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Pool;

namespace VeskBrainTeaser.Plugins.Morvane.QeltCore.Extension;

public static class SceneObjectExtension
{
    public static T AddCompIfNull<T>(this SceneObject obj) where T : Component => obj.GetOrAdd<T>();

    public static void SetCompEnable<T>(this SceneObject obj, bool enabled) where T : Component
    {
        var known = obj.Find<T>();
        if (known != null)
            known.Enabled = enabled;
    }

    public static void RemoveComp<T>(this SceneObject obj) where T : Component
    {
        var known = obj.Find<T>();
        if (known != null)
            known.Destroy();
    }

    /// <summary>Gives an object back to the pool of its template.</summary>
    public static void Recycle(this SceneObject obj, bool isDestroy = false)
    {
        if (isDestroy)
            obj.Destroy();
        else
            TemplatePoolManager.Instance.Recycle(obj);
    }
}

public static class AnimatorExtension
{
    /// <summary>Passes into a state, also from the middle of another change.</summary>
    public static void ForceCrossFade(this Animator animator, string name, float transitionDuration, int layer = 0, float? normalizedTime = null)
    {
        if (animator.GetNextState(layer) is { } next)
            animator.Play(next.Name, layer);
        animator.CrossFade(name, transitionDuration, layer, normalizedTime);
    }
}

public static class TransformExtension
{
    public static T AddCompIfNull<T>(this Transform t) where T : Component => t.Object.GetOrAdd<T>();

    public static T AddComponent<T>(this Transform t) where T : Component => t.Object.Add<T>();

    public static void SetCompEnable<T>(this Transform t, bool enabled) where T : Component => t.Object.SetCompEnable<T>(enabled);

    public static void RemoveComp<T>(this Transform t) where T : Component => t.Object.RemoveComp<T>();

    /// <summary>The component of an object below, by the names that lead there; its own if there are none.</summary>
    /// <param name="reportError">Whether the log tells if there is none.</param>
    public static T? FindComponent<T>(this Transform t, string name, bool reportError = false) where T : Component
    {
        var owner = string.IsNullOrEmpty(name) ? t.Object : t.Object.FindChild(name);
        var found = owner != null ? owner.Find<T>() : null;
        if (found == null && reportError)
            Log.Error(owner == null ? $"Transform is null, name = {name}" : $"Component is null, type = {typeof(T).Name}");
        return found;
    }

    /// <summary>The object's own component, or that of its nearest parent.</summary>
    public static T? GetComponentsInParent<T>(this Transform t) where T : Component => t.Object.Find<T>(In.Parents);

    /// <param name="recursive">Whether what lies below an object comes before its own.</param>
    /// <param name="includeInactive">Whether hidden objects count, and all below them.</param>
    public static List<T> FindComponentsInChildren<T>(this Transform t, bool recursive, bool includeInactive) where T : Component
    {
        if (!recursive)
            return t.Object.FindAll<T>(includeInactive ? In.AllChildren : In.Children);

        var found = new List<T>();
        if (!includeInactive && !t.Object.Active)
            return found;

        foreach (var child in t.Object.Children)
            found.AddRange(child.Transform.FindComponentsInChildren<T>(recursive, includeInactive));
        if (t.Object.Find<T>() is var own && own != null)
            found.Add(own);
        return found;
    }

    public static void SetPositionX(this Transform t, float value) => t.Position = t.Position with { X = value };

    public static void SetPositionY(this Transform t, float value) => t.Position = t.Position with { Y = value };

    public static void SetPositionZ(this Transform t, float value) => t.Position = t.Position with { Z = value };

    public static void SetLocalPosX(this Transform t, float value) => t.LocalPosition = t.LocalPosition with { X = value };

    public static void SetLocalPosY(this Transform t, float value) => t.LocalPosition = t.LocalPosition with { Y = value };

    public static void SetLocalPosZ(this Transform t, float value) => t.LocalPosition = t.LocalPosition with { Z = value };

    public static void SetLocalPos(this Transform t, float x, float y, float z) => t.LocalPosition = new Vector3(x, y, z);

    public static void SetLocalRotX(this Transform t, float value) => t.LocalAngles = t.LocalAngles with { X = value };

    public static void SetLocalRotY(this Transform t, float value) => t.LocalAngles = t.LocalAngles with { Y = value };

    public static void SetLocalRotZ(this Transform t, float value) => t.LocalAngles = t.LocalAngles with { Z = value };

    public static void SetLocalRot(this Transform t, float x, float y, float z) => t.LocalAngles = new Vector3(x, y, z);

    public static void SetLocalScaleX(this Transform t, float value) => t.LocalScale = t.LocalScale with { X = value };

    public static void SetLocalScaleY(this Transform t, float value) => t.LocalScale = t.LocalScale with { Y = value };

    public static void SetLocalScaleZ(this Transform t, float value) => t.LocalScale = t.LocalScale with { Z = value };

    public static void SetLocalScale(this Transform t, float x, float y, float z) => t.LocalScale = new Vector3(x, y, z);

    public static void SetLocalScaleZero(this Transform t) => t.LocalScale = Vector3.Zero;

    public static void SetLocalPositionYAdd(this Transform t, float newY) => t.LocalPosition += new Vector3(0, newY, 0);

    public static void ZomeLocalScaleX(this Transform t, float factor) => t.LocalScale *= new Vector3(factor, 1, 1);

    public static void ZomeLocalScaleY(this Transform t, float factor) => t.LocalScale *= new Vector3(1, factor, 1);

    public static void ZomeLocalScaleZ(this Transform t, float factor) => t.LocalScale *= new Vector3(1, 1, factor);

    public static void ZomeLocalScale(this Transform t, float factor) => t.LocalScale *= factor;

    public static void ZomeLocalScale(this Transform t, float x, float y, float z) => t.LocalScale *= new Vector3(x, y, z);

    public static void InitTransformLocal(this Transform t) => (t.LocalPosition, t.LocalRotation, t.LocalScale) = (Vector3.Zero, Quaternion.Identity, Vector3.One);

    public static void SetParentAndReset(this Transform child, Transform? parent)
    {
        child.Object.SetParent(parent != null ? parent.Object : null, keepWorldPose: false);
        child.InitTransformLocal();
    }

    /// <summary>Hangs an object elsewhere, in the same place of the world. Without a parent it stays where it hangs.</summary>
    public static void SetParentAndTrans(this Transform child, Transform? parent)
    {
        if (parent != null)
            child.Object.SetParent(parent.Object, keepWorldPose: true);
    }

    /// <summary>Hangs an object elsewhere, at a place there. Without a parent it comes to the top of the scene.</summary>
    public static void SetParentAndTrans(this Transform child, Transform? parent, Vector3 localPos, Vector3 localAngles, Vector3 localScale)
    {
        child.Object.SetParent(parent != null ? parent.Object : null, keepWorldPose: false);
        (child.LocalPosition, child.LocalAngles, child.LocalScale) = (localPos, localAngles, localScale);
    }

    public static void SetParentAndPos(this Transform child, Vector3 localPos, Transform? parent)
    {
        child.SetParentAndTrans(parent);
        child.LocalPosition = localPos;
    }

    public static void SetParentAndRot(this Transform child, Vector3 localAngles, Transform? parent)
    {
        child.SetParentAndTrans(parent);
        child.LocalAngles = localAngles;
    }

    public static void SetParentAndScale(this Transform child, Vector3 localScale, Transform? parent)
    {
        child.SetParentAndTrans(parent);
        child.LocalScale = localScale;
    }

    /// <summary>Position and rotation in the world, and the own scale.</summary>
    public static void CopyWorldTo(this Transform from, Transform to) => (to.Position, to.Rotation, to.LocalScale) = (from.Position, from.Rotation, from.LocalScale);

    public static void SetLayerRecursively(this Transform t, int layer) => t.FindAll<Transform>(In.AllChildren).ForEach(below => below.Object.Layer = layer);

    /// <summary>The nearest one with that tag, itself or below.</summary>
    public static Transform? FindChild_ByTag(this Transform t, string tag) => First(t, below => below.Object.Tag == tag);

    /// <summary>The component of the nearest object with that name, itself or below; null, and an error in the log, if there is none.</summary>
    public static T? FindComponent_BFS<T>(this Transform t, string childName) where T : Component =>
        ComponentOf<T>(First(t, below => below.Object.Name == childName), t, childName);

    /// <summary>The same, but each object is searched with all below it before the next.</summary>
    public static T? FindComponent_DFS<T>(this Transform t, string childName) where T : Component =>
        ComponentOf<T>(t.FindAll<Transform>(In.AllChildren).Find(below => below.Object.Name == childName), t, childName);

    /// <summary>Asks an object and all below it, level by level, until one has an answer.</summary>
    /// <param name="failReturnValue">What counts as none, besides null.</param>
    public static TResult? BFSVisit<TResult>(this Transform root, Func<Transform, object?, TResult?> visitFunc, object? para, TResult? failReturnValue) =>
        Visit(ByLevels(root), visitFunc, para, failReturnValue);

    /// <summary>The same, but each with all below it before the next.</summary>
    public static TResult? DFSVisit<TResult>(this Transform root, Func<Transform, object?, TResult?> visitFunc, object? para, TResult? failReturnValue) =>
        Visit(root.FindAll<Transform>(In.AllChildren), visitFunc, para, failReturnValue);

    private static T? ComponentOf<T>(Transform? child, Transform t, string childName) where T : Component
    {
        var found = child != null ? child.Find<T>() : null;
        if (found == null)
            Log.Error(child == null ? $"cann't find child transform {childName} in {t.Object.Name}" : $"Component is null, type = {typeof(T).Name}");
        return found;
    }

    /// <summary>The first object below with that name, hidden or not.</summary>
    /// <param name="includeInactive">Whether there may be one while the object itself is hidden.</param>
    public static Transform? GetChildByName(this Transform t, string name, bool includeInactive = true) =>
        includeInactive || t.Object.Active ? t.FindAll<Transform>(In.AllChildren).Find(below => below != t && below.Object.Name == name) : null;

    /// <summary>Adds all objects below, each before its own.</summary>
    public static void GetAllChildren(this Transform? parent, List<Transform> children)
    {
        if (parent != null)
            children.AddRange(parent.FindAll<Transform>(In.AllChildren).Where(below => below != parent));
    }

    /// <summary>The same, with the names that lead to each.</summary>
    /// <param name="parentPath">What they begin with, as in "Board/".</param>
    public static void GetAllChildrenWithPath(this Transform? parent, Dictionary<Transform, string> children, string parentPath)
    {
        foreach (var child in parent != null ? parent.Object.Children : [])
        {
            var path = parentPath + child.Name;
            children[child.Transform] = path;
            child.Transform.GetAllChildrenWithPath(children, path + "/");
        }
    }

    public static void GetAllChildrenPath(this Transform? parent, List<string> children, string parentPath)
    {
        var all = new Dictionary<Transform, string>();
        parent.GetAllChildrenWithPath(all, parentPath);
        children.AddRange(all.Values);
    }

    public static void PlayAllParticle(this Transform t) => t.FindAll<ParticleSystem>(In.AllChildren).ForEach(static system => system.Play());

    public static void ClearAllTrail(this Transform t) => t.FindAll<TrailRenderer>(In.AllChildren).ForEach(static trail => trail.Clear());

    public static void SetAllRigidbodyKinematic(this Transform t, bool isKinematic) =>
        t.FindAll<Body3D>(In.AllChildren).ForEach(body => body.Type = isKinematic ? BodyType.Kinematic : BodyType.Dynamic);

    private static TResult? Visit<TResult>(IEnumerable<Transform> all, Func<Transform, object?, TResult?> visitFunc, object? para, TResult? failReturnValue)
    {
        foreach (var next in all)
            if (visitFunc(next, para) is { } answer && !Equals(answer, failReturnValue))
                return answer;
        return failReturnValue;
    }

    private static Transform? First(Transform start, Func<Transform, bool> matches) => ByLevels(start).FirstOrDefault(matches);

    private static IEnumerable<Transform> ByLevels(Transform start)
    {
        var waiting = new Queue<Transform>([start]);
        while (waiting.TryDequeue(out var next))
        {
            yield return next;
            foreach (var child in next.Object.Children)
                waiting.Enqueue(child.Transform);
        }
    }
}
