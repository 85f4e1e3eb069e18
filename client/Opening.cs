using Engine;
using War.Base;

namespace Client;

/// <summary>Leads from the start scene to the game.</summary>
public sealed class Opening : Component
{
    protected override void OnStart()
    {
        if (Assets.Find<SceneObject>("game.scene") != null)
            Scene.Load("game");
        else
            StartTrouble.TellFile("game.scene");
    }
}
