using Engine;

namespace RopeBoard;

/// <summary>A socket for a plug. If it has a colour, it is meant for the rope of that colour.</summary>
public sealed class PlugPlace : Component, IClickable
{
    /// <summary>Where the plug sits, and where it hovers.</summary>
    public Transform pluggedPlace = null!;
    public Transform unplugPlace = null!;

    /// <summary>Lights up when a plug may come here.</summary>
    public SceneObject Glow = null!;

    public int colorID { get; private set; }

    public int ID { get; private set; }

    /// <summary>The plug that belongs here, even while it hovers.</summary>
    public RopePlugger? curRopePlugger { get; set; }

    public void Init(int ID, int colorID)
    {
        this.ID = ID;
        Object.Name = $"Place{ID}";
        UpdateMaterialColor(colorID);
    }

    public void UpdateMaterialColor(int colorID)
    {
        this.colorID = colorID;
        Get<MeshRenderer>(In.Children).Values.Set("_Color", RopeManager.instance.materialRopeColors[colorID]);
    }

    public void OnClicked() => RopeTangleGame.instance.OnPlugSlotClicked(this);
}
