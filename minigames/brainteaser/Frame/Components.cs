using System.Numerics;
using Engine;

namespace VeskBrainTeaser.SampleFrame02.Scripts.Componet;

public interface IComponent
{
    ComponentMgr Owner { get; }

    bool Enable { get; set; }

    void Update();
}

/// <summary>Something that moves an object, and of which it has one at most. Its numbers come from the data of the same object.</summary>
public abstract class BaseComponent(ComponentMgr owner) : IComponent
{
    public ComponentMgr Owner => owner;

    public bool Enable { get; set; } = true;

    public virtual void Update()
    {
    }

    public virtual void Start()
    {
    }

    public virtual void Destory()
    {
    }
}

public abstract class AData(int id)
{
    public int ID => id;
}

public sealed class MoveableData(int id) : AData(id)
{
    /// <summary>World units a second.</summary>
    public float Speed = 1;
}

/// <summary>Runs the plain components of its object.</summary>
public sealed class ComponentMgr : Component
{
    private readonly Dictionary<Type, BaseComponent> components = [];
    private readonly List<AData> datas = [];
    private readonly List<BaseComponent> running = []; // one may go while they run

    public void AddComponent<T>(T component) where T : BaseComponent
    {
        component.Start();
        components.Add(typeof(T), component);
    }

    public bool RemoveComponent<T>(T component) where T : BaseComponent
    {
        component.Destory();
        return components.Remove(typeof(T));
    }

    public T? GetComponentInCM<T>() where T : BaseComponent => components.GetValueOrDefault(typeof(T)) as T;

    public AData AddData(AData data)
    {
        datas.Add(data);
        return data;
    }

    public bool RemoveData(AData data) => datas.Remove(data);

    public T? GetData<T>() where T : AData => datas.OfType<T>().FirstOrDefault();

    public void SetActive<T>(bool enable) where T : BaseComponent
    {
        foreach (var component in components.Values)
            if (component is T)
                component.Enable = enable;
    }

    protected override void OnUpdate()
    {
        running.Clear();
        foreach (var component in components.Values)
            running.Add(component);
        foreach (var component in running)
            component.Update();
    }
}

/// <summary>Lets an object go to and fro between the first and the last point of a path, whose points go on to the right.</summary>
public sealed class MoveOnPathComp(ComponentMgr owner) : BaseComponent(owner)
{
    public List<Vector3> Path = [];

    private PathWalk? walk;

    public override void Start()
    {
        walk = PathWalk.Begin(Path, Owner);
        Enable &= walk is { IsWay: true };
    }

    public override void Update()
    {
        if (Enable)
            Owner.Transform.Position = walk!.Next(Time.Step);
    }
}

/// <summary>The same for a body.</summary>
public sealed class MoveOnPanthPhyComp : BaseComponent
{
    public List<Vector3> Path = [];

    private readonly Body2D? rb2;
    private readonly Body3D? rb;
    private PathWalk? walk;

    /// <summary>Whether it goes towards the beginning of its path.</summary>
    public bool IsBack => walk is { IsBack: true };

    public MoveOnPanthPhyComp(ComponentMgr owner, Body2D rb2) : base(owner) => this.rb2 = rb2;

    public MoveOnPanthPhyComp(ComponentMgr owner, Body3D rb) : base(owner) => this.rb = rb;

    public override void Start()
    {
        walk = PathWalk.Begin(Path, Owner);
        Enable &= walk is { IsWay: true };
    }

    public override void Update()
    {
        if (!Enable)
            return;

        var next = walk!.Next(Time.Step);
        if (rb2 != null)
            rb2.MoveTo(new Vector2(next.X, next.Y));
        else if (rb != null)
            rb.MoveTo(next);
    }
}

/// <summary>Where somebody is who goes to and fro along a path, at first towards its beginning.</summary>
internal sealed class PathWalk(List<Vector3> path, MoveableData data, Vector3 place)
{
    private int goal;

