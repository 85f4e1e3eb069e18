using Engine;

/// <summary>
/// Plays meshes one after another, on a clock of its own or on one that a group shares, and tells scripts whom its object
/// meets.
/// </summary>
public sealed partial class ActionInfoList : Component
{
    public ActionInfo[] actionList = [];
    public bool isPlayInNode;
    public float spaceTime;
    public int groupId = -1;
    public bool enableGroupAction;

    [NotStored]
    public List<EngineObject>? playingFrames;
    [NotStored]
    public MeshRenderer? filter;
    [NotStored]
    public float perFrameTime;
    [NotStored]
    public int frameIndex;

    /// <summary>The clocks of the groups.</summary>
    public static Dictionary<int, ActionFrameInfo> staticActionInfoSet => Now.Clocks;

    public static void AddGroupId(int groupId) => staticActionInfoSet.TryAdd(groupId, new ActionFrameInfo());

    public static void ClearGroup() => staticActionInfoSet.Clear();

    /// <summary>Goes on with the frames, if it is time.</summary>
    public void Update()
    {
        if (!isPlayInNode || playingFrames == null)
            return;

        var before = frameIndex;
        if (enableGroupAction && staticActionInfoSet.TryGetValue(groupId, out var group))
            frameIndex = Follow(group);
        else
            UpdateFrameIndex(ref spaceTime, ref frameIndex, perFrameTime);

        if (frameIndex != before)
            Show(playingFrames[frameIndex]);
    }

    /// <summary>Moves a clock on by the frame's time. What is left of a step is dropped; after the last frame comes the first.</summary>
    /// <returns>The index as it was.</returns>
    public int UpdateFrameIndex(ref float spaceTime, ref int currentFrameIndex, float perFrameTime)
    {
        var before = currentFrameIndex;
        spaceTime += Time.Step;
        if (perFrameTime <= 0 || spaceTime < perFrameTime)
            return before;

        var next = currentFrameIndex + (long)(spaceTime / perFrameTime);
        spaceTime = 0;
        var count = playingFrames?.Count ?? 0;
        if (currentFrameIndex < count)
            currentFrameIndex = next < count ? (int)next : 0;
        return before;
    }

    protected override void OnUpdate() => Update();

    /// <summary>The first member of a group that comes by in a frame moves the group's clock.</summary>
    private int Follow(ActionFrameInfo group)
    {
        if (group.frameCount != Time.Frame)
        {
            group.frameCount = Time.Frame;
            UpdateFrameIndex(ref group.spaceTime, ref group.frameIndex, perFrameTime);
        }

        return group.frameIndex;
    }

    private void Show(EngineObject frame)
    {
        if (filter == null)
            filter = Get<MeshRenderer>();
        filter.Mesh = frame as Mesh;
    }

    /// <summary>A named list of meshes, from which scripts choose.</summary>
    public sealed class ActionInfo
    {
        public string name = "";
        public List<EngineObject> frameList = [];
    }

    /// <summary>The clock of a group.</summary>
    public sealed class ActionFrameInfo
    {
        public float groupId;
        public int frameCount;
        public int frameIndex;
        public float spaceTime;
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public readonly Dictionary<int, ActionFrameInfo> Clocks = []; }
}
