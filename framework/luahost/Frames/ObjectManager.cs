using Engine;

namespace War.Script;

/// <summary>The phases of a frame in which a <see cref="BaseObject"/> takes part.</summary>
[Flags]
public enum UPDATE_FLAG
{
    UPDATE_FLAG_NON = 0,
    UPDATE_FLAG_UPDATE = 1,
    UPDATE_FLAG_FIXEDUPDATE = 2,
    UPDATE_FLAG_LATEDUPDATE = 4,
    UPDATE_FLAG_TYPE_MAX = 5,
}

/// <summary>The number of a phase's list.</summary>
public enum TRIGGER_TYPE
{
    TRIGGER_TYPE_NON = 0,
    TRIGGER_TYPE_UPDATE = 0,
    TRIGGER_TYPE_FIXEDUPDATE = 1,
    TRIGGER_TYPE_LATEDUPDATE = 2,
    TRIGGER_TYPE_TYPE_MAX = 3,
}

/// <summary>Gives their frames to the scripts' objects. Idle ones aren't listed and cost nothing.</summary>
public class ObjectManager
{
    /// <summary>What scripts want to have counted.</summary>
    public readonly LinkedList<BaseObject> m_Objects = [];

    private readonly Phase[] phases = [new(), new(), new()];

    public ObjectManager() => Instance = this;

    public static ObjectManager? Instance { get => Now.Instance; private set => Now.Instance = value; }

    public static int Count => Instance?.m_Objects.Count ?? 0;

    /// <summary>An object counts once in each phase in which it takes part.</summary>
    public static int RunCount => Instance?.phases.Sum(static phase => phase.Listed.Count) ?? 0;

    public void OnObjectCreate(BaseObject obj)
    {
    }

    public void OnObjectDestroy(BaseObject obj)
    {
    }

    /// <summary>The object gets its first call in the next frame.</summary>
    public void RegisterTrigger(TRIGGER_TYPE type, BaseObject obj) => phases[(int)type].Listed.AddFirst(obj);

    public void UnregisterTrigger(TRIGGER_TYPE type, BaseObject obj) => phases[(int)type].Leaving.Add(obj);

    public void Update(float deltaTime) =>
        phases[(int)TRIGGER_TYPE.TRIGGER_TYPE_UPDATE].Run(static (obj, time) => obj.Update(time), deltaTime);

    public void FixedUpdate(float fixedDeltaTime) =>
        phases[(int)TRIGGER_TYPE.TRIGGER_TYPE_FIXEDUPDATE].Run(static (obj, time) => obj.FixedUpdate(time), fixedDeltaTime);

    public void LateUpdate() =>
        phases[(int)TRIGGER_TYPE.TRIGGER_TYPE_LATEDUPDATE].Run(static (obj, _) => obj.LateUpdate(), 0);

    public void Destroy()
    {
        foreach (var phase in phases)
        {
            phase.Run(static (obj, _) => obj.Dispose(), 0);
            phase.Listed.Clear();
        }

        if (Instance == this)
            Instance = null;
    }

    private sealed class Phase
    {
        public readonly LinkedList<BaseObject> Listed = [];
        public readonly List<BaseObject> Leaving = [];

        /// <summary>Objects may come and go while this runs: new ones stand in front, and others leave before the next run.</summary>
        public void Run(Action<BaseObject, float> call, float time)
        {
            foreach (var obj in Leaving)
                Listed.Remove(obj);
            Leaving.Clear();

            for (var node = Listed.First; node != null; node = node.Next)
                Guarded.Call(static next => next.call(next.Value, next.time), (call, node.Value, time));
        }
    }

    private static State Now => Statics<State>.Now;

    private sealed class State { public ObjectManager? Instance; }
}
