using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace HoleGame;

/// <summary>The points that float up beside the hole.</summary>
public sealed class LightPlus : HolePart
{
    private const float Pause = 0.3f; // or one number would cover the next

    /// <summary>Copies of it rise from where it is to as far above the middle.</summary>
    public Text transNum = null!;

    private readonly Cooldown pauses = new();
    private CopyPool copies = null!;
    private float waiting;

    /// <summary>What falls in too soon after the last number adds to the next one.</summary>
    public void PlusEffect(float points) => waiting += points;

    protected override void OnCreate()
    {
        Manager.lightPlus = this;
        copies = new CopyPool(transNum.Object, Object);
    }

    protected override void OnUpdate()
    {
        if (waiting > 0 && pauses.TryStart(Pause))
            ShowWaiting();
    }

    private void ShowWaiting()
    {
        var copy = copies.Take(Object);
        copy.Get<Text>().Content = "+ " + waiting.ToString("0", CultureInfo.InvariantCulture);
        waiting = 0;
        var from = transNum.Transform.LocalPosition;
        copy.Transform.LocalPosition = from;
        copy.Transform.MoveLocalYTo(-from.Y, 0.4f).OnComplete(() => copies.Return(copy));
    }
}
