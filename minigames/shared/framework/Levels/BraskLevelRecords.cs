using System.Numerics;
using Engine;

namespace BraskG;

/// <summary>
/// Knows a level by its guid, and its objects. For those who make levels, a level can stand as records instead of objects;
/// then it is in data mode.
/// </summary>
public sealed class BraskLevel : Component
{
    /// <summary>Whether it is in data mode.</summary>
    public bool isDataing;

    /// <summary>The records; without them, it can't leave data mode.</summary>
    public List<BraskLevelObjectData>? LevelObjects;

    /// <summary>Below which the objects of records come.</summary>
    public List<BraskLevelGroup> groups = [];

    public string levelGuid = "";
    public Event onToData = new();
    public Event onFromData = new();

    /// <summary>The level's objects by the names of their templates, as <see cref="ScanLevelObjectsRuntime"/> found them.</summary>
    [NotStored]
    public Dictionary<string, List<BraskLevelObject>> allLevelObject = [];

    public void ToData()
    {
        FromData();
        onToData.Raise();
        isDataing = true;
    }

    public void FromData()
    {
        if (!isDataing || LevelObjects == null)
            return;

        onFromData.Raise();
        isDataing = false;
    }

    public void ScanLevelObjectsRuntime() => allLevelObject =
        FindAll<BraskLevelObject>(In.AllChildren).GroupBy(static member => member.refer.name).ToDictionary(static group => group.Key, static group => group.ToList());

    public void NewGuid() => levelGuid = Guid.NewGuid().ToString();

    protected override void OnCreate() => Scene.Keep(Object);
}

/// <summary>Names an object below which others of a level stand.</summary>
public sealed class BraskLevelGroup : Component
{
    /// <summary>The group's name; that of its object, unless the template says otherwise.</summary>
    public string groupType = "";

    internal string Name => groupType != "" ? groupType : Object.Name;
}

/// <summary>An object of a level, made from a template.</summary>
public sealed class BraskLevelObject : Component
{
    public BraskReferObject refer = new();
    public string objTag = "";

    public BraskLevelObjectData ToData()
    {
        var group = Find<BraskLevelGroup>(In.Parents);
        return new BraskLevelObjectData
        {
            refer = refer,
            groupType = group != null ? group.Name : "",
            isActive = Object.Active,
            pos = Transform.Position,
            rota = Transform.Rotation,
            scale = Transform.LocalScale,
            objTag = objTag,
        };
    }

    /// <summary>Takes everything from a record, and its place in the level.</summary>
    public void FromData(BraskLevel level, BraskLevelObjectData dt)
    {
        (Transform.Position, Transform.LocalScale, Transform.Rotation) = (dt.pos, dt.scale, dt.rota);
        Object.Active = dt.isActive;
        (refer, objTag) = (dt.refer, dt.objTag);
        var group = level.groups.Find(group => group.Name == dt.groupType);
        Object.SetParent(group != null ? group.Object : level.Object);
    }
}

/// <summary>What is kept of an object of a level.</summary>
public sealed class BraskLevelObjectData
{
    public BraskReferObject refer = new();
    public string groupType = "";
    public bool isActive = true;
    public Vector3 pos;
    public Quaternion rota = Quaternion.Identity;
    public Vector3 scale = Vector3.One;
    public string objTag = "";
}
