using System.Numerics;
using Engine;

namespace YvexViziDiva;

/// <summary>A segment, as it is shown.</summary>
public sealed class WormPartCopyData
{
    public Vector3 position;
    public Vector3 faceLocalPostion;
    public Quaternion rotation = Quaternion.Identity;
    public Sprite? Sprite;
}

/// <summary>All segments at one moment, head first.</summary>
public sealed class CopyDataList
{
    public List<WormPartCopyData> list = [];
}

/// <summary>How a level can be played, and what its tutorial says.</summary>
public sealed class WormCopyDataSo : DataAsset
{
    public List<CopyDataList> copyDataListList = [];
    public List<EUIKeyAndTutKey> keyList = [];
}
