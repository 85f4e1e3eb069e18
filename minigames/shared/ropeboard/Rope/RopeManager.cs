using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>Knows the ropes of the board by their numbers.</summary>
public sealed class RopeManager : QuarnSingleton<RopeManager>
{
    public List<SceneObject> ropePref = [];

    /// <summary>By the colours' numbers.</summary>
    public List<Color> materialRopeColors = [];
    public List<Color> seamColors = [];

    public Dictionary<int, Rope> ropes { get; } = [];

    public int GetRopeCount => ropes.Count;

    /// <summary>From left to right, as they hang above.</summary>
    public List<Rope> Row => [.. ropes.Values.OrderBy(static rope => rope.ID)];

    /// <summary>A colour's number, or the last one if there are not as many.</summary>
    public int ColorNumber(int wished) => Math.Clamp(wished, 0, materialRopeColors.Count - 1);

    /// <summary>Hangs another rope up, with its plug in the first place that is left.</summary>
    public Rope? AddRope(int colorID, RopeLock ropeLock, int explosionCountdown)
    {
        var ID = Enumerable.Range(0, GameConfig.MostRopes).FirstOrDefault(id => !ropes.ContainsKey(id), -1);
        var place = PlugPlacesManager.instance.GetLeftOverPlugPlace();
        if (place == null || ID < 0)
        {
            Log.Info("不可添加 无位置可放");
            return null;
        }

        var rope = InstantiateNewRope(ID, colorID, ropeLock, explosionCountdown, place, new Vector3((ID * 0.4f) - 0.75f, 0, 2.11f));
        if (rope != null)
            RestPosition();
        return rope;
    }

    /// <returns>Null if there is nothing to hang it from.</returns>
    public Rope? InstantiateNewRope(int ID, int colorID, RopeLock ropeLock, int explosionCountdown, PlugPlace plugPlace, Vector3 position)
    {
        var hanger = HangerManager.instance.CurHanger;
        if (hanger == null)
        {
            Log.Info("没有杆子 无位置可放");
            return null;
        }

        RemoveRope(ID);
        var rope = ropes[ID] = Scene.Create(ropePref[0], hanger.solver).Get<Rope>();
        rope.Init(ID, colorID, ropeLock, explosionCountdown, plugPlace, position);
        return rope;
    }

    /// <summary>Hangs the ropes side by side.</summary>
    public void RestPosition()
    {
        var row = Row;
        for (var i = 0; i < row.Count; i++)
        {
            row[i].Hang();
            row[i].Transform.LocalPosition = HangerManager.instance.CurHanger!.PlaceOf(i, row.Count);
            row[i].SetPluggedAbs();
            row[i].body.Lay();
        }

        HangerManager.instance.CurHanger!.HoldRopes(row);
    }

    public Rope? GetRope(int ID) => ropes.GetValueOrDefault(ID);

    public int GetRopeColorID(int ID) => ropes[ID].colorID;

    /// <param name="keyIndex">The rope whose key opens the others.</param>
    public void SetLocks(List<int> lockIDs, int keyIndex)
    {
        foreach (var ID in lockIDs)
            ropes[ID].SetLocked(null);
        ropes[keyIndex].SetLocked(lockIDs);
    }

    public void ClearLocks()
    {
        foreach (var rope in ropes.Values)
        {
            rope.SetUnLocked();
            rope.Key.Active = false;
        }

        LockManager.instance.RemoveAll();
    }

    public void RemoveRope(int ID)
    {
        if (!ropes.Remove(ID, out var rope))
            return;

        if (rope.curPlugPlace != null && rope.curPlugPlace.curRopePlugger == rope.ropePlugger)
            rope.curPlugPlace.curRopePlugger = null;
        rope.Object.Destroy();
    }

    public void RemoveAll()
    {
        foreach (var ID in ropes.Keys.ToArray())
            RemoveRope(ID);
    }
}
