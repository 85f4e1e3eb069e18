using Engine;

namespace HookDemolition;

/// <summary>A worker who watches: happy when much falls, sad when nothing does.</summary>
[Needs(typeof(Animation))]
public sealed class Onlooker : Component
{
    private GameManager game = null!;
    private string shown = "idle";

    protected override void OnStart()
    {
        game = GameManager.Instance;
        game.onGameOver += End;
        Get<Animation>().Play(shown);
    }

    protected override void OnUpdate()
    {
        if (game.hadStartGoSuccess)
            Show("cheer");
    }

    private void End(bool success) => Show(success ? "cheer" : "sad");

    private void Show(string clip)
    {
        if (shown == clip)
            return;

        shown = clip;
        Get<Animation>().Play(clip);
    }
}
