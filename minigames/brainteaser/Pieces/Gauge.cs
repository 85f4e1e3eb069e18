using Engine;
using VeskBrainTeaser.SampleFrame02.Scripts.UI.UI;

namespace VeskBrainTeaser.Scripts.Level;

/// <summary>A ring that fills above a place of the scene while the player waits for the answer.</summary>
internal sealed class Gauge
{
    private SceneObject? panel;
    private Image? handle;
    private Transform? place;
    private float part;
    private bool isOver;

    /// <param name="name">That of a template in the folder "ui", whose child "Handle" fills.</param>
    public Gauge(string name) => UIManager.Instance.Create(name, UILayer.top, made =>
    {
        if (made == null)
            return;
        if (isOver)
        {
            made.Destroy();
            return;
        }

        panel = made;
        handle = made.GetChild("Handle").Get<Image>();
        made.Active = false;
    });

    public bool IsRunning => place != null;

    public void Begin(Transform above) => (place, part) = (above, 0);

    /// <summary>To be called in each frame.</summary>
    /// <returns>Whether it has just been filled.</returns>
    public bool Fill(float seconds)
    {
        if (place == null)
            return false;

        part += Time.Step / seconds;
        Show();
        if (part < 1)
            return false;

        Hide();
        return true;
    }

    public void Hide()
    {
        place = null;
        if (panel != null)
            panel.Active = false;
    }

    public void Destroy()
    {
        isOver = true;
        if (panel != null)
            panel.Destroy();
    }

    private void Show()
    {
        if (panel == null || handle == null || Camera.Main == null)
            return;

        panel.Active = true;
        handle.FillAmount = part;
        var parent = (UiRect)panel.Parent!.Transform;
        if (Camera.Main.WorldToCanvas(place!.Position, parent) is { } point)
            panel.Transform.LocalPosition = new System.Numerics.Vector3(point, 0);
    }
}
