using Engine;

namespace War.Base;

/// <summary>What scripts are told about objects of a pool.</summary>
public class SceneObjectInfo
{
    /// <summary>How many there are.</summary>
    public int refrence;

    /// <summary>When it was lent for the first time, in real seconds.</summary>
    public float time;
    public string assetbundleName = "";
    public string assetName = "";
    public EngineObject? sceneObject;
    public string orgObjName = "";

    public SceneObjectInfo() => Place = new LinkedListNode<SceneObjectInfo>(this);

    /// <summary>Its place in the list of idle objects, if it stands there.</summary>
    internal LinkedListNode<SceneObjectInfo> Place { get; }

    internal bool IsIdle => Place.List != null;
}
