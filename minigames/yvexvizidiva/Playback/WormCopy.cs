using BraskG;
using Engine;

namespace YvexViziDiva;

/// <summary>The shadow of a worm that shows again and again how a level can be played.</summary>
public sealed class WormCopy : BraskNode<BraskGame>
{
    // Two steps without a shadow lie between the end and the next beginning.
    private const int Gone = -2;
    private static readonly Color shadow = new(0, 0, 0, 0.42f);

    /// <summary>What the first segment shows.</summary>
    public Sprite? head;

    public WormCopyPart partTemplate = null!;

    /// <summary>The seconds that each shape is shown.</summary>
    public float interval = 0.35f;

    [NotStored]
    public List<WormCopyPart> partList = [];

    [NotStored]
    public CopyDataList? curData;

    [NotStored]
    public List<CopyDataList> dataListList = [];

    [NotStored]
    public int curIndex = -1;

    private Routine? co;

    public void StartAnim()
    {
        co?.Stop();
        co = StartRoutine(Loop());
    }

    public void StopAnim()
    {
        co?.Stop();
        curIndex = -1;
        Clear();
    }

    /// <summary>Shows the next shape.</summary>
    public void SyncNextData()
    {
        curIndex++;
        if (curIndex >= dataListList.Count)
        {
            curIndex = Gone;
            Clear();
        }

        if (curIndex >= 0)
            Show(dataListList[curIndex]);
    }

    private IEnumerator<Wait> Loop()
    {
        while (true)
        {
            SyncNextData();
            yield return Wait.Seconds(interval);
        }
    }

    private void Show(CopyDataList data)
    {
        curData = data;
        while (partList.Count < data.list.Count)
        {
            var part = Scene.Create(partList.Count > 0 ? partList[0] : partTemplate, Object);
            part.Object.Active = true;
            partList.Add(part);
        }

        while (partList.Count > data.list.Count)
            Remove(partList.Count - 1);

        for (var i = 0; i < partList.Count; i++)
        {
            partList[i].render.Color = shadow;
            partList[i].Sync(data.list[i], animate: curIndex > 0);
        }

        if (partList.Count > 0)
            partList[0].render.Sprite = head;
    }

    private void Clear()
    {
        curData = null;
        while (partList.Count > 0)
            Remove(partList.Count - 1);
    }

    private void Remove(int place)
    {
        BraskGame.DestroyBrask(partList[place].Object);
        partList.RemoveAt(place);
    }
}
