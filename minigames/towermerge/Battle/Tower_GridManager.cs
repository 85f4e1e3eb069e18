using System.Numerics;
using Engine;
using Vesk.MiniGameBase;

namespace TowerMerge;

/// <summary>A place for a tower.</summary>
public sealed class GridData(int index, SceneObject cell, SceneObject mesh)
{
    public int Index => index;
    public Vector3 Pos => cell.Transform.Position;
    public Tower_BaseTower? Tower;

    /// <summary>Lit when the tower here is like the one in hand.</summary>
    public SceneObject Mesh => mesh;

    public SceneObject Cell => cell;
    public bool IsFree => Tower == null || Tower.IsDespawn;
}

/// <summary>Knows the places for towers, and where monsters come from.</summary>
public sealed class Tower_GridManager : OneInLevel<Tower_GridManager>
{
    private const string CellName = "bottom";

    /// <summary>Its children are the places, then the points where monsters are born. Each has a child "mesh".</summary>
    public SceneObject gridTF = null!;

    public List<GridData> GridList { get; } = [];
    public List<Transform> MonsterBornPosList { get; } = [];

    /// <param name="posIndex">A certain place, taken or not; below 0, the first free one.</param>
    public GridData? GetEmptyGrid(int posIndex)
    {
        if (posIndex >= 0)
            return posIndex < GridList.Count ? GridList[posIndex] : null;

        foreach (var cell in GridList)
            if (cell.IsFree)
                return cell;
        return null;
    }

    public void RemoveTower(Tower_BaseTower tower)
    {
        foreach (var cell in GridList)
            if (cell.Tower == tower)
                cell.Tower = null;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        for (var i = 0; i < gridTF.Children.Count; i++)
        {
            var child = gridTF.Children[i];
            var mesh = child.GetChild("mesh");
            mesh.Active = false;
            if (child.Name == CellName)
            {
                GridList.Add(new GridData(i, child, mesh));
                continue;
            }

            child.Active = false;
            MonsterBornPosList.Add(child.Transform);
        }
    }
}
