using Engine;

namespace War.Battle;

/// <summary>Shows something over the stage, and waits until it is over.</summary>
public sealed class EpisodeCutscene : TemplateEpisode
{
    public string? res;

    /// <summary>What is shown at the moment.</summary>
    public BattleCutscene? cutscene;

    public override void Play(bool main)
    {
        Stop();
        if (template == null || player.hub == null)
            return;

        var shown = Scene.Create(template, player.hub.Object);
        cutscene = shown.Find<BattleCutscene>();
        if (cutscene == null)
        {
            Log.Error($"\"{res}\" has no BattleCutscene.");
            shown.Destroy();
            return;
        }

        var canvas = shown.Find<Canvas>();
        if (canvas != null)
            canvas.Camera = player.hub.battleCamera;
        if (player.hub.input != null)
            cutscene.CaptureInput(player.hub.input);
        cutscene.player = player;
        cutscene.Play();
    }

    public override bool IsPlaying()
    {
        if (cutscene != null && cutscene.IsPlaying())
            return true;

        Remove();
        return false;
    }

    public override void Stop()
    {
        if (cutscene != null)
            cutscene.Stop();
        Remove();
    }

    public override void Clear()
    {
        Stop();
        Unload();
        res = null;
        base.Clear();
    }

    public override string? GetResourceName() => res;

    private void Remove()
    {
        if (ReferenceEquals(cutscene, null))
            return;

        if (player.hub != null && player.hub.input != null)
            cutscene.ReleaseInput(player.hub.input);
        if (cutscene != null) // a script may have destroyed it
            cutscene.Object.Destroy();
        cutscene = null;
    }
}
