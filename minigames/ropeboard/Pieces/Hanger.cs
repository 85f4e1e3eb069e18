using System.Numerics;
using Engine;

namespace RopeBoard;

/// <summary>What the ropes hang from.</summary>
public class Hanger : Component, IClickable
{
    /// <summary>The object whose ropes move together.</summary>
    public SceneObject solver = null!;

    public int ID { get; internal set; }

    public void OnClicked()
    {
    }
}

public sealed class HangerManager : QuarnSingleton<HangerManager>
{
    /// <summary>By number.</summary>
    public List<SceneObject> hangerPref = [];
    public SceneObject hangerParents = null!;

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
