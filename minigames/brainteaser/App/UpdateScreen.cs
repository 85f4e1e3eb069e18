using System.Globalization;
using System.Numerics;
using Engine;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.ResourceManager;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Sdk;
using VeskBrainTeaser.Plugins.Morvane.QeltCore.Update;

namespace VeskBrainTeaser.Scripts.CSharp.Game;

/// <summary>Tells how an update goes on. Who doesn't want to wait for it can play at once.</summary>
public sealed class UpdateScreen : Component, IDownloadListener
{
    private const float Unnoticed = 0.4f; // what takes no longer isn't worth a word
    private const float TimeToWait = 3;
    private const float Speed = 6;

    /// <summary>All that is said about the update.</summary>
    public SceneObject panel = null!;

    /// <summary>Grows with the progress, as far as its parent.</summary>
    public UiRect bar = null!;

    /// <summary>Is only seen when there is some.</summary>
    public SceneObject track = null!;
    public Text caption = null!;
    public Text percent = null!;
    public Button answer = null!;
    public Button play = null!;
    public SceneObject levels = null!;

    private Action? answered;
    private float waited;
    private float goal;

    /// <summary>The player wants to begin with what is installed.</summary>
    public Action? Skipped { get; set; }

    public void ShowUpdateView() => answer.Object.Active = false;

    public void UpdateProgress(int percent, string text)
    {
        goal = percent / 100f;
        track.Active = percent > 0;
        if (text != "")
            Say(text, null, "");
    }

    public void ShowTipView(string tip, string button, string? error, Action pressed)
    {
        if (error != null)
            Log.Warning(error);
        (goal, track.Active) = (0, false);
        Say(tip, pressed, button);
    }

    public void ShowConfirmView(string notice, Action confirmed) => Say(notice, confirmed, Localization.GetByKey("sure"));

    public int GetLoadCount() => 2;

    public bool DoLoad(int step)
    {
        if (step == 1)
            ADCenter.Instance.PreloadRewardAD("reward");
        else
            ADCenter.Instance.PreloadInterstitialAD("interstitial");
        return true;
    }

    public void OnLoadDone()
    {
        Object.Active = false;
        levels.Active = true;
    }

    protected override void OnCreate()
    {
        answer.Clicked.Add(Answer);
        play.Clicked.Add(() => Skipped?.Invoke());
    }

    protected override void OnUpdate()
    {
        waited += Time.RealStep;
        panel.Active = waited > Unnoticed;
        if (waited > TimeToWait && !play.Object.Active)
            Offer();

        var part = bar.AnchorMax.X;
        part += (goal - part) * MathF.Min(1, Time.RealStep * Speed);
        if (MathF.Abs(part - bar.AnchorMax.X) < 0.0005f)
            return;

        bar.AnchorMax = new Vector2(part, 1);
        percent.Content = string.Create(CultureInfo.InvariantCulture, $"{MathF.Round(part * 100)}%");
    }

    private void Offer()
    {
        play.Object.Active = true;
        play.Get<Text>(In.Children).Content = Localization.GetByKey("play_installed");
    }

    private void Answer()
    {
        answer.Object.Active = false;
        answered?.Invoke();
    }

    private void Say(string words, Action? pressed, string button)
    {
        caption.Content = words;
        answered = pressed;
        answer.Object.Active = pressed != null;
        answer.Get<Text>(In.AllChildren).Content = button;
        if (pressed != null)
            Offer();
    }
}
