using Engine;
using Scripting;
using War.Script;

namespace War.UI;

/// <summary>
/// The content of a scroll view: a long list of a script's records, shown by a few items that are filled anew as it scrolls.
/// There are never more than <see cref="pageSize"/> of them, copies of <see cref="tileItem"/>. Indices of records count from
/// 0 here and from 1 in the functions of scripts.
/// </summary>
[Needs(typeof(UiRect))]
public sealed partial class ScrollTable : Component
{
    public int pageSize = 5;

    /// <summary>How many items are filled in a frame. With 0.5, it is one in every second frame.</summary>
    public float renderPerFrames = 1;

    /// <summary>The item that is copied; the first child that is one, if it isn't named.</summary>
    public ScrollItem? tileItem;

    /// <summary>Shown if there are no records.</summary>
    public SceneObject? emptyItem;

    /// <summary>The items, and the record that each of them shows, or -1.</summary>
    public readonly List<ScrollItem> repositionTileList = [];
    public readonly List<int> repositionTileIndexList = [];

    /// <summary>Records that wait to be filled.</summary>
    public readonly Queue<int> preRepositionIntList = [];

    /// <summary>The part of an item that it is time to fill, see <see cref="renderPerFrames"/>.</summary>
    [NotStored]
    public float renderframs;

    private ScriptTable? records;
    private bool isPrepared;

    /// <summary>Called when any table has jumped to a record.</summary>
    public static Action? onScrollToComplete { get => Now.OnScrollToComplete; set => Now.OnScrollToComplete = value; }

    /// <summary>A table of records. <see cref="Refresh(int, int)"/> shows them.</summary>
    public ScriptTable? data
    {
        get => records;
        set => SetData(value, Count(value));
    }

    /// <summary>Whether it shows its records by now.</summary>
    public bool mStarted { get; private set; }

    public int recordCount { get; private set; }

    /// <summary>The first record that is in sight.</summary>
    public int headIndex { get; private set; }

    /// <summary>The first record that has an item.</summary>
    public int currFirstIndex { get; private set; }

    public void SetData(ScriptTable? data, int len)
    {
        Prepare();
        records = data;
        Clear();
        MeasureItem();
        SetRangeSymbol(len);
    }

    public ScriptTable? GetDataFromIndex(int index) => index < recordCount ? records?.Find<ScriptTable>(index + 1) : null;

    /// <param name="index">Appends if there is no such record.</param>
    /// <returns>Where the record is now.</returns>
    public int InsertData(object? item, int index)
    {
        if (index < 0 || index > recordCount)
            index = recordCount;
        (onDataInsert ??= Make<Action<object?, int, ScrollTable>>(DataInsertStr, nameof(onDataInsert)))?.Invoke(item, index + 1, this);
        SetRangeSymbol(Count(records));
        return index;
    }

    /// <returns>-1 if there is no such record.</returns>
    public int RemoveDataAt(int index)
    {
        if (index < 0 || index >= recordCount || records == null)
            return -1;

        (onDataRemove ??= Make<Action<ScriptTable, int, ScrollTable>>(DataRemoveStr, nameof(onDataRemove)))?.Invoke(records, index + 1, this);
        SetRangeSymbol(Count(records));
        return index;
    }

    /// <summary>Removes the record that an item shows.</summary>
    public int RemoveChild(ScrollItem item) => RemoveDataAt(GetIndex(item));

    /// <summary>The record that an item shows, or -1.</summary>
    public int GetIndex(ScrollItem item)
    {
        var slot = repositionTileList.IndexOf(item);
        return slot < 0 ? -1 : repositionTileIndexList[slot];
    }

    /// <summary>Frees all items; they are kept for other records.</summary>
    public void Clear()
    {
        for (var slot = 0; slot < repositionTileIndexList.Count; slot++)
            Free(slot);
    }

    public void Refresh(ScrollItem item)
    {
        if (GetIndex(item) is >= 0 and var index)
            Refresh(index, index);
    }

    /// <summary>Fills the items of some records anew.</summary>
    /// <param name="begin">If negative, scrolls back to the start and shows all anew.</param>
    /// <param name="end">The last record; -1 for all that have items.</param>
    public void Refresh(int begin, int end)
    {
        if (!mStarted)
            return;

        FreeMissing();
        if (begin < 0)
        {
            ScrollBack();
            Scroll(0, force: true);
        }
        else
        {
            var last = Math.Min(currFirstIndex + pageSize, recordCount) - 1;
            if (end >= 0)
                last = Math.Min(last, end);
            DoRefresh(begin, last);
        }

        CheckShowEmpty();
    }

    /// <summary>Has the items of some records filled anew, as far as they have any.</summary>
    public void DoRefresh(int begin, int end)
    {
        end = Math.Min(end, recordCount - 1);
        for (var record = Math.Max(begin, currFirstIndex); record <= end; record++)
            PreRefresh(record, currFirstIndex, currFirstIndex, force: true);
    }

    public void CheckShowEmpty()
    {
        if (emptyItem != null)
            emptyItem.Active = recordCount < 1;
    }

