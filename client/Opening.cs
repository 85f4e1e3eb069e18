using Engine;
using War.Base;

namespace Client;

/// <summary>Leads from the start scene to the game.</summary>
public sealed class Opening : Component
{
    protected override void OnStart() => StartTrouble.OpenScene("game.scene");
}
