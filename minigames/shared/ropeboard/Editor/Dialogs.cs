using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>A dialog of the editor. A curtain keeps the rest out of reach.</summary>
public abstract class MenuDialog<T> : MenuAbs<T> where T : MenuDialog<T>
{
    public SceneObject _curtainGO = null!;

    public override void Open()
    {
        _curtainGO.Active = true;
        base.Open();
    }

    public override void Close()
    {
        _curtainGO.Active = false;
        base.Close();
    }
}

public sealed class MenuAddRope : MenuDialog<MenuAddRope>
{
    public TextInput _colorID = null!;
    public Toggle _colorIDToggle = null!;
    public TextInput _explosionCountdown = null!;
    public Toggle _explosionCountdownToggle = null!;

    public void Select()
    {
        var ropes = RopeManager.instance;
        if (!Fields.Read(_colorIDToggle, _colorID, 0, out var color) || !Fields.Read(_explosionCountdownToggle, _explosionCountdown, -1, out var countdown))
            return;

        if (ropes.GetRopeCount < GameConfig.MostRopes)
            ropes.AddRope(ropes.ColorNumber(color), new RopeLock(), countdown);
        Close();
    }
}

public sealed class MenuAddPlugPlace : MenuDialog<MenuAddPlugPlace>
{
    public TextInput _colorID = null!;
    public Toggle _colorIDToggle = null!;

    public void Select()
    {
        if (!Fields.Read(_colorIDToggle, _colorID, 0, out var color))
            return;

        if (PlugPlacesManager.instance.AddPlugPlace(RopeManager.instance.ColorNumber(color)) == null)
            Log.Info("已达到上线 无法添加");
        Close();
    }
}

public sealed class MenuAddHanger : MenuDialog<MenuAddHanger>
{
    public TextInput _ID = null!;
    public Toggle _IDToggle = null!;
    public TextInput _Hight = null!;
    public Toggle _HightToggle = null!;

    public void Select()
    {
        var hangers = HangerManager.instance;
        if (!Fields.Read(_IDToggle, _ID, 0, out var ID) || !Fields.Read(_HightToggle, _Hight, hangers.UsualPlace.Y, out var height))
            return;

        hangers.InstantiateNewHanger(Math.Clamp(ID, 0, hangers.hangerPref.Count - 1), hangers.UsualPlace with { Y = height });
        Close();
    }
}

public sealed class MenuLockRope : MenuDialog<MenuLockRope>
{
    public Toggle _lockedToggle = null!;

    /// <summary>The numbers of the locked ropes, as in "0,2".</summary>
    public TextInput _lockedIndexsText = null!;

    /// <summary>The number of the rope with the key.</summary>
    public TextInput _keyIndexText = null!;

    /// <summary>As in "-0.4,3.35,1.41".</summary>
    public TextInput _LockPos = null!;

    public void Select()
    {
        var ropes = RopeManager.instance;
        if (!_lockedToggle.IsOn)
        {
            ropes.ClearLocks();
            Close();
            return;
        }

        if (!Fields.Read(_lockedIndexsText, out List<int> locked) || !Fields.Read(_keyIndexText, out int key) || !Fields.Read(_LockPos, out Vector3 tarPos))
            return;

        locked.RemoveAll(ID => ID == key || !ropes.ropes.ContainsKey(ID));
        if (locked.Count > 0 && ropes.ropes.ContainsKey(key))
        {
            ropes.SetLocks(locked, key);
            LockManager.instance.InstantiateNewLocker(key, tarPos);
        }

        Close();
    }
}