    /// <summary>Whether he goes towards the beginning.</summary>
    public bool IsBack { get; private set; } = true;

    public bool IsWay => Vector3.Distance(path[0], path[^1]) > 0;

    public static PathWalk? Begin(List<Vector3> path, ComponentMgr owner) =>
        owner.GetData<MoveableData>() is { } data && path.Count > 1 ? new PathWalk(path, data, owner.Transform.Position) : null;

    public Vector3 Next(float seconds)
    {
        var way = (path[goal] with { Z = place.Z }) - place;
        var step = data.Speed * seconds;
        if (way.Length() > step)
            return place += Vector3.Normalize(way) * step;

        place += way;
        IsBack = goal == path.Count - 1 || (goal > 0 && IsBack);
        goal += IsBack ? -1 : 1;
        return place;
    }
}

/// <summary>Swells an object to another size and back, some times or for ever.</summary>
public sealed class ScaleComp(ComponentMgr owner) : BaseComponent(owner)
{
    public bool isLoop;
    public Vector3 toScale = Vector3.One;
    public int maxCount = 1;
    public Action? callBack;

    private Vector3 oriScale = Vector3.One;
    private Vector3 fromScale = Vector3.One;
    private float scaleTime = 1;
    private float timer;
    private int curCount;

    /// <summary>How long it takes one way.</summary>
    public float ScaleTime
    {
        get => scaleTime;
        set => scaleTime = value > 0 ? value : 1;
    }

    public void SetFromScale(Vector3 scale) => Owner.Transform.LocalScale = oriScale = fromScale = scale;

    public void SetToScale(Vector3 scale) => toScale = scale;

    public void SetCallBack(Action action) => callBack = action;

    public void SetCount(int count) => maxCount = count;

    /// <summary>Gives the object the size back that it had.</summary>
    public void Stop()
    {
        Owner.Transform.LocalScale = oriScale;
        isLoop = false;
        timer = scaleTime;
    }

    public override void Update()
    {
        if (!Enable || timer == scaleTime)
            return;

        timer += Time.Step;
        if (timer >= scaleTime)
            EndPass();
        Owner.Transform.LocalScale = Vector3.Lerp(fromScale, toScale, timer / scaleTime);
    }

    private void EndPass()
    {
        if (isLoop || curCount < maxCount)
        {
            (fromScale, toScale, timer) = (toScale, fromScale, 0);
            if (isLoop)
                callBack?.Invoke();
            else
                curCount++;
            return;
        }

        timer = scaleTime;
        callBack?.Invoke();
    }
}

/// <summary>Shakes an object now and then, so that it is noticed.</summary>
public sealed class ShakedComp(ComponentMgr owner, bool isLocal) : BaseComponent(owner)
{
    public float delayTime = 2;
    public float ShakedTime = 0.5f;
    public float strength = 10;
    public int frequency = 1;
    public bool loop = true;

    private bool isShaked;
    private bool isInitPos;
    private Vector3 defaultPos;
    private float timer;
    private int count;

    private Vector3 Place
    {
        get => isLocal ? Owner.Transform.LocalPosition : Owner.Transform.Position;
        set
        {
            if (isLocal)
                Owner.Transform.LocalPosition = value;
            else
                Owner.Transform.Position = value;
        }
    }

    public void Shaked() => isShaked = true;

    public void Stop() => isShaked = false;

    public override void Update()
    {
        if (!Enable || !isShaked)
            return;
        if (timer > delayTime && !Shake())
            return;

        timer += Time.Step;
    }

    private bool Shake()
    {
        if (!isInitPos)
            (isInitPos, defaultPos) = (true, Place);
        if (timer > delayTime + ShakedTime)
        {
            Place = defaultPos;
            if (loop)
                timer = 0;
            return false;
        }

        if (count == frequency)
            (count, Place) = (0, defaultPos);
        else
            (count, Place) = (count + 1, Place + new Vector3(Chance.Range(0, strength), Chance.Range(0, strength), 0));
        return true;
    }
}
