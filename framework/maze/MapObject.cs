using System.Numerics;
using Engine;
using War.Base;

namespace War.Game;

/// <summary>What can be touched on a map.</summary>
public abstract class MapObject : Component
{
    /// <summary>What grows when the object does, and has its picture.</summary>
    public Transform? m_ScaleTransform;

    /// <summary>A mark from the pool of scene objects, which gets it back when this object goes.</summary>
    [NotStored]
    public Transform? m_Selected;

    [NotStored]
    public SpriteRenderer? m_Renderer;

    private protected Vector3 m_LocalScale = Vector3.One;

    public void SetColor(Color c)
    {
        if (m_Renderer != null)
            m_Renderer.Color = c;
    }

    /// <summary>Called by the scripts that watch the player's finger.</summary>
    public abstract void OnTouched();

    protected override void OnCreate()
    {
        if (m_ScaleTransform == null)
            return;

        m_Renderer = m_ScaleTransform.Find<SpriteRenderer>();
        m_LocalScale = m_ScaleTransform.LocalScale;
    }

    protected override void OnDisable()
    {
        if (m_Selected != null)
            SceneObjectPool.Release(m_Selected.Object);
        m_Selected = null;
    }
}

/// <summary>A tile of a map.</summary>
public sealed class MapGrid : MapObject
{
    /// <summary>What waits here, 0 for nothing. Ways end before it.</summary>
    public int eventSid;

    /// <summary>What happens here by itself. Ways end here, unless all are 0.</summary>
    public int[] autoEventSid = new int[10];

    public int eventID;
    public int isWall;

    [NotStored]
    public TouchHandler? onTouchItem;

    public delegate void TouchHandler(Transform trans, int eventSID);

    public int ESid
    {
        get => eventSid;
        set => eventSid = value;
    }

    public int[] AutoSid
    {
        get => autoEventSid;
        set => autoEventSid = value;
    }

    public int eID
    {
        get => eventID;
        set => eventID = value;
    }

    public int IsWall
    {
        get => isWall;
        set => isWall = value;
    }

    public override void OnTouched() => onTouchItem?.Invoke(Transform, eventSid);

    protected override void OnCreate()
    {
        m_ScaleTransform = Transform;
        base.OnCreate();
    }

    protected override void OnDestroy() => onTouchItem = null;
}

/// <summary>The way to a level.</summary>
public sealed class HookLevel : MapObject
{
    public int mLevel;

    [NotStored]
    public Action<int>? onTouchLevel;

    public int level
    {
        get => mLevel;
        set => mLevel = value;
    }

    public override void OnTouched() => onTouchLevel?.Invoke(mLevel);

    protected override void OnDestroy() => onTouchLevel = null;
}