    /// <summary>Gives the items to the records from a new first one on. Those that stay in sight keep theirs.</summary>
    /// <param name="force">Fills all of them anew.</param>
    public void Scroll(int newHead, bool force)
    {
        newHead = Math.Clamp(newHead, 0, recordCount);
        var oldHead = currFirstIndex;
        if (newHead == oldHead && !force)
            return;

        for (var record = newHead; record < newHead + pageSize; record++)
            PreRefresh(record, newHead, oldHead, force);
        currFirstIndex = newHead;
    }

    /// <summary>Gives an item to a record that comes into sight while the first one changes.</summary>
    /// <param name="force">Also if it has one.</param>
    public void PreRefresh(int i, int newHeadIndex, int currIndex, bool force)
    {
        var hasItem = i >= currIndex && i < currIndex + pageSize;
        if (force && newHeadIndex == currIndex)
            Bind(i, i);
        else if (force || !hasItem)
            Bind(i, newHeadIndex + currIndex + pageSize - 1 - i); // as many leave as come
    }

    /// <summary>Fills as many items as it is time for.</summary>
    public void RenderItem()
    {
        renderframs += renderPerFrames < 1 ? Math.Max(renderPerFrames, 0) : MathF.Ceiling(renderPerFrames);
        for (; renderframs >= 1; renderframs--)
            Render();
        onItemRenderComplete?.Invoke();
    }

    /// <summary>Forgets the records that wait to be filled.</summary>
    public void ClearPreRenderList() => preRepositionIntList.Clear();

    /// <summary>Fills the item of the record that has waited longest. Those that have scrolled by meanwhile hold up nobody.</summary>
    public void Render()
    {
        while (preRepositionIntList.TryDequeue(out var record))
        {
            var slot = record < recordCount ? repositionTileIndexList.IndexOf(record) : -1;
            if (slot < 0)
                continue;

            AddScrollItem(slot);
            SetPosition(repositionTileList[slot].Transform, record);
            Fill(repositionTileList[slot], record);
            return;
        }
    }

    /// <summary>Makes items until there is one in a place of <see cref="repositionTileList"/>.</summary>
    public void AddScrollItem(int index)
    {
        while (repositionTileList.Count <= index)
            repositionTileList.Add(Scene.Create(tileItem!, Object));
    }

    public void ItemsDispose() => OnItemsDispose();

    /// <summary>Destroys the items and forgets the function that fills them.</summary>
    public void OnItemsDispose()
    {
        for (var slot = 0; slot < repositionTileList.Count; slot++)
        {
            var item = repositionTileList[slot];
            Guarded.Call(() => ItemDispose(item, slot));
            if (item != null)
                item.Object.DestroyNow();
        }

        repositionTileList.Clear();
        repositionTileIndexList.Clear();
        preRepositionIntList.Clear();
        onItemRender = null;
    }

    protected override void OnStart()
    {
        Prepare();
        FindReports();
        mStarted = true;
        if (tileItem != null)
            PreRender(tileItem, 0);
        MeasureItem();
        SetRangeSymbol(recordCount);
        currFirstIndex = Math.Min(FindHead(), recordCount); // no record has an item yet that another could take over
        if (records != null)
            Scroll(currFirstIndex, force: true);
    }

    protected override void OnUpdate()
    {
        if (records == null)
            return;

        headIndex = FindHead();
        Scroll(headIndex, force: false);
    }

    protected override void OnLateUpdate()
    {
        if (preRepositionIntList.Count > 0)
            RenderItem();
    }

    protected override void OnDestroy()
    {
        ItemsDispose();
        ForgetScripts();
    }

    /// <summary>Finds the parts that aren't named. Data and a place to scroll to may be given before the first frame.</summary>
    private void Prepare()
    {
        if (isPrepared)
            return;

        isPrepared = true;
        if (tileItem == null)
            tileItem = Find<ScrollItem>(In.AllChildren);
        PlaceContainer();
    }

    /// <summary>Gives a record the item of another, or a free one, and has it filled.</summary>
    private void Bind(int record, int formerRecord)
    {
        if (tileItem != null && repositionTileIndexList.Count < pageSize)
            repositionTileIndexList.Add(-1);

        var slot = repositionTileIndexList.IndexOf(formerRecord);
        if (slot < 0)
            slot = repositionTileIndexList.IndexOf(-1);
        if (slot < 0)
            return;

        repositionTileIndexList[slot] = record;
        if (!preRepositionIntList.Contains(record))
            preRepositionIntList.Enqueue(record);
        if (slot < repositionTileList.Count)
            PreRender(repositionTileList[slot], record);
    }

    /// <summary>Frees the items of records that have been removed.</summary>
    private void FreeMissing()
    {
        for (var slot = 0; slot < repositionTileIndexList.Count; slot++)
        {
            if (repositionTileIndexList[slot] >= recordCount)
                Free(slot);
        }
    }

    private void Free(int slot)
    {
        repositionTileIndexList[slot] = -1;
        if (slot < repositionTileList.Count)
            PreRender(repositionTileList[slot], slot);
    }
}
