using Engine;
using Vesk.MiniGameBase;

namespace PlateScrews;

/// <summary>A robot's belly is covered with plates. The player moves their screws from hole to hole until all have fallen off.</summary>
public sealed class PlateScrewsEnter : MiniGameEntry<PlateScrewsEnter>
{
    protected override IEnumerator<Wait> Build(int level)
    {
        var place = level switch { <= 3 => "", <= 5 => "-beach", <= 8 => "-snow", _ => "-space" };
        var board = Load<SceneObject>($"casualgame/platescrews/board{place}.template");
        var path = $"casualgame/platescrews/levels/Level{level}.json";
        var layout = Load<TextAsset>(path);
        yield return board;
        yield return layout;

        var record = Json.Read<LayoutData>(layout.Asset.Text, path) ?? throw new InvalidDataException($"Level {level} can't be read.");
        CreateRoot(board.Asset).Get<ScrewManager>(In.AllChildren).Build(record);
    }

    protected override void OnPause() => Time.Scale = 0;

    protected override void OnSuspend() => Time.Scale = 0;

    protected override void OnResume() => Time.Scale = 1;
}
