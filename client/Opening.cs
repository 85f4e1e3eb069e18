using Engine;

namespace Client;

/// <summary>Leads from the start scene to the game.</summary>
public sealed class Opening : Component
{
    protected override void OnStart() => Scene.Load("game");
}
