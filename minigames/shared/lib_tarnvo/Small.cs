using Engine;
using Vesk.MiniGameBase;

namespace lib_Tarnvo;

/// <summary>Also tells its script what the object runs into.</summary>
public sealed class LuaPhysicsContainer : LuaContainer
{
    private Action<Collider3D>? luaTriggerEnter;
    private Action<Contact3D>? luaCollisionEnter;

    public static LuaPhysicsContainer AddOrGetPhysicsContainer(SceneObject owner)
    {
        var known = owner.Find<LuaPhysicsContainer>();
        return known != null ? known : owner.Add<LuaPhysicsContainer>();
    }

    public void SetLuaTriggerEnter(Action<Collider3D>? function) => luaTriggerEnter = function;

    public void SetCollisionEnter(Action<Contact3D>? function) => luaCollisionEnter = function;

    protected override void OnTriggerBegin3D(Collider3D other) => luaTriggerEnter?.Invoke(other);

    protected override void OnContactBegin3D(Contact3D contact) => luaCollisionEnter?.Invoke(contact);

    protected override void OnDestroy()
    {
        (luaTriggerEnter, luaCollisionEnter) = (null, null);
        base.OnDestroy();
    }
}

/// <summary>Calls a function in each frame.</summary>
public sealed class FrameUpdateHelper : Component
{
    private Action<FrameUpdateHelper>? luaUpdate;

    public static FrameUpdateHelper AddOrGetHelper(SceneObject owner)
    {
        var known = owner.Find<FrameUpdateHelper>();
        return known != null ? known : owner.Add<FrameUpdateHelper>();
    }

    public void SetLuaUpdate(Action<FrameUpdateHelper>? function) => luaUpdate = function;

    protected override void OnUpdate() => luaUpdate?.Invoke(this);

    protected override void OnDestroy() => luaUpdate = null;
}

/// <summary>For games that were made for 45 frames a second.</summary>
public sealed class FrameRateSetup : Component
{
    public TextAsset? txt;

    protected override void OnStart()
    {
        Object.SetParent(null);
        Time.TargetFrameRate = 45;
        Log.Info($"targetFrameRate={Time.TargetFrameRate}");
    }
}

/// <summary>
/// Pushes a body forward until a door holds it: a trigger on the layer "L15". When that is switched off, the body goes on.
/// What is tagged "Enemy" minds no doors.
/// </summary>
public sealed class SingleMove : Component
{
    private const float Push = 10; // for each 1 of its speed

    public Body3D rigidbody = null!;
    public bool isMove;
    public float speed = 1;

    [NotStored]
    public Collider3D? door;

    public int s_triggerLayer { get; private set; }

    public bool ignoreTrigger { get; private set; }

    protected override void OnCreate()
    {
        s_triggerLayer = Layers.Find("L15");
        ignoreTrigger = Object.Tag == "Enemy";
    }

    protected override void OnEnable() => Release();

    protected override void OnDisable() => Release();

    protected override void OnFixedUpdate()
    {
        if (isMove)
            rigidbody.AddForce(Transform.Forward * speed * Push);
        if (ignoreTrigger || ReferenceEquals(door, null) || (door != null && door.Object.ActiveInScene))
            return;

        door = null;
        isMove = true;
    }

    protected override void OnTriggerStay3D(Collider3D other)
    {
        if (ignoreTrigger)
            return;

        if (door == null && other.Object.Layer == s_triggerLayer)
            door = other;
        if (door == null)
            return;

        isMove = false;
        rigidbody.Velocity = door.Transform.Position - Transform.Position; // into its middle
    }

    private void Release()
    {
        if (!ignoreTrigger)
            door = null;
    }
}
