using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>What the ropes hang from.</summary>
public class Hanger : Component, IClickable
{
    /// <summary>The object whose ropes move together.</summary>
    public SceneObject solver = null!;

    public int ID { get; internal set; }

    /// <summary>Where the ropes hang, seen from here.</summary>
    public virtual Vector3 PlaceOf(int rope, int count) => GameConfig.RopePosInfo[count - 1].vector3s[rope];

    /// <summary>Takes the ropes that there are, from left to right.</summary>
    public virtual void HoldRopes(List<Rope> ropes)
    {
    }

    public void OnClicked()
    {
    }
}

public sealed class HangerManager : QuarnSingleton<HangerManager>
{
    /// <summary>By number.</summary>
    public List<SceneObject> hangerPref = [];
    public SceneObject hangerParents = null!;

    /// <summary>Where a new one hangs.</summary>
    public Vector3 UsualPlace = new(0, 3.8f, 0);

    public Hanger? CurHanger { get; private set; }

    /// <summary>Exchanges the hanger. The ropes that there are hang from the new one.</summary>
    public void InstantiateNewHanger(int ID, Vector3 position)
    {
        var template = hangerPref[ID];
        Log.Info($"InstantiateNewHanger {ID}");
        var board = CurHanger != null ? LevelsManager.instance.ReadBoard(0) : null;
        RopeManager.instance.RemoveAll();
        RemoveAll();
        var made = Scene.Create(template, hangerParents);
        made.Transform.LocalPosition = position;
        CurHanger = made.Get<Hanger>();
        CurHanger.ID = ID;
        if (board != null)
            LevelsManager.instance.LoadRopes(board);
    }

    public void RemoveAll()
    {
        if (CurHanger != null)
            CurHanger.Object.Destroy();
        CurHanger = null;
    }
}
