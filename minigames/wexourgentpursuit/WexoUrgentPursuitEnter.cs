using Engine;
using ThiefBoard;

namespace WexoUrgentPursuit;

/// <summary>Police cars surround a thief before he gets to an exit.</summary>
public sealed class WexoUrgentPursuitEnter : BoardEnter<WexoUrgentPursuitEnter>
{
    protected override string Folder => "wexourgentpursuit";

    /// <summary>He gets farther and farther.</summary>
    protected override string PlaceOf(int level) => level switch
    {
        <= 3 => "town",
        <= 5 => "harbour",
        <= 7 => "country",
        _ => "mountains",
    };

    protected override void Settle(SceneObject place)
    {
        var surroundings = place.Get<Surroundings>();
        LevelController.Instance.laterSun = surroundings.evening;
        LevelController.Instance.wayOut = surroundings.wayOut;
        surroundings.tree.SetParent(GameManager.Instance.Canvas.Object.GetChild("Board/1"), keepWorldPose: false);
    }
}
