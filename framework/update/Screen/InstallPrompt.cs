using Engine;
using War.Base;

namespace War.GameUp;

/// <summary>Tells the player that a newer client is here, and shows him its folder: he unpacks and starts it himself.</summary>
public sealed class InstallPrompt : Component
{
    public Button btnInstall = null!;
    public Button btnSkip = null!;

    protected override void OnStart()
    {
        btnInstall.Clicked.Add(static () => Scene.Get<AssetsUpdator>().CallInstall());
        btnSkip.Object.Active = AssetsUpdator.MaySkipPackage;
        btnSkip.Clicked.Add(static () =>
        {
            AssetsUpdator.ShowGoToInstall(false);
            Scene.Get<AssetsUpdator>().SkipUpdateJumpAppStore();
        });
    }
}
