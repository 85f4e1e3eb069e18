using Engine;

namespace War.Battle;

/// <summary>Loads the layout on which a battle is played, with the stage and its twelve places.</summary>
public sealed class BattleLayoutLoader : StageLoader
{
    /// <summary>As a path: the layout is chosen by the places that are taken.</summary>
    public const string Auto = "auto";

    /// <summary>Below 1, it is no boss's layout.</summary>
    public int layoutID;

    /// <summary>For each of the twelve places whether an actor comes there.</summary>
    public bool[] layout = new bool[12];

    public SceneObject? battle { get; private set; }

    public void OccupiedPosition(int pos)
    {
        if (pos >= 0 && pos < layout.Length)
            layout[pos] = true;
        else
            Log.Warning("Position is out of range");
    }

    public override void CollectLoadingTask(List<LoadingTask> taskList)
    {
        if (path != null)
            taskList.Add(this);
    }

    public override void Unload()
    {
        base.Unload();
        battle = null;
        player!.hub = null;
        Array.Clear(layout);
    }

    private protected override string? Choose()
    {
        var directory = player!.layoutDirectory;
        if (path != Auto || directory == null)
            return path;

        var random = player.random ??= new BattleRandom(0);
        return layoutID < 1 ? directory.SelectBattleLayout(layout, random) : directory.SelectBattleBossLayout(layout, layoutID, random);
    }

    private protected override string? Replace() => player!.layoutDirectory != null ? player.layoutDirectory.defaultName : null;

    private protected override void Place(SceneObject part)
    {
        battle = part;
        part.SetParent(player!.Object, keepWorldPose: false);
        part.Transform.LocalPosition = default;
        part.Active = true;
        player.hub = part.Find<BattleComponentHub>();
        if (player.hub == null)
            return;

        player.hub.player = player;
        if (player.hub.actorManager != null)
            player.hub.actorManager.RemapNodePosition(layout);
    }
}
